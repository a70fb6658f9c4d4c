/*
 * Turns ids into texts and saves them. An Id holds only views, so texts read from a save go
 * through Regist, whose copies stay for good.
 */
#include "library/app/tasks/id.h"

#include <mutex>
#include <set>

#include "library/io/streams/stream_util.h"

namespace library {

std::string Id::Key() const {
    if (value_ == -1) return {};
    const std::string number = std::to_string(value_);
    return type_.empty() ? number : std::string(type_) + '.' + number;
}

std::string Id::ToString() const {
    std::string text;
    // Only the last part of the type is shown; a type without a point adds nothing.
    if (const std::size_t point = type_.rfind('.'); point != std::string_view::npos) {
        text.append(type_.substr(point + 1)).append(1, '.');
    }
    return text.append(name_).append("(").append(std::to_string(value_)).append(")");
}

void Id::Serialize(OutputStream& stream) const {
    StreamUtil::WriteString(stream, name_);
    StreamUtil::WriteString(stream, type_);
    StreamUtil::WriteString(stream, Key());
    StreamUtil::WriteInt(stream, value_);
}

void Id::Deserialize(InputStream& stream) {
    // The string just read dies with this line, so the view must point to the registered copy.
    name_ = Regist(StreamUtil::ReadString(stream).value_or("Unknown"));
    type_ = Regist(StreamUtil::ReadString(stream).value_or(""));
    StreamUtil::ReadString(stream);  // the key says nothing more
    value_ = StreamUtil::ReadInt(stream);
}

std::string_view Id::Regist(std::string_view text) {
    static std::mutex mutex;
    // Nodes of a set do not move, so views handed out earlier stay valid as it grows.
    static std::set<std::string, std::less<>>& texts = *new std::set<std::string, std::less<>>;  // never freed
    const std::lock_guard lock(mutex);
    const auto found = texts.find(text);
    return found != texts.end() ? *found : *texts.emplace(text).first;
}

}  // namespace library
