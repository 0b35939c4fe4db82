#include "CloudSdk/services/Storage.h"

#include "CloudSdk/CloudTest.h"

namespace Nimbo {
namespace {

class StorageTest : public CloudTest {
protected:
    std::shared_ptr<Session> session = OpenSession();
    std::shared_ptr<Storage> storage = Storage::New(*session, Storage::Scope::ScopeClientWide);
    std::vector<std::string> heard;

    void Set(const std::string& value, Storage::DataSetConflictCallback onConflict) {
        storage->Set(
            "key", value, [this](const std::string& key) { heard.push_back("set " + key); },
            [this](const std::string& key, Storage::ErrorCode error) { heard.push_back(key + ": " + ToText(error)); },
            std::move(onConflict), Storage::UploadMode::ModeRaw);
    }
    std::string Get(const std::string& key) {
        std::string found;
        Storage::New(*session, Storage::Scope::ScopeClientWide)
            ->Get(
                key, [&](const std::string&, const std::string& value) { found = value; },
                [&](const std::string&, Storage::ErrorCode error) { found = ToText(error); });
        Application::Update();
        return found;
    }
    static OptionalText NoConflict(const std::string&, const std::string&, const std::string&) {
        ADD_FAILURE() << "a conflict";
        return std::nullopt;
    }
};

TEST_F(StorageTest, KeepsValuesUnderTheirScopeAndKey) {
    Set("1", NoConflict);
    Application::Update();
    Set("1", NoConflict);  // the same value again is none
    Application::Update();
    EXPECT_THAT(heard, testing::ElementsAre("set key", "set key"));
    EXPECT_EQ(Get("key"), "1");
    EXPECT_EQ(Get("other"), "ErrorNoSuchKey");

    Korrin::OrderedMap<std::string, std::string> values;
    storage->Get(
        {"somebody", *session->GetAccountId()}, "key", [&](auto&, auto found) { values = std::move(found); },
        [](auto&, auto) { FAIL(); });
    Application::Update();
    EXPECT_EQ(values.Size(), 1);
    EXPECT_EQ(values.At(*session->GetAccountId()), "1");
}

TEST_F(StorageTest, AsksWhichOfTwoValuesToKeep) {
    Set("old", NoConflict);
    Set("new", [](const std::string& key, const std::string& local, const std::string& remote) {
        return key + " " + local + " over " + remote;
    });
    Application::Update();
    EXPECT_THAT(heard, testing::ElementsAre("set key", "set key"));
    EXPECT_EQ(Get("key"), "key new over old");
}

TEST_F(StorageTest, KeepsTheOldValueWhenNobodyChooses) {
    Set("old", NoConflict);
    Set("new", [](auto&...) -> OptionalText { throw Korrin::Failure("can't decide"); });
    Set("new", [](auto&...) { return std::nullopt; });
    Application::Update();
    EXPECT_THAT(heard, testing::ElementsAre("set key", "key: ErrorConflict", "key: ErrorConflict"));

    Set("new", [](auto&...) { return "never asked"; });
    storage->Dispose();
    Application::Update();
    EXPECT_EQ(heard.size(), 3);
    EXPECT_EQ(Get("key"), "old");
}

}  // namespace
}  // namespace Nimbo
