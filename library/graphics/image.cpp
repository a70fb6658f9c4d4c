/*
 * Keeps a picture together with the source it came from, so that its texture can be given up and
 * made again when needed. Use leads to MakeTexture, which reads the bytes, decodes them and enters
 * the picture in a shared expiration list; age, count, size or a lack of memory later take it out
 * again through Expire. Textures and that list belong to the main thread, while a mutex guards the
 * register of pictures and the queue of those to be made later. A picture may also live in an
 * atlas, so an empty image_ alone does not mean that there is nothing to draw.
 */
#include "library/graphics/image.h"

#include <algorithm>
#include <deque>
#include <map>
#include <mutex>
#include <new>

#include "engine/system/main_thread.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image_atlas.h"
#include "library/graphics/image_atlas_manager.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/system/jsystem.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/stream_util.h"
#include "library/media/resource_manager.h"
#include "library/types/errors.h"

namespace library {

using engine::MainThread;

namespace {

constexpr int64_t ASYNC_MILLISECONDS = 10;  // of a frame

// The pointer is weak so that the queue does not keep a picture alive that everybody else has
// dropped.
struct AsyncImage {
    std::weak_ptr<Image> image;
    std::function<std::shared_ptr<Image>()> method;
};

struct Images {
    std::mutex mutex;  // for what comes before the blank line
    // Ordered by id, which is the order of making. The pointers do not own; the destructor takes
    // its entry out.
    std::map<uint64_t, Image*> all;
    uint64_t last_id = 0;
    std::deque<AsyncImage> waiting;

