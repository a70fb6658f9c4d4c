// The one binary format of the system: saves, maps, request and reply bodies. Numbers are big-endian, and
// nothing tells what comes next: a reader must know what was written.
//
// Data that ends too early is an EOFException. Records grow in three ways: by presence bytes, by version
// blocks, and by new fields at their end, which readers that look at Available leave as they were.
#pragma once

#include <atomic>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "library/io/streams/stream.h"
#include "library/types/bytes.h"
#include "library/types/loses_digits.h"

namespace library {

struct Circle;
struct CircleF;
struct Cylinder;
struct CylinderF;
struct FixedFloat;
struct Location;
struct Point;
struct PointF;
struct Rect;
struct RectF;
struct Size;
struct SizeF;
struct Vector3D;
class XString;

class StreamUtil {
public:
    StreamUtil() = delete;

    // Bytes. With their size in front, −1 stands for none.
    static std::optional<Bytes> Read(InputStream& stream, int32_t size);  // exactly so many; none for −1
    static std::optional<Bytes> Read(InputStream& stream, bool size);     // the size comes first, or all that is left
    static Bytes Read(InputStream& stream);                               // all that is left
    static void Read(InputStream& stream, std::span<uint8_t> buffer);     // fills it
    static void Write(OutputStream& stream, std::optional<std::span<const uint8_t>> data, bool size = false);

    // Numbers. Writers of bytes and shorts take the low bits of an int32. What is wider than an int32, or has a
    // fraction, is not taken without a cast.
    static int8_t ReadByte(InputStream& stream);
    static uint8_t ReadUnsignedByte(InputStream& stream);
    static int16_t ReadShort(InputStream& stream);
    static uint16_t ReadUnsignedShort(InputStream& stream);
    static int16_t ReadShortLE(InputStream& stream);
    static int32_t ReadInt(InputStream& stream);
    static uint32_t ReadUnsignedInt(InputStream& stream);
    static int32_t ReadIntLE(InputStream& stream);
    static int64_t ReadLong(InputStream& stream);
    static uint64_t ReadUnsignedLong(InputStream& stream);
    static int64_t ReadLongLE(InputStream& stream);
    static bool ReadBoolean(InputStream& stream);  // only 1 is true
    static float ReadFloat(InputStream& stream);
    static double ReadDouble(InputStream& stream);
    static float ReadFloat_iOS_OLD(InputStream& stream);  // ten-thousandths in an int32
    static void WriteByte(OutputStream& stream, int32_t value);
    static void WriteShort(OutputStream& stream, int32_t value);
    static void WriteInt(OutputStream& stream, int32_t value);
    static void WriteLong(OutputStream& stream, int64_t value);
    template <class Number>
    requires LosesDigits<Number, int32_t>
    static void WriteByte(OutputStream& stream, const Number& value) = delete;
    template <class Number>
    requires LosesDigits<Number, int32_t>
    static void WriteShort(OutputStream& stream, const Number& value) = delete;
    template <class Number>
    requires LosesDigits<Number, int32_t>
    static void WriteInt(OutputStream& stream, const Number& value) = delete;
    template <class Number>
    requires LosesDigits<Number, int64_t>
    static void WriteLong(OutputStream& stream, const Number& value) = delete;
    static void WriteBoolean(OutputStream& stream, bool value);
    static void WriteFloat(OutputStream& stream, float value);
    static void WriteDouble(OutputStream& stream, double value);

    // An int32 that counts what follows, each of at least `itemSize` bytes. More than there can be is an
    // EOFException: a damaged count costs no memory.
    static int32_t ReadCount(InputStream& stream, int32_t itemSize);
    static int32_t CheckCount(InputStream& stream, int32_t count, int32_t itemSize);  // one that was read otherwise

    // Texts; none differs from empty.
    static std::optional<std::string> ReadString(InputStream& stream);
    static void WriteString(OutputStream& stream, std::optional<std::string_view> text);
    static void WriteString(OutputStream& stream, const XString& text);

    // Values of any kind that the format knows, by their C++ type: numbers, enumerations (int32), texts,
    // masked values, vectors, and everything with Serialize and Deserialize, which a presence byte precedes.
    // Where none is possible, T is an optional or a pointer; a plain T reads none as its zero value.
    template <class T>
    static void WriteObject(OutputStream& stream, T&& value);
    template <class T>
    static T ReadObject(InputStream& stream);
    // Reads in place. At the end of the data the object stays as it is; false means that it was stored as none.
    template <class T>
    static bool ReadObject(InputStream& stream, T& object);

