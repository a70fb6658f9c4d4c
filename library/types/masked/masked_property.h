/*
 * Turns a plain Property into a tree of masked values and back. The constructors pass each list to
 * a SetData overload, which masks it and replaces the list held so far; Get and the conversion
 * return through ToProperty of the base. Self is the deriving class, so that subtrees have the
 * same masked type as their parent.
 */
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "library/io/property.h"
#include "library/types/masked/x_string.h"

namespace library {

// What the save trees with masked numbers and texts share. Their stored bytes are those of a Property.
template <class Self, class Int, class Long>
class MaskedProperty : public PropertyBlock<Self, Int, Long, XString> {
    template <class T>
    using Array = std::optional<std::vector<T>>;

public:
    MaskedProperty() = default;
    explicit MaskedProperty(const Property& property) {
        SetData(property.ints);
        SetData(property.lngs);
        SetData(property.strs);
        SetData(property.bins);
        SetData(property.pros);
    }
    MaskedProperty(Array<Self> pros, const Array<int32_t>& ints, const Array<int64_t>& lngs,
                   const Array<std::string>& strs, std::optional<PropertyBase::Bins> bins) {
        SetData(ints);
        SetData(lngs);
        SetData(strs);
        SetData(std::move(bins));
        SetData(std::move(pros));
    }

    using PropertyBlock<Self, Int, Long, XString>::SetData;
    // The base's overloads stay visible beside these only through the using line above; bins and
    // masked subtrees rely on them.
    void SetData(const Array<int32_t>& data) { this->ints = Int::ToArray(data); }
    void SetData(const Array<int64_t>& data) { this->lngs = Long::ToArray(data); }
    void SetData(const Array<std::string>& data) { this->strs = XString::ToArray(data); }
    void SetData(const Array<Property>& data) {
        // Cleared first, so absent data leaves no old subtrees behind. Each Self is then built
        // from a Property, which masks the tree level by level.
        this->pros.reset();
        if (data) this->pros.emplace(data->begin(), data->end());
    }

    Property Get() const { return this->ToProperty(); }
    operator Property() const { return this->ToProperty(); }
};

}  // namespace library