    // No lock guards this list, so change it on the main thread only. End takes a picture off
    // before it is freed.
    std::vector<Image*> expiring;  // those with a texture that may be given up
    int32_t max_count = 0;
    int64_t max_pixels = 0;
    int32_t validate_frames = 0;
    int32_t preparations = 0;  // calls of UseInPauses
};

// Never freed: pictures may end after everything else.
Images& TheImages() {
    static Images* const images = new Images;
    return *images;
}

// One side is widened before the multiplication, as a large picture could overflow 32 bits.
int64_t Area(const Image& image) { return int64_t{image.width_} * image.height_; }

// Sorts a texture by its pixels. Without translucent ones it is opaque or, with clear ones, fit
// for an alpha test. Of 16 pixels, 6 clear and 10 translucent give TRANSPARENT; 6 clear and 4
// translucent leave 6 opaque ones and give OPATRANS.
int32_t GetAlphaType(Texture& texture) {
    const auto [clear, translucent] = texture.CountAlpha();
    if (translucent == 0) return clear == 0 ? Image::ALPHATYPE_OPAQUE : Image::ALPHATYPE_ALPHATEST;
    return clear + translucent == int64_t{texture.Width()} * texture.Height() ? Image::ALPHATYPE_TRANSPARENT
                                                                              : Image::ALPHATYPE_OPATRANS;
}

// Memory may be short for a moment only.
std::shared_ptr<Texture> Decode(std::span<const uint8_t> data, Image::Format format, Image::Filter filter) {
    const auto decode = [&] {
        return Texture::Decode(data, Image::ToPixelFormat(format), Image::ToTextureFilter(filter));
    };
    try {
        return decode();
    } catch (const std::bad_alloc&) {
        // Gives up textures that were not in use at the current count, then tries once more; a
        // second failure goes to the caller.
        Image::CopeOutOfMemory();
        return decode();
    }
}

// While the pixels are at hand: later they must come back from the GPU.
int32_t FindAlphaType(std::span<const uint8_t> file, Texture& texture) {
    // What the file itself tells comes first; the pixels are counted only if that is unknown.
    const int32_t type = Image::GetAlphaType(file);
    return type != Image::ALPHATYPE_UNKNOWN ? type : GetAlphaType(texture);
}

// Its picture takes what was drawn last.
void EndContext(Graphics* g) {
    // Takes ownership, so the context is freed even if the flush fails. The error stops here
    // because this runs while a shared pointer lets go of its object, where nothing may be thrown.
    const std::unique_ptr<Graphics> last(g);
    try {
        g->FlushImage();
    } catch (const std::exception& error) { Log::Swallowed("Image.GetGraphics", error); }
}

}  // namespace

// --- Making ---------------------------------------------------------------------------------------------

Image::Image() {
    Images& images = TheImages();
    const std::lock_guard lock(images.mutex);
    // Ids begin at 1 and are not given out again after a picture ends.
    id_ = ++images.last_id;
    images.all.emplace(id_, this);
}

Image::~Image() {
    // End touches the expiration list and the texture, so this has to run on the main thread; the
    // deleter in Create sees to that.
    End();
    Images& images = TheImages();
    const std::lock_guard lock(images.mutex);
    images.all.erase(id_);
}

std::shared_ptr<Image> Image::Create() {
    // The last owner may let go on another thread. The picture is then deleted later, on the main
    // thread, and stays registered until that happens.
    return {new Image, [](Image* image) {
                if (MainThread::IsCurrent()) {
                    delete image;
                } else {
                    MainThread::Post([image] { delete image; });
                }
            }};
}

std::shared_ptr<Image> Image::Create(std::shared_ptr<Texture> texture) {
    std::shared_ptr<Image> image = Create();
    if (texture) image->SetTexture(std::move(texture));
    return image;
}

std::shared_ptr<Image> Image::Create(std::vector<uint8_t> src) {
    std::shared_ptr<Image> image = Create();
    // The size is read from the bytes at once, while decoding waits for the first Use.
    const auto [width, height] = GetAreaSize(src);
    image->width_ = width;
    image->height_ = height;
    image->source_.bytes = std::move(src);
    return image;
}

std::shared_ptr<Image> Image::Create(std::string file, std::string paletteFile) {
    // An rsId of -1 stands for no archive: Source::Read then turns to the storage.
    return Create(-1, -1, std::move(file), std::move(paletteFile));
}

std::shared_ptr<Image> Image::Create(int32_t rsId, int32_t rcId, std::string file, std::string paletteFile) {
    std::shared_ptr<Image> image = Create();
    // The file is not read here, so this size holds only until SetTexture puts in that of the
    // texture.
    image->width_ = image->height_ = 240;
    image->source_.rsId = rsId;
    image->source_.rcId = rcId;
    image->source_.file = std::move(file);
    image->source_.palette_file = std::move(paletteFile);
    return image;
}

std::shared_ptr<Image> Image::CreateImage(int32_t width, int32_t height, Format format, Filter filter) {
    // Default means RGB24 here, whereas ToPixelFormat by itself would turn it into Argb32.
    std::shared_ptr<Image> image = Create(std::make_shared<Texture>(
        width, height, ToPixelFormat(format == Format::Default ? Format::RGB24 : format), ToTextureFilter(filter)));
    image->isCreateImage_ = true;
    // Keeps UnuseExpirationImages off the picture, whose pixels have no source to come back from,
    // until SetExpiration lifts the lock.
    image->lockExpiration_ = true;
    MainThread::Call([&] { image->JoinExpirationList(); });
    return image;
}

std::shared_ptr<Image> Image::CreateImage(std::span<const uint32_t> rgb, int32_t width, int32_t height, Format format,
                                          Filter filter) {
    std::shared_ptr<Image> image = CreateImage(width, height, format, filter);
    image->SetRGBPixels(0, 0, width, height, rgb);
    return image;
}

// Keeps no source: the texture is all there is, and Unuse leaves it alone. The overload that takes
// a vector keeps the bytes and can make the texture again.
std::shared_ptr<Image> Image::Load(std::span<const uint8_t> data, Format format, Filter filter) {
    std::shared_ptr<Texture> texture = Decode(data, format, filter);
    if (!texture) throw FormatError("no picture");
    // Has to come before the texture is moved into the picture.
    const int32_t alpha_type = FindAlphaType(data, *texture);
    std::shared_ptr<Image> image = Create(std::move(texture));
    image->alphaType_ = alpha_type;
    return image;
}

std::shared_ptr<Image> Image::Load(std::vector<uint8_t>&& data, Format format, Filter filter) {
    std::shared_ptr<Image> image = Load(std::span<const uint8_t>(data), format, filter);
    // Moved only after decoding, which reads the same bytes through a span. Format and filter are
    // kept with them, so that MakeTexture decodes in the same way later.
    image->source_.bytes = std::move(data);
    image->source_.format = format;
    image->source_.filter = filter;
    return image;
}

std::shared_ptr<Image> Image::Load(InputStream& stream, Format format, Filter filter) {
    return Load(StreamUtil::Read(stream), format, filter);
}

std::shared_ptr<Image> Image::Load(const std::string& path, Format format, Filter filter) {
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, path);
    if (!data) throw IoError("no file " + path);
    return Load(std::span<const uint8_t>(*data), format, filter);
}

