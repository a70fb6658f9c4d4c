// Errors that the player gets to see, and those of stored files.
#pragma once

#include <exception>
#include <string>
#include <utility>

#include "library/types/errors.h"

namespace library {

// An error with a text for the player beside the technical one.
class VelmoException : public Error {
public:
    explicit VelmoException(std::string displayMessage) : displayMessage_(std::move(displayMessage)) {}
    VelmoException(const std::string& message, std::string displayMessage, std::exception_ptr inner = nullptr)
        : Error(message), displayMessage_(std::move(displayMessage)), inner_(std::move(inner)) {}

    const char* Name() const override { return "VelmoException"; }
    const std::string& DisplayMessage() const { return displayMessage_; }
    const std::exception_ptr& InnerException() const { return inner_; }

private:
    std::string displayMessage_;
    std::exception_ptr inner_;
};

// The device refuses something that the player can allow.
class NotPermitException : public VelmoException {
public:
    enum class PermissionType { Storage };

    NotPermitException(PermissionType type, const std::string& message, std::string displayMessage,
                       std::exception_ptr inner = nullptr)
        : VelmoException(message, std::move(displayMessage), std::move(inner)), type_(type) {}
    // Tells the player which permission is missing.
    NotPermitException(PermissionType type, const std::string& message, std::exception_ptr inner = nullptr);

    const char* Name() const override { return "NotPermitException"; }
    PermissionType Type() const { return type_; }

private:
    PermissionType type_;
};

LIBRARY_ERROR(StorageError, IoError);  // the device failed; it says nothing about what is stored
LIBRARY_ERROR(NoSpaceError, StorageError);
LIBRARY_ERROR(SignInException, IoError);       // a failed sign-in at the start
LIBRARY_ERROR(IllegalFileException, IoError);  // a record that fails its check
LIBRARY_ERROR(JarFormatException, Error);

// The file could not be got at, and may well be good.
bool IsDeviceFailure(const std::exception& error);

// A server has answered with the status 404: it is no use to ask again. Not with the digits of a port or of a time.
bool IsNotFound(const std::exception& error);

}  // namespace library
