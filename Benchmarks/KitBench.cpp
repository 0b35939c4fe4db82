#include "Benchmarks/Bench.h"
#include "Client/core/Components.h"
#include "Platform/scene/TestStage.h"
#include "Utils/screens/BLWScreenManager.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Platform;
using namespace Brellow::Utils;

struct Ui {
    Ui() {
        Client::AddCoreComponents();
        Resources::SetFolder("Assets");
        BLWScreenManager::Init(*canvas->Rect(), "Screens");
    }
    TestStage stage;
    Object* canvas = stage.CreateCanvas();
};

const Bench popup("kit: open the generic popup, a frame, close it", "", [] {
    return Sides([ui = std::make_shared<Ui>()] {
        const BLWScreen* const popup = BLWScreenManager::Show(ScreenID::GenericPopup);
        ui->stage.Step();
        const float height = popup->Owner().Child("Box")->Rect()->Height();
        BLWScreenManager::Hide(ScreenID::GenericPopup);
        return height;
    });
});

// 200 rows with an icon and two texts, in a list that scrolls.
struct Rows : Ui {
    void Fill() {
        list.Create(200);
        for (const auto& row : list.Owner().Children())
            row->Child("Value")->Find<BLWText>()->SetLabel(NumberToText(++count), BLWText::BLWTextFieldID::Amount);
        stage.Step();
    }
    BLWCollection& list = *Object::Create(Resources::LoadTemplate("Widgets/List"), canvas)->FindBelow<BLWCollection>();
    int count = 0;
};

const Bench filling("kit: fill a list of 200 rows anew, a frame", "",
                    [] { return Sides([rows = std::make_shared<Rows>()] { rows->Fill(); }); });

}  // namespace
}  // namespace Korrin::Benchmarks