// Returns an empty picture at once. RunAsyncImages calls method later and moves what it made into
// this picture, so pointers handed out before stay good.
std::shared_ptr<Image> Image::CreateAsyncImage(std::function<std::shared_ptr<Image>()> method) {
    std::shared_ptr<Image> image = Create();
    Images& images = TheImages();
    // Create has locked and released this mutex already in the constructor; calling it below this
    // line would lock it twice on one thread.
    const std::lock_guard lock(images.mutex);
    images.waiting.push_back({image, std::move(method)});
    return image;
}

// Works through the queue until the time is up. The clock is read after each entry, so at least
// one is taken per call, and a method that needs 25 ms is finished before the loop ends.
void Image::RunAsyncImages() {
    Images& images = TheImages();
    const int64_t end = JSystem::CurrentTimeMillis() + ASYNC_MILLISECONDS;
    do {
        AsyncImage next;
        {
            // The lock ends with this block: method usually makes a picture, whose constructor
            // needs the same mutex.
            const std::lock_guard lock(images.mutex);
            if (images.waiting.empty()) return;
            next = std::move(images.waiting.front());
            images.waiting.pop_front();
        }
        const std::shared_ptr<Image> image = next.image.lock();
        if (!image || image->isDisposed_) continue;  // nobody waits for it any more
        try {
            // If method returns null or throws, the waiting picture stays empty and is not queued
            // again.
            if (const std::shared_ptr<Image> made = next.method()) image->TakeFrom(*made);
        } catch (const std::exception& error) { Log::Swallowed("createAsyncImage", error); }
    } while (JSystem::CurrentTimeMillis() < end);
}

void Image::TakeFrom(Image& made) {
    // Only the texture is carried over, not a region, so a picture in an atlas is taken out of it
    // first.
    if (made.GetValidRegion()) ImageAtlasManager::GetInstance().AtlasToImage(made);
    // The list holds bare pointers to pictures, so the old one leaves and this one joins on its
    // own at the end.
    made.LeaveExpirationList();
    image_ = std::move(made.image_);
    source_ = std::move(made.source_);
    name_ = made.name_;
    Resource = made.Resource;
    width_ = made.width_;
    height_ = made.height_;
    standardWidth_ = made.standardWidth_;
    standardHeight_ = made.standardHeight_;
    renderQueue_ = made.renderQueue_;
    checkCount_ = made.checkCount_;
    optimize_ = made.optimize_;
    useBin_ = made.useBin_;
    alphaType_ = made.alphaType_;
    alpha_ = made.alpha_;
    transparentColor_ = made.transparentColor_;
    lockExpiration_ = made.lockExpiration_;
    isCreateImage_ = made.isCreateImage_;
    isForceExpiration_ = made.isForceExpiration_;
    if (image_) JoinExpirationList();
}

