#pragma once

#include <memory>

#include "library/io/streams/stream.h"

namespace framework {

// What a script is about: it goes with the run into every property of the game, and into the save when the run
// is put off. The game has its own class with its own fields.
class FormulaArgs : public library::ISerializable {
public:
    static constexpr const char* CLASS_NAME = "velmo.framework.formula.FormulaArgs";
    virtual const char* ClassName() const { return CLASS_NAME; }  // as saves name it

    void Serialize(library::OutputStream& stream) final;
    void Deserialize(library::InputStream& stream) final;

protected:
    virtual void OnSerialize(library::OutputStream& /*stream*/) {}
    virtual void OnDeserialize(library::InputStream& /*stream*/) {}
};

}  // namespace framework
