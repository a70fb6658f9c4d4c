// One list for each folder of map data, made when it is first asked for. Nothing ever moves or ends one.
#pragma once

#include <map>
#include <string>
#include <string_view>

namespace framework {

template <class List>
List& GetFolderList(std::string_view folder) {
    static auto* const lists = new std::map<std::string, List, std::less<>>;
    const auto found = lists->find(folder);
    return found != lists->end() ? found->second : (*lists)[std::string(folder)];
}

}  // namespace framework