    // Vectors, also of vectors. `arrayLengthBytes` is the width of the counts: 1, 2, 4 or 8.
    template <class Array>
    static void WriteArray(OutputStream& stream, Array&& array, int32_t arrayLengthBytes);
    // `otherwise` is the answer at the end of the data.
    template <class Array>
    static Array ReadArray(InputStream& stream, int32_t arrayLengthBytes, Array otherwise = {});
    static void WriteDoubleIntArray(OutputStream& stream, const std::optional<std::vector<std::vector<int32_t>>>& data);

    // The name of an enumeration's value, which a function EnumName beside the enumeration gives.
    template <class Enum>
    static void WriteEnum(OutputStream& stream, Enum value) {
        WriteString(stream, EnumName(value));
    }

    // An object that lives in a table, by its id there: T has `int32_t ToId() const` and `static T* FromId(int32_t)`.
    template <class T>
    static void WriteId(OutputStream& stream, const T* object) {
        WriteInt(stream, object ? object->ToId() : -1);
    }
    template <class T>
    static auto ReadId(InputStream& stream) -> decltype(T::FromId(0)) {
        const int32_t id = ReadInt(stream);
        return id == -1 ? nullptr : T::FromId(id);
    }

    // The shared values, field by field. What is read is never empty.
    static Circle ReadCircle(InputStream& stream);
    static CircleF ReadCircleF(InputStream& stream);
    static Cylinder ReadCylinder(InputStream& stream);
    static CylinderF ReadCylinderF(InputStream& stream);
    static FixedFloat ReadFixedFloat(InputStream& stream);
    static Location ReadLocation(InputStream& stream);
    static Point ReadPoint(InputStream& stream);
    static PointF ReadPointF(InputStream& stream);
    static Rect ReadRect(InputStream& stream);
    static RectF ReadRectF(InputStream& stream);
    static Size ReadSize(InputStream& stream);
    static SizeF ReadSizeF(InputStream& stream);
    static Vector3D ReadVector3D(InputStream& stream);
    static Vector3D ReadVector3D_iOS_OLD(InputStream& stream);
    static void WriteCircle(OutputStream& stream, const Circle& value);
    static void WriteCircleF(OutputStream& stream, const CircleF& value);
    static void WriteCylinder(OutputStream& stream, const Cylinder& value);
    static void WriteCylinderF(OutputStream& stream, const CylinderF& value);
    static void WriteFixedFloat(OutputStream& stream, const FixedFloat& value);
    static void WriteLocation(OutputStream& stream, const Location& value);
    static void WritePoint(OutputStream& stream, const Point& value);
    static void WritePointF(OutputStream& stream, const PointF& value);
    static void WriteRect(OutputStream& stream, const Rect& value);
    static void WriteRectF(OutputStream& stream, const RectF& value);
    static void WriteSize(OutputStream& stream, const Size& value);
    static void WriteSizeF(OutputStream& stream, const SizeF& value);
    static void WriteVector3D(OutputStream& stream, const Vector3D& value);

    // While it lives, the stream's Version is that of the record which is being read. Always name it:
    //     const auto version = StreamUtil::ReadVersion(stream);
    class [[nodiscard]] VersionObject {
    public:
        explicit VersionObject(InputStream& stream) : stream_(&stream) {}
        ~VersionObject() { Dispose(); }
        VersionObject(const VersionObject&) = delete;
        VersionObject& operator=(const VersionObject&) = delete;
        void Dispose();

    private:
        InputStream* stream_;
    };
    static void WriteVersion(OutputStream& stream, int32_t code);  // 0 to 1,000
    // Version 0 when the record begins with no version block; nothing is consumed then.
    static VersionObject ReadVersion(InputStream& stream);

    // Steps that wait for the whole save, such as finding objects by their ids. One load at a time.
    using FinalDeserialize = std::function<void()>;
    static void AddFinalDeserialize(FinalDeserialize step);
    static void ExecuteFinalDeserialize();  // in the order in which they came, also those added meanwhile
    static void ClearFinalDeserialize();
    static void PushFinalDeserialize();  // a list of its own for a graph inside another
    static void PopFinalDeserialize();   // runs it and returns to the one before

    // Stored texts in another language, while Config::SAVEDATA_LOCALIZE is set. The bytes never change.
    static inline std::atomic<bool> TranslateEnable = true;
    static std::optional<std::string> ReadTranslate(std::optional<std::string> text);
    static void WriteTranslate(std::optional<std::string_view> text);
};

}  // namespace library

#include "library/io/streams/wire.h"
