/*
 * Opens a new form for an engine and reports its thread's state; ShowForm passes on
 * shared_from_this, so a shared_ptr must already own the engine.
 */
#include "framework/core/forms/form_engine.h"

#include "framework/core/forms/form_manager.h"

namespace framework {

FormEngine::~FormEngine() = default;

void FormEngine::ShowForm(FormStyles style) {
    const auto form = std::make_shared<VfFormBase>(style);
    form->SetEngine(shared_from_this());
    FormManager::GetInstance().Push(form);
}

ThreadController::States FormEngine::ThreadState() const {
    return thread_ ? thread_->State() : ThreadController::States::None;
}

}  // namespace framework
