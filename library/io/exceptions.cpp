#include "library/io/exceptions.h"

#include <new>
#include <string_view>

#include "library/language/language.h"

namespace library {

namespace {

std::string PermissionText(NotPermitException::PermissionType type) {
    if (type == NotPermitException::PermissionType::Storage) {
        return Language::LT("権限：ストレージを許可して起動し直してください。<br>※ゲームの保存に必要となります。", "");
    }
    return Language::LT("アプリの設定画面から「アプリの権限」をすべてオンにして再起動して下さい。", "");
}

}  // namespace

NotPermitException::NotPermitException(PermissionType type, const std::string& message, std::exception_ptr inner)
    : NotPermitException(type, message, PermissionText(type) + "<br>" + message, std::move(inner)) {}

bool IsDeviceFailure(const std::exception& error) {
    return dynamic_cast<const StorageError*>(&error) || dynamic_cast<const NotPermitException*>(&error) ||
           dynamic_cast<const std::bad_alloc*>(&error);
}

bool IsNotFound(const std::exception& error) {
    const std::string_view text = error.what();
    return text.starts_with("404") || text.find("error: 404") != std::string_view::npos;
}

}  // namespace library
