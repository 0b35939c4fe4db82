// A popup that shows what only the server knows. It asks once for each thing that it is to show: at once, or as soon as
// an earlier question of the same kind has been answered.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class AskingPopup : public BLWScreen {
public:
    void OnFrame() override { AskIfNobodyDoes(); }

protected:
    void AskAnew() {
        m_hasAsked = false;
        AskIfNobodyDoes();
    }
    // False while an answer can only be meant for somebody else.
    bool HasAsked() const { return m_hasAsked; }
    void NeedNotAsk() { m_hasAsked = true; }  // somebody else's answer will do

    virtual bool IsAskingPending() const = 0;
    virtual void Ask() = 0;

private:
    void AskIfNobodyDoes() {
        if (m_hasAsked || IsAskingPending()) return;
        m_hasAsked = true;
        Ask();
    }

    bool m_hasAsked = true;  // nothing is wanted yet
};

}  // namespace Korrin::Client
