#include "library/io/field_initializer.h"

#include <map>
#include <utility>
#include <vector>

#include "library/io/log.h"
#include "library/media/resource_manager.h"
#include "library/types/class_name.h"

namespace library {

namespace {

using Records = std::vector<Restore>;

struct Backups {
    std::map<const ReflectionUtil::Type*, Records> types;
    std::map<FieldInitializer::Object, Records> objects;
    bool has_all = false;
};

Backups& TheBackups() {
    static Backups backups;
    return backups;
}

Records RecordField(const Members& members) {
    Records records;
    for (const ReflectedValue& field : members.fields) {
        if (Restore restore = field.back_up()) records.push_back(std::move(restore));
    }
    return records;
}

void RestoreAll(const Records& records, std::string_view name) {
    std::vector<std::string> lines;
    for (const Restore& restore : records) {
        if (std::string line = restore(); !line.empty()) lines.push_back(std::move(line));
    }
    if (lines.empty()) return;
    Log::Info("[RESTORE FIELDS]  " + std::string(name) + " (" + std::to_string(lines.size()) + ")\n" +
              StringUtil::Join("\n", lines));
}

void RestoreType(const ReflectionUtil::Type& type) {
    const auto found = TheBackups().types.find(&type);
    if (found == TheBackups().types.end()) return;
    RestoreAll(found->second, type.name.substr(type.name.find_last_of(".+") + 1));
}

}  // namespace

std::string DescribeRestore(std::string_view type, std::string_view name, const std::string* now,
                            const std::string& then) {
    return StringUtil::FormatString(type, 15, U' ', true) + " : " + StringUtil::FormatString(name, 20, U' ', true) +
           " ( " + (now ? *now + " ⇒ " : "") + then + " )";
}

void DisposePackage(ResourceManager& package) { package.Dispose(); }

void FieldInitializer::Execute(const Object& object) {
    IsBackupFields(object) ? RestoreFields(object) : BackupFields(object);
}

void FieldInitializer::Execute(std::string_view typeFullName) {
    IsBackupFields(typeFullName) ? RestoreFields(typeFullName) : BackupFields(typeFullName);
}

void FieldInitializer::ExecuteAll() { IsBackupAllFields() ? RestoreAllFields() : BackupAllFields(); }

void FieldInitializer::BackupFields(const Object& object) {
    if (object) TheBackups().objects[object] = RecordField(object->GetMembers());
}

void FieldInitializer::BackupFields(std::string_view typeFullName) {
    const ReflectionUtil::Type& type = ReflectionUtil::GetType(typeFullName);
    TheBackups().types[&type] = RecordField(type.members);
}

void FieldInitializer::BackupAllFields() {
    for (const ReflectionUtil::Type* type : ReflectionUtil::GetTypes())
        TheBackups().types[type] = RecordField(type->members);
    TheBackups().has_all = true;
}

void FieldInitializer::RestoreFields(const Object& object) {
    const auto found = TheBackups().objects.find(object);
    if (found == TheBackups().objects.end()) return;
    const Reflected& members = *object;
    RestoreAll(found->second, ClassName(typeid(members)));
}

void FieldInitializer::RestoreFields(std::string_view typeFullName) {
    RestoreType(ReflectionUtil::GetType(typeFullName));
}

void FieldInitializer::RestoreAllFields() {
    for (const ReflectionUtil::Type* type : ReflectionUtil::GetTypes()) RestoreType(*type);
}

bool FieldInitializer::IsBackupFields(const Object& object) { return TheBackups().objects.count(object) > 0; }

bool FieldInitializer::IsBackupFields(std::string_view typeFullName) {
    return TheBackups().types.count(&ReflectionUtil::GetType(typeFullName)) > 0;
}

bool FieldInitializer::IsBackupAllFields() { return TheBackups().has_all; }

}  // namespace library