// --- The texture and its life -----------------------------------------------------------------------------

ImageList Image::All() {
    Images& images = TheImages();
    const std::lock_guard lock(images.mutex);
    ImageList list;
    list.reserve(images.all.size());
    for (const auto& [id, image] : images.all) {
        if (image->isDisposed_) continue;
        // A picture whose last owner is gone may still be registered while its deletion waits for
        // the main thread; it can no longer be locked and is skipped.
        if (std::shared_ptr<Image> living = image->weak_from_this().lock()) list.push_back(std::move(living));
    }
    return list;
}

// The texture must not be null, as its size is read at once.
void Image::SetTexture(std::shared_ptr<Texture> texture) {
    image_ = std::move(texture);
    width_ = image_->Width();
    height_ = image_->Height();
}

// Does nothing if there is a texture already, no source, or a valid place in an atlas, so it can
// be called before every draw.
void Image::Use() {
    if (image_ || source_.IsEmpty() || GetValidRegion()) return;
    MainThread::Call([this] { MakeTexture(); });
}

// As Use, but a failure is logged instead of thrown, for callers that can go on without the
// picture.
void Image::CheckUse() {
    if (image_ || source_.IsEmpty()) return;
    try {
        Use();
    } catch (const std::exception& error) { Log::Swallowed("imageCheckUse", error); }
}

void Image::UseInPauses(const ImageList& images) {
    // Weak pointers let pictures end while they wait. Each call takes a new number, which makes
    // the lists of earlier calls void: once a second call has made it 2, the job that holds 1
    // stops at its next turn.
    MainThread::PostIdle([call = ++TheImages().preparations,
                          waiting = std::deque<std::weak_ptr<Image>>(images.begin(), images.end())]() mutable {
        if (call != TheImages().preparations) return false;
        while (!waiting.empty()) {
            const std::shared_ptr<Image> image = waiting.front().lock();
            waiting.pop_front();
            // Pictures that are gone or ready cost no turn; the loop goes on until it has tried to
            // make one, and leaves the rest for the next pause.
            if (!image || image->image_ || image->GetValidRegion()) continue;
            image->CheckUse();
            if (image->image_) image->image_->Id();
            break;
        }
        return !waiting.empty();
    });
}

// Reads from the storage or from the archive of rsId and rcId; a name that the archive lacks gives
// an empty result.
std::optional<Bytes> Image::Source::Read(const std::string& name) const {
    if (rsId == -1) return Storage::Read(Storage::MEDIA_RESOURCE, false, name);
    const std::shared_ptr<JarInflater> archive = ResourceManager::OpenJarCache(rsId, rcId);
    return archive->Exist(name) ? archive->GetData(name) : std::nullopt;
}

void Image::MakeTexture() {
    source_.failed = true;  // until it worked: what is broken is tried once, not at every draw
    std::optional<Bytes> file;
    // Bytes in memory win over a file name. A palette is put in only if both files could be read.
    if (source_.bytes.empty()) {
        file = source_.Read(source_.file);
        const auto palette = source_.palette_file.empty() ? std::nullopt : source_.Read(source_.palette_file);
        if (file && palette) OverwritePaletteData(*file, *palette);
    }
    // Only a view, so file has to live until the alpha type is found. If the file was not there,
    // this is the empty source_.bytes.
    const std::span<const uint8_t> bytes = file ? std::span<const uint8_t>(*file) : source_.bytes;
    std::shared_ptr<Texture> texture = Decode(bytes, source_.format, source_.filter);
    if (!texture) {
        Log::Swallowed("Image.use() 失敗 [" + name_ + "]" + (source_.file.empty() ? "" : " file=" + source_.file));
        return;
    }
    if (!optimize_) FindOptimize();
    if (alphaType_ == ALPHATYPE_UNKNOWN) alphaType_ = FindAlphaType(bytes, *texture);
    source_.failed = false;

    SetTexture(std::move(texture));
    // The pixels come fresh from the source, so an alpha set earlier has to be put in again.
    if (alpha_ != 255) FillAlpha();
    JoinExpirationList();
    // Comes after joining, so that the new texture counts towards the limits; it is itself spared.
    Evict(*this);
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    // Returns the picture to the atlas chosen with SetImageAtlasId, also when the texture was
    // given up in between.
    if (imageAtlasId_ != -1 && atlases.IsEnable()) atlases.ImageToAtlas(imageAtlasId_, *this);
}

