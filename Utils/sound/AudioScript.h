// Events that code answers, and not the sound engine: a subclass enters them in MapActions. Register it like any
// component; the audio manager makes one of each.
//
//     class Fanfare : public AudioScript {
//         void MapActions() override { MappedActions()["fanfare"] = [](EventArgs& args) { ... }; }
//     };
#pragma once
#include "Utils/sound/AudioScriptHandler.h"

namespace Brellow::Utils {

class AudioScript : public Component {
public:
    void Init(AudioScriptHandler& handler) {
        m_audioScriptHandler = &handler;
        MapActions();
    }

protected:
    virtual void MapActions() = 0;
    AudioScriptHandler::Actions& MappedActions() const { return m_audioScriptHandler->MappedActions(); }

private:
    Ref<AudioScriptHandler> m_audioScriptHandler;
};

}  // namespace Brellow::Utils
