// A mutex whose last owner does not get it again while another thread waits for it.
//
// With a plain one, whoever lets go and takes it again at once is nearly always faster than the thread that has to wake
// up first: under a flood of datagrams the application waited for more than a hundred rounds of the network thread
// until it could send.
#pragma once
#include <mutex>

namespace Marlis::ClientTransport {

class FairMutex {
public:
    void lock() {
        const std::scoped_lock next(m_next);
        m_owned.lock();
    }
    void unlock() { m_owned.unlock(); }

private:
    std::mutex m_next;  // held by the one whose turn comes next
    std::mutex m_owned;
};

}  // namespace Marlis::ClientTransport
