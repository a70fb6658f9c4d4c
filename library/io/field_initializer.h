// Brings the fields of classes and objects back to the values that they had when they were recorded.
#pragma once

#include <memory>
#include <string_view>

#include "library/io/reflection_util.h"

namespace library {

class FieldInitializer {
public:
    FieldInitializer() = delete;
    using Object = std::shared_ptr<Reflected>;  // stays alive with its record

    // The first call records, the others restore.
    static void Execute(const Object& object);
    static void Execute(std::string_view typeFullName);
    static void ExecuteAll();  // every registered class

    static void BackupFields(const Object& object);  // anew, when there is a record
    static void BackupFields(std::string_view typeFullName);
    static void BackupAllFields();
    static void RestoreFields(const Object& object);
    static void RestoreFields(std::string_view typeFullName);
    static void RestoreAllFields();
    static bool IsBackupFields(const Object& object);
    static bool IsBackupFields(std::string_view typeFullName);
    static bool IsBackupAllFields();
};

}  // namespace library
