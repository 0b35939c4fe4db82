// Named arrangements of the objects below it: "cost", "timer"; "one button", "two buttons". Each BLWLayoutPiece there
// knows its place, and whether it is seen, in each of them. A BLWLayout further down arranges what is below it by
// itself.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWLayout : public Component {
public:
    static void Describe(Description<BLWLayout>& is);

    const std::vector<std::string>& LayoutNames() const { return m_layoutNames; }
    int EnabledLayout() const { return m_enabledLayout; }         // the place of its name in the list
    bool IsChosen() const { return !m_enabledLayoutID.empty(); }  // somebody has asked for one

    // In any case of letters. A name that it has not changes nothing. Lists and grids below are right on return.
    void ActivateLayout(std::string_view name);
    void UpdateLayouts(const Object& root) const;  // applies the current layout below this object

    void OnWake() override;

private:
    std::vector<std::string> m_layoutNames;
    int m_enabledLayout = 0;
    std::string m_enabledLayoutID;  // as it was asked for; empty: none was yet
};

}  // namespace Brellow::Utils
