// Sits beside the audio manager and knows which events are answered by scripts.
#pragma once
#include <functional>
#include <map>
#include <string>

#include "Utils/sound/IAudioWrapper.h"

namespace Brellow::Utils {

class AudioScriptHandler : public Component {
public:
    using Actions = std::map<std::string, std::function<void(EventArgs&)>, std::less<>>;

    Actions& MappedActions() { return m_mappedActions; }  // by event name
    void Init();                                          // makes one of each registered script

private:
    Actions m_mappedActions;
};

}  // namespace Brellow::Utils
