// Shows at once, in a view's first frame, whatever the view may show later: as specks, too small to be seen. Whatever
// is drawn for the first time holds up its frame, and a speck does so as well as the real thing.
//
//     { "is": "Rehearsal", "m_materials": ["Materials"], "m_templates": ["Map/Heroes", "Map/Units"] }
//
// It is gone a frame later.
#pragma once
#include <string>
#include <vector>

#include "Client/core/Names.h"

namespace Korrin::Client {

class Rehearsal : public Component {
public:
    static void Describe(Description<Rehearsal>& is);

    void OnLateFrame() override;  // the camera is where it will be

private:
    void AddSpecks(const Vector3& place);

    std::vector<std::string> m_materials;  // folders of them; likewise the next
    std::vector<std::string> m_templates;
    Ref<Object> m_specks;
};

}  // namespace Korrin::Client