void Image::FindOptimize() {
    // Options given as bytes win over a file beside the picture.
    if (!source_.options.empty()) return LoadOptimize(source_.options);
    if (source_.file.find('.') == std::string::npos) return;
    const std::optional<Bytes> options = source_.Read(GetOptionFile(source_.file));
    // Packaged files are found without their extension too: that is the picture itself.
    if (options && GetFileFormat(*options).empty()) LoadOptimize(*options);
}

// Gives up the texture but keeps source and size, so that Use can bring it back. Without a source
// it stays, unless CreateImage made it.
void Image::Unuse() {
    if (!image_ || (!isCreateImage_ && source_.IsEmpty())) return;
    MainThread::Call([this] {
        Release();
        LeaveExpirationList();
        if (atlasRegion_) ImageAtlasManager::GetInstance().RemoveAtlas(*this);
    });
}

void Image::Release() {
    if (!image_) return;
    MainThread::Call([this] { image_ = nullptr; });
}

void Image::Dispose() {
    if (isDisposed_) return;
    MainThread::Call([this] { End(); });
}

// Does the work of Dispose and of the destructor. The mark is set first, so a picture that was
// disposed of passes through here only once.
void Image::End() {
    if (isDisposed_) return;
    isDisposed_ = true;
    if (atlasRegion_) ImageAtlasManager::GetInstance().RemoveAtlas(*this);
    Release();
    LeaveExpirationList();
    source_ = {};
    optimize_ = nullptr;
    touchTasks_.clear();
    width_ = height_ = 0;
}

void Image::SetSource(std::vector<uint8_t> src, std::vector<uint8_t> optSrc) {
    source_.bytes = std::move(src);
    source_.options = std::move(optSrc);
    // New bytes deserve a new try, even if the old ones could not be decoded.
    source_.failed = false;
}

// Also makes the picture young again, by noting the current count. It is entered once at most,
// which Evict relies on.
void Image::JoinExpirationList() {
    checkCount_ = Config::checkCount_;
    std::vector<Image*>& expiring = TheImages().expiring;
    if (std::find(expiring.begin(), expiring.end(), this) == expiring.end()) expiring.push_back(this);
}

void Image::LeaveExpirationList() { std::erase(TheImages().expiring, this); }

void Image::SetExpiration(bool yes, int32_t validateFrames) {
    MainThread::Call([&] {
        // A picture with nothing but its texture cannot be made again; the mark lets Expire
        // dispose of it for good.
        if (source_.bytes.empty() && source_.file.empty() && !isCreateImage_) {
            isForceExpiration_ = true;
            if (!yes) LeaveExpirationList();
        }
        if (yes && image_) JoinExpirationList();
        lockExpiration_ = !yes;
        // A value of -1 stands for the general limit in UnuseExpirationImages.
        localSourceImageValidateFrames_ = validateFrames;
    });
}

void Image::Expire() {
    // Held so that the picture cannot end before the last line has run.
    const std::shared_ptr<Image> living = shared_from_this();
    if (image_ && (isCreateImage_ || isForceExpiration_)) {
        Dispose();
    } else {
        Unuse();
    }
    LeaveExpirationList();  // also when it has moved into an atlas meanwhile
}

