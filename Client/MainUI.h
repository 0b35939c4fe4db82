// What all screens of the game lie on, and the device's back key.
#pragma once
#include "Client/core/Names.h"
#include "Utils/scenes/SingletonBehaviour.h"

namespace Korrin::Client {

class MainUI : public Brellow::Utils::SingletonPersistentBehaviour<MainUI> {
public:
    static void Describe(Description<MainUI>& is);

    void Init();  // from now on screens open here
    void OnFrame() override;

private:
    void GoBack();
    Ref<UiRect> m_screensRoot;
};

}  // namespace Korrin::Client
