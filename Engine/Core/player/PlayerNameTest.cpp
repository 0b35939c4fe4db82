/*
 * Checks that names survive reading and writing, and that a name reservation is finished only
 * once.
 */
#include "Engine/Core/player/PlayerName.h"

#include "Base/Errors.h"
#include "Engine/Core/player/NameReservation.h"

namespace Korrin::Engine::Core {

TEST(PlayerNameTest, Texts) {
    const struct {
        const char* text;
        std::optional<PlayerName> name;
    } cases[] = {
        {"Ann#12", PlayerName{.Name = "Ann", .Discriminant = 12}},
        {"Ann", PlayerName{.Name = "Ann"}},
        {"A#B#7", PlayerName{.Name = "A#B", .Discriminant = 7}},
        {"#5", PlayerName{.Name = "", .Discriminant = 5}},
        {"Ann#4294967295", PlayerName{.Name = "Ann", .Discriminant = 4294967295}},
        {"Ann#4294967296", std::nullopt},
        {"Ann#-1", std::nullopt},
        {"Ann#x", std::nullopt},
        {"Ann#", std::nullopt},
    };
    // Each text that can be read must also be written back unchanged. 4294967295 is the largest
    // number that fits into 32 bits, so one more is refused, not wrapped.
    for (const auto& [text, name] : cases) {
        EXPECT_EQ(PlayerName::TryParse(text), name) << text;
        if (name) {
            EXPECT_EQ(ToText(*name), text);
        }
    }
    EXPECT_EQ(ToText(PlayerName{.Name = "Ann", .Discriminant = 0}), "Ann");
    // Both are written "Ann", yet they differ as values, because the comparison tells a 0 from no
    // number.
    EXPECT_NE((PlayerName{.Name = "Ann", .Discriminant = 0}), PlayerName{.Name = "Ann"});
}

TEST(NameReservationTest, EndsOnce) {
    const NameReservation created{.ReservedName = {.Name = "Ann"}};
    // AsApplied gives a changed copy. `created` stays open and can be canceled below.
    const NameReservation applied = created.AsApplied();
    EXPECT_EQ(applied, (NameReservation{.ReservedName = {.Name = "Ann"}, .State = NameReservationState::Applied}));
    EXPECT_THROW(applied.AsCanceled(), InvalidOperation);
    EXPECT_THROW(created.AsCanceled().AsApplied(), InvalidOperation);
}

}  // namespace Korrin::Engine::Core
