/*
 * Casts the base's recorder, giving null for another kind, and takes records in store 0 as a
 * system save.
 */
#include "framework/core/vf_save_manager.h"

#include "library/io/record_store.h"

namespace framework {

VfSaveManager* VfSaveManager::GetInstance() { return dynamic_cast<VfSaveManager*>(SaveRecorderBase::GetInstance()); }

bool VfSaveManager::ExistsSystem() const { return library::RecordStore::OpenRecordStore(0)->GetNumRecords() > 0; }

}  // namespace framework
