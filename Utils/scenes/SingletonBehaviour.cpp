#include "Utils/scenes/SingletonBehaviour.h"

#include "Base/Log.h"

namespace Brellow::Utils {

void DestroyDuplicate(const Component& newcomer, const Component& registered, std::string_view base) {
    Object& object = newcomer.Owner();
    if (&object == &registered.Owner())
        Korrin::Log(Korrin::LogLevel::Error, "Two components of the same {base} sit on one object: {object}", base,
                    object.Path());
    object.Destroy();
}

}  // namespace Brellow::Utils
