// What the player is asked to agree to, the terms of service among it, and the player's answers.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Base/Enum.h"
#include "Base/OrderedMap.h"
#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class Consents : public Service {
public:
    KORRIN_MEMBER_ENUM(Answer, NotAnswered, Obsolete, Yes, No)
    KORRIN_MEMBER_ENUM(ErrorCode, NetworkError, InvalidParameters, OtherError)

    class Consent;
    class Section;

    using UpdateAnswerSuccessCallback = Callback<"Consents.UpdateAnswerSuccessCallback", void()>;
    using GetConsentsSuccessCallback =
        Callback<"Consents.GetConsentsSuccessCallback", void(std::vector<Consent> consents)>;
    using ErrorCallback = Callback<"Consents.ErrorCallback", void(ErrorCode errorCode, const std::string& message)>;

    static std::shared_ptr<Consents> New(const IdentitySessionBase& session);
    explicit Consents(Created created);

    void GetConsents(const OptionalText& locale, GetConsentsSuccessCallback onSuccess, ErrorCallback onError);
    void UpdateAnswer(const OptionalText& consentId, const OptionalText& consentVersion, Answer answer,
                      UpdateAnswerSuccessCallback onSuccess, ErrorCallback onError);
};

// A piece of a consent's text.
class Consents::Section : public Proxy {
public:
    Section(const OptionalText& id, const OptionalText& text, const OptionalText& locale, const OptionalText& url);
    explicit Section(const Section& other);
    explicit Section(Created created);
    explicit Section(Abi::Object view);
    Section(Section&&) noexcept = default;
    Section& operator=(Section&&) noexcept = default;

    OptionalText Id() const;
    void SetId(const OptionalText& value);
    OptionalText Text() const;
    void SetText(const OptionalText& value);
    OptionalText Locale() const;
    void SetLocale(const OptionalText& value);
    OptionalText Url() const;
    void SetUrl(const OptionalText& value);
};

class Consents::Consent : public Proxy {
public:
    Consent(const OptionalText& id, const OptionalText& version, Consents::Answer answer,
            const std::vector<Section>& sections, const Korrin::OrderedMap<std::string, std::string>& properties,
            const std::vector<std::string>& grants, std::int64_t modified);
    explicit Consent(const Consent& other);
    explicit Consent(Created created);
    explicit Consent(Abi::Object view);
    Consent(Consent&&) noexcept = default;
    Consent& operator=(Consent&&) noexcept = default;

    OptionalText Id() const;
    void SetId(const OptionalText& value);
    OptionalText Version() const;
    void SetVersion(const OptionalText& value);
    Consents::Answer Answer() const;
    void SetAnswer(Consents::Answer value);
    std::int64_t Modified() const;
    void SetModified(std::int64_t value);

    // Copies; none when the library has no such thing for this consent.
    std::optional<std::vector<Section>> Sections() const;
    void SetSections(const std::vector<Section>& value);
    std::optional<Korrin::OrderedMap<std::string, std::string>> Properties() const;
    void SetProperties(const Korrin::OrderedMap<std::string, std::string>& value);
    std::optional<std::vector<std::string>> Grants() const;
    void SetGrants(const std::vector<std::string>& value);
};

}  // namespace Nimbo