void Image::UnuseExpirationImages() {
    const Images& images = TheImages();
    // Goes backwards because Expire takes entries out: erasing number 3 of five moves only number
    // 4, which was seen already. The check below helps if more than one entry goes at a time.
    for (std::size_t i = images.expiring.size(); i-- > 0;) {
        if (i >= images.expiring.size()) continue;
        Image& image = *images.expiring[i];
        const int32_t local = image.localSourceImageValidateFrames_;
        const int32_t frames = local == -1 ? images.validate_frames : local;
        // A limit of 0 or less means no expiry. With a limit of 60, a picture last noted at count
        // 100 goes at 161.
        if (frames > 0 && !image.lockExpiration_ && Config::checkCount_ - image.checkCount_ > frames) image.Expire();
    }
}

// Gives up pictures until both limits are kept or one is left, and spares made. A limit of 0 or
// less is not checked.
void Image::Evict(const Image& made) {
    const Images& images = TheImages();
    const auto is_over = [&] {
        if (images.max_count > 0 && images.expiring.size() > static_cast<std::size_t>(images.max_count)) return true;
        if (images.max_pixels <= 0) return false;
        int64_t pixels = 0;
        for (const Image* image : images.expiring) pixels += image->image_ ? Area(*image) : 0;
        return pixels > images.max_pixels;
    };
    // The oldest go first, of equally old ones the smaller.
    const auto score = [](const Image* image) {
        // One count of age weighs as much as 100000 pixels. At age 5, 200 x 200 scores 4600 and
        // 100 x 100 scores 4900, so the smaller goes. A large picture can outstay a younger small
        // one: 1000 x 400 at age 5 scores only 1000.
        return (int64_t{Config::checkCount_} - image->checkCount_) * 1000 - Area(*image) / 100;
    };
    // With two entries, one is not made, so oldest is always found. Expire takes it off the list,
    // which brings the loop to its end.
    while (images.expiring.size() > 1 && is_over()) {
        Image* oldest = nullptr;
        for (Image* image : images.expiring) {
            if (image != &made && (!oldest || score(image) > score(oldest))) oldest = image;
        }
        if (Config::USE_UNUSE_CHECK && Config::checkCount_ - oldest->checkCount_ == 1) {
            Log::Info("[" + oldest->name_ + "] use-unuse");
        }
        oldest->Expire();
    }
}

void Image::CopeOutOfMemory() {
    if (!copeOutOfMemoryEnable_) return;
    // A copy, because Expire changes the list during the loop. Pictures noted at the current count
    // are kept, as they are in use.
    const std::vector<Image*> expiring(TheImages().expiring.begin(), TheImages().expiring.end());
    for (Image* const image : expiring) {
        if (image->checkCount_ != Config::checkCount_) image->Expire();
    }
}

// Nothing is given up here; a new limit takes effect when the next texture is made.
void Image::SetSourceImageMaxCount(int32_t max) { TheImages().max_count = max; }
void Image::SetSourceImageMaxPixels(int64_t max) { TheImages().max_pixels = max; }
void Image::SetSourceImageValidateFrames(int32_t frames) { TheImages().validate_frames = frames; }

// --- Properties -------------------------------------------------------------------------------------------

std::shared_ptr<Graphics> Image::GetGraphics() {
    std::shared_ptr<Graphics> graphics;
    MainThread::Call([&] {
        // The texture is not made here: without one the caller gets null.
        if (!image_) return;
        // The context keeps its picture alive.
        graphics = {new Graphics(*this), [picture = shared_from_this()](Graphics* g) {
                        // On another thread the flush waits for the main thread, and the captured
                        // picture stays alive until then.
                        if (MainThread::IsCurrent()) EndContext(g);
                        else MainThread::Post([picture, g] { EndContext(g); });
                    }};
    });
    return graphics;
}

// A package called ui makes the name a into ui/a; if the package is gone or has no folder name,
// the bare name is returned.
std::string Image::GetFullName() const {
    const std::shared_ptr<ResourceManager> package = Resource.lock();
    if (!package || package->GetFolderName().empty()) return name_;
    return package->GetFolderName() + "/" + name_;
}

