/*
 * Smooths round-trip samples: from the initial state, a sample of 80000 gives an estimate of 10000
 * and a deviation of 1520000.
 */
#include "ServerFramework/ClientTransport/RTT.h"

#include <cmath>

#include "Base/Numbers.h"

namespace Marlis::ClientTransport {

void RTT::Update(std::int64_t sample) {
    const auto error = static_cast<double>(sample - m_approx);
    m_approx = Korrin::ToInt64(error * GAIN + static_cast<double>(m_approx));
    m_dev = Korrin::ToInt64((std::abs(error) - static_cast<double>(m_dev)) * DGAIN + static_cast<double>(m_dev));
}

}  // namespace Marlis::ClientTransport
