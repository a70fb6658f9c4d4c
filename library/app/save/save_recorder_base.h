// Whoever keeps the saves. The form stack holds it back while a frame runs, so that no save sees half of one.
#pragma once

namespace library {

class SaveRecorderBase {
public:
    SaveRecorderBase() { objectInstance_ = this; }
    virtual ~SaveRecorderBase() {
        if (objectInstance_ == this) objectInstance_ = nullptr;
    }
    SaveRecorderBase(const SaveRecorderBase&) = delete;
    SaveRecorderBase& operator=(const SaveRecorderBase&) = delete;

    static SaveRecorderBase* GetInstance() { return objectInstance_; }  // null: nothing is saved

    virtual void Lock() = 0;               // counts, for the calling thread
    virtual void Unlock(bool forced) = 0;  // forced: at once, and carries out the saves that wait

private:
    static inline SaveRecorderBase* objectInstance_ = nullptr;
};

}  // namespace library