void Image::SetStandardResolution(int32_t width, int32_t height) {
    standardWidth_ = width;
    standardHeight_ = height;
}

void Image::SetFilterMode(Filter filter) {
    MainThread::Call([&] {
        if (image_) image_->SetFilter(ToTextureFilter(filter));
    });
}

void Image::SetWrapMode(bool repeat) {
    MainThread::Call([&] {
        if (image_) image_->SetWrap(repeat ? engine::TextureWrap::Repeat : engine::TextureWrap::Clamp);
    });
}

// Rounds up: 5 becomes 8, and 8 stays. Values above 2 to the 30th come back as they are, since the
// next power does not fit into 32 bits.
int32_t Image::GetPowerOf2Value(int32_t value) {
    if (value <= 1 || value > 1 << 30) return value;
    int32_t power = 1;
    while (power < value) power *= 2;
    return power;
}

engine::PixelFormat Image::ToPixelFormat(Format format) {
    switch (format) {
    case Format::ARGB4444: return engine::PixelFormat::Argb4444;
    case Format::RGB24: return engine::PixelFormat::Rgb24;
    case Format::RGB565: return engine::PixelFormat::Rgb565;
    default: return engine::PixelFormat::Argb32;
    }
}

engine::TextureFilter Image::ToTextureFilter(Filter filter) {
    switch (filter) {
    case Filter::Bilinear: return engine::TextureFilter::Bilinear;
    case Filter::Trilinear: return engine::TextureFilter::Trilinear;
    default: return engine::TextureFilter::Point;
    }
}

int32_t Image::GetAlphaType() {
    // The alpha of the whole picture decides before that of its pixels, which matter only at 255.
    if (alpha_ == 0) return ALPHATYPE_ALPHATEST;
    if (alpha_ < 255) return ALPHATYPE_TRANSPARENT;
    if (alphaType_ != ALPHATYPE_UNKNOWN) return alphaType_;
    // This answer is not stored, so the pixels can still be counted once there is a texture.
    if (!image_) return ALPHATYPE_OPAQUE;
    MainThread::Call([this] { alphaType_ = library::GetAlphaType(*image_); });
    return alphaType_;
}

// Makes the texture if needed, leaves the present atlas and enters the new one; an id of -1 only
// leaves. The id is kept even if there is no texture yet, so that MakeTexture can finish the move
// later.
Image::Result Image::SetImageAtlasId(int32_t id) {
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    if (!atlases.IsEnable()) return Result::Failure;
    CheckUse();
    if (GetValidRegion() && atlasRegion_->Atlas->GetId() == id) return Result::Success;
    atlases.AtlasToImage(*this);
    imageAtlasId_ = id;
    if (id == -1) return Result::Success;
    return image_ ? atlases.ImageToAtlas(id, *this) : Result::Failure;
}

// A region can be set and no longer valid. Drawing needs a valid one, while Unuse and End look at
// atlasRegion_ itself, so that stale ones are removed too.
AtlasRegion* Image::GetValidRegion() const { return atlasRegion_ && atlasRegion_->Valid ? atlasRegion_ : nullptr; }

void Image::LoadOptimize(std::span<const uint8_t> data) { optimize_ = ImageLayout::Read(data); }

// A negative index means this picture itself, others count in its package. The result is null if
// the package is gone or the index lies beyond its end, so callers have to check it.
std::shared_ptr<Image> Image::GetReferencedImage(const CutOut& cutOut) {
    if (cutOut.image < 0) return shared_from_this();
    const std::shared_ptr<ResourceManager> package = Resource.lock();
    if (!package || static_cast<std::size_t>(cutOut.image) >= package->img.size()) return nullptr;
    return package->img[static_cast<std::size_t>(cutOut.image)];
}

}  // namespace library
