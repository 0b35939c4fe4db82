#include "ObjectModel/Database.h"

#include <cxxabi.h>

#include <cctype>
#include <cstdlib>
#include <memory>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin::ObjectModel {

std::string TypeName(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    std::string name = full ? full.get() : type.name();
    name =
        ReplaceAll(name, "std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >", "string");
    name = ReplaceAll(name, "(anonymous namespace)::", "");
    for (std::size_t colons; (colons = name.find("::")) != std::string::npos;) {
        std::size_t start = colons;
        while (start > 0 && (std::isalnum(static_cast<unsigned char>(name[start - 1])) || name[start - 1] == '_'))
            --start;
        name.erase(start, colons + 2 - start);
    }
    return name;
}

void Database::Missing(const std::type_info& type) const {
    throw InvalidOperation(FormatText("Trying to get repository for {0} from {1} but it has not been created.",
                                      TypeName(type), ToString()));
}

}  // namespace Korrin::ObjectModel
