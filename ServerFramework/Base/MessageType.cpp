#include "ServerFramework/Base/MessageType.h"

namespace ServerFramework {

std::string MessageType::FullName() const {
    std::string text(ns);
    if (!text.empty()) text += '.';
    return text.append(name);
}

}  // namespace ServerFramework
