#include "CloudSdk/services/TosDialog.h"

#include "CloudSdk/CloudTest.h"

namespace Nimbo {
namespace {

using testing::Contains;
using testing::HasSubstr;

class TosTest : public CloudTest {
protected:
    ~TosTest() override { unsetenv("NIMBOSDK_TOS"); }

    using State = TosDialog::TosState;
    std::shared_ptr<Session> session = OpenSession();

    // As the application does at each connection: asks, and shows the dialog when the terms are not accepted.
    std::vector<State> Check() {
        std::vector<State> states;
        const auto failed = [](TosDialog::ErrorCode, const std::string& message) { FAIL() << message; };
        auto dialog = TosDialog::New(*session);
        TosDialog* const shown = dialog.get();
        dialog->Initialize(
            [&states, shown](State state) {
                states.push_back(state);
                if (state != State::TosStateAccepted) shown->Show([&](State closed) { states.push_back(closed); });
            },
            failed);
        dialog.reset();  // it lives while it has something to answer
        Application::Update();
        Application::Update();
        return states;
    }

    // Answers all consents, as the developers' panel does.
    void AnswerAll(Consents::Answer answer) {
        const auto failed = [](Consents::ErrorCode, const std::string& message) { FAIL() << message; };
        const auto consents = Consents::New(*session);
        int updated = 0;
        consents->GetConsents(
            "",
            [&, consents](const std::vector<Consents::Consent>& items) {
                for (const auto& item : items)
                    consents->UpdateAnswer(
                        item.Id(), item.Version(), answer, [&] { ++updated; }, failed);
            },
            failed);
        Application::Update();
        Application::Update();
        EXPECT_EQ(updated, 1);
    }
};

TEST_F(TosTest, AcceptsItselfAndSaysSo) {
    EXPECT_THAT(Check(), testing::ElementsAre(State::TosStateNotAccepted, State::TosStateAccepted));
    EXPECT_THAT(logged, Contains(HasSubstr("terms of service were accepted without asking")));
    EXPECT_THAT(Check(), testing::ElementsAre(State::TosStateAccepted));
}

TEST_F(TosTest, AsksAgainOnceTheAnswerIsReset) {
    Check();
    AnswerAll(Consents::Answer::No);
    EXPECT_EQ(TosDialog::New(*session)->GetTosState(), State::TosStateNotAccepted);
    AnswerAll(Consents::Answer::Yes);
    EXPECT_THAT(Check(), testing::ElementsAre(State::TosStateAccepted));
}

TEST_F(TosTest, CanBeDeclined) {
    setenv("NIMBOSDK_TOS", "decline", 1);
    EXPECT_THAT(Check(), testing::ElementsAre(State::TosStateNotAccepted, State::TosStateNotAccepted));
}

TEST_F(TosTest, IsAConsentWithATextInSections) {
    std::vector<Consents::Consent> kept;
    const auto consents = Consents::New(*session);
    consents->GetConsents(
        "de", [&](auto items) { kept = std::move(items); }, [](auto...) { FAIL(); });
    Application::Update();
    ASSERT_EQ(kept.size(), 1);
    EXPECT_EQ(kept[0].Id(), TosDialog::TosConsentIdentifier());
    EXPECT_EQ(kept[0].Answer(), Consents::Answer::NotAnswered);
    ASSERT_EQ(kept[0].Sections()->size(), 2);
    EXPECT_EQ(kept[0].Sections()->at(0).Locale(), "de");
    EXPECT_NO_THROW(TosDialog::New(*session, kept[0]));
}

TEST_F(TosTest, RefusesAnUnknownConsent) {
    std::vector<Consents::ErrorCode> errors;
    Consents::New(*session)->UpdateAnswer(
        "cookies", "1", Consents::Answer::Yes, [] { FAIL(); }, [&](auto error, auto&) { errors.push_back(error); });
    Application::Update();
    EXPECT_THAT(errors, testing::ElementsAre(Consents::ErrorCode::InvalidParameters));
}

}  // namespace
}  // namespace Nimbo
