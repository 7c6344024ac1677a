/*
 * Draws SVG files into PNGs with rsvg-convert, packs these into atlases folder by folder, and
 * lists where each picture lies. BakePictures takes the drawings it finds and the rims that
 * DrawRims derives from them, reads and renders them in parallel, and then gives one group after
 * another to Baker, which places them with Shelves and copies them with Blit. Files in the cache
 * are named by a key of their content, so one that exists needs no work. What goes wrong with a
 * drawing is kept as text in its fault, which takes it out of the groups, and ends in the list of
 * faults.
 */
#include "engine/asset/bake_pictures.h"

#include "engine/asset/bake_cache.h"
#include "engine/asset/png_file.h"

#include <pugixml.hpp>

#include <fstream>
#include <set>
#include <sstream>

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr int widestAtlas = 2048;
constexpr int highestAtlas = 1536; // a higher one holds up the frame that shows it first
// With its gaps such a picture takes 1032 pixels, which fits an empty atlas both ways. BakeFolder
// needs that: if an empty atlas refused a picture, its loop would go on forever.
constexpr int largestInAtlas = 1024;
constexpr int edge = 2; // pixels by which a picture's edge goes on: enough for the texture at half its size, too
// Neighbours each have an edge of 2 pixels, so 4 between them keep one from painting over the
// other.
constexpr int gap = 2 * edge;

struct Drawing {
    fs::path file;
    std::string folder;   // its atlas group
    bool isAlone = false; // has a texture of its own
    fs::path rendered;
    BakedPicture picture;
    // Empty as long as nothing is wrong; a drawing with a fault is neither rendered nor put in an
    // atlas.
    std::string fault;
};

// Reads "1 2 3 4" into the numbers; an attribute that isn't there leaves them as they are.
template <size_t N>
bool ReadNumbers(pugi::xml_attribute attribute, std::array<float, N>& numbers)
{
    // Callers put their default into the array first, so a missing attribute counts as success.
    if (!attribute)
        return true;
    std::istringstream stream(attribute.value());
    // Too few numbers fail here, as do negative ones; too many fail at the end, where something is
    // left in the stream.
    for (float& number : numbers)
        if (!(stream >> number) || number < 0)
            return false;
    return (stream >> std::ws).eof();
}

// What the root element says. Returns what is wrong with it.
std::string ReadHead(pugi::xml_node svg, float scale, BakedPicture& picture)
{
    std::array<float, 2> pivot{0.5f, 0.5f};
    // A data-scale replaces the caller's scale and isn't multiplied with it.
    std::array<float, 1> ownScale{scale};
    picture.size = {svg.attribute("width").as_float(), svg.attribute("height").as_float()};
    if (std::string_view(svg.name()) != "svg" || picture.size.x <= 0 || picture.size.y <= 0)
        return "the root must be an svg element with width and height in pixels";
    if (!ReadNumbers(svg.attribute("data-pivot"), pivot))
        return "data-pivot must be two numbers";
    if (!ReadNumbers(svg.attribute("data-scale"), ownScale) || ownScale[0] == 0)
        return "data-scale must be one number above 0";
    if (!ReadNumbers(svg.attribute("data-border"), picture.border))
        return "data-border must be four numbers: left, bottom, right, top";
    const auto [left, bottom, right, top] = picture.border;
    // Opposite borders may meet but not overlap: 20 and 12 are fine in a width of 32, 20 and 13
    // aren't.
    if (left + right > picture.size.x || bottom + top > picture.size.y)
        return "data-border is larger than the picture";
    picture.pivot = {pivot[0], pivot[1]};
    // Rounded up, so that a part of a pixel isn't cut off: 33 units at a scale of 1.5 are 49.5 and
    // become 50 pixels.
    picture.pixels = glm::ivec2(std::ceil(picture.size.x * ownScale[0]), std::ceil(picture.size.y * ownScale[0]));
    return {};
}

// Reads one file without drawing it. It runs on several threads, so it touches nothing shared and
// hands back what is wrong in the drawing's fault.
Drawing ReadDrawing(const fs::path& file, const fs::path& root, const fs::path& cache, float scale)
{
    // Relative to its own root, so the rim in rims/ui gets the group "ui", the same as its
    // original.
    Drawing drawing{.file = file, .folder = file.parent_path().lexically_relative(root).generic_string()};
    const std::string text = ReadFile(file);
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (!result) {
        drawing.fault = fmt::format("{}:{}: {}", file.string(), LineAt(text, result.offset), result.description());
        return drawing;
    }
    const pugi::xml_node svg = document.document_element();
    drawing.picture.name = file.stem().string();
    if (const std::string wrong = ReadHead(svg, scale, drawing.picture); !wrong.empty())
        drawing.fault = fmt::format("{}:{}: {}", file.string(), LineAt(text, svg.offset_debug()), wrong);
    // A texture repeats as a whole, so a picture that repeats can't share one with others.
    drawing.isAlone = svg.attribute("data-repeat").as_bool() ||
                      std::max(drawing.picture.pixels.x, drawing.picture.pixels.y) > largestInAtlas;
    // The size in pixels is part of the key because the caller's scale isn't in the text: another
    // scale must give another file.
    drawing.picture.key = ContentKey(text, fmt::format("{}x{}", drawing.picture.pixels.x, drawing.picture.pixels.y));
    drawing.rendered = cache / (drawing.picture.key + ".png");
    return drawing;
}

void Render(Drawing& drawing)
{
    const glm::ivec2 pixels = drawing.picture.pixels;
    // Takes the tool's messages, which become the fault's text; removed afterwards whether it
    // worked or not.
    const fs::path errors = drawing.rendered.string() + ".errors";
    const bool done = MakeFile(drawing.rendered, [&](const fs::path& png) {
        const bool isDrawn = RunTool({"rsvg-convert", "--width", std::to_string(pixels.x), "--height",
                                      std::to_string(pixels.y), "--output", png.string(), drawing.file.string()},
                                     errors);
        // Success of the tool isn't enough. Shelves reserves room for exactly these pixels, so a
        // PNG of another size counts as failed.
        return isDrawn && ReadPng(png).size == pixels;
    });
    if (!done)
        drawing.fault = fmt::format("{}:1: rsvg-convert fails: {}", drawing.file.string(), ReadFile(errors));
    fs::remove(errors);
}

// Puts pictures in rows, the highest first, and begins a new atlas when one is full.
class Shelves {
public:
    explicit Shelves(int width) : m_width(width) {}

    // Answers false when the picture needs a new atlas.
    bool Place(BakedPicture& picture)
    {
        // The row is full: the next one begins at the left, below the highest picture so far.
        if (m_next.x + picture.pixels.x + gap > m_width)
            m_next = {gap, m_bottom};
        // After this refusal the picture has no position, and BakeFolder begins new Shelves with
        // it.
        if (m_next.y + picture.pixels.y + gap > highestAtlas)
            return false;
        picture.position = m_next;
        // Rounded up to even: a picture 33 wide at 4 needs 37, so the next stands at 4 + 38 = 42.
        m_next.x += (picture.pixels.x + gap + 1) & ~1; // even places: half-size copies stay clean
        m_bottom = std::max(m_bottom, (m_next.y + picture.pixels.y + gap + 1) & ~1);
        return true;
    }
    glm::ivec2 Size() const { return {m_width, m_bottom}; }

private:
    int m_width;
    // Where the next row begins. It includes the gap below the pictures, so it is the atlas's
    // height, too.
    int m_bottom = gap;
    glm::ivec2 m_next{gap, gap};
};

// Doubles the width from 64 until the widest picture fits and a square of that width has the area
// of all. Ten pictures of 60 x 60 take 64 x 64 each with their gap, 40960 in all: 128 squared is
// too little, so it is 256. The height comes from Shelves, and what doesn't fit goes to the next
// atlas.
int AtlasWidth(std::span<Drawing* const> drawings)
{
    double area = 0;
    int widest = 0;
    for (const Drawing* drawing : drawings) {
        const glm::ivec2 pixels = drawing->picture.pixels;
        area += double(pixels.x + gap) * (pixels.y + gap);
        widest = std::max(widest, pixels.x + 2 * gap);
    }
    int width = 64;
    while (width < widestAtlas && (width < widest || double(width) * width < area))
        width *= 2;
    return width;
}

// Copies a rendered picture to its place and repeats its outermost pixels around it, so that
// smoothing at the border finds the picture's own colours and not its neighbour's.
void Blit(const Drawing& drawing, Pixels& atlas)
{
    Pixels source = ReadPng(drawing.rendered);
    const glm::ivec2 at = drawing.picture.position;
    if (source.size != drawing.picture.pixels)
        return; // somebody damaged the cache
    for (int y = -edge; y < source.size.y + edge; ++y) {
        // Above and below the picture this stays at its first or last row, which fills the corners
        // of the edge, too.
        const uint32_t* from = source.Row(std::clamp(y, 0, source.size.y - 1));
        uint32_t* to = atlas.Row(at.y + y) + at.x;
        std::copy_n(from, source.size.x, to);
        std::fill_n(to - edge, edge, from[0]);
        std::fill_n(to + source.size.x, edge, from[source.size.x - 1]);
    }
}

// Adds textures and their pictures to the lists it was given. The lists have no lock, so folders
// must be baked one after another; only the copying inside an atlas is parallel.
class Baker {
public:
    Baker(const fs::path& cache, BakedPictures& baked) : m_cache(cache), m_baked(baked) {}

    void BakeFolder(const std::string& folder, std::vector<Drawing*> drawings)
    {
        // Pictures with a texture of their own come first in the vector; what follows them is
        // shared out among atlases.
        const auto others = std::ranges::partition(drawings, &Drawing::isAlone).begin();
        for (Drawing* drawing : std::span(drawings.begin(), others))
            AddTexture(drawing->picture.name, drawing->rendered, drawing->picture.pixels, std::array{drawing});

        // Higher ones first, then wider ones: a and b are swapped for the sizes but not for the
        // name. The name settles ties, so the same pictures get the same places, and thereby the
        // same key, in each run.
        std::ranges::sort(others, drawings.end(), [](const Drawing* a, const Drawing* b) {
            const glm::ivec2 x = a->picture.pixels, y = b->picture.pixels;
            return std::tie(y.y, y.x, a->picture.name) < std::tie(x.y, x.x, b->picture.name);
        });
        int number = 0;
        for (std::span<Drawing*> rest(others, drawings.end()); !rest.empty();) {
            // The width is measured again for what is left, so a last atlas with few pictures can
            // be narrow.
            Shelves shelves(AtlasWidth(rest));
            size_t count = 0;
            while (count < rest.size() && shelves.Place(rest[count]->picture))
                ++count;
            BakeAtlas(fmt::format("{}_{}", folder, number++), shelves.Size(), rest.first(count));
            rest = rest.subspan(count);
        }
    }

private:
    void BakeAtlas(std::string name, glm::ivec2 size, std::span<Drawing* const> drawings)
    {
        // Each step takes in the key before it, so the last one depends on content, place and
        // order of all pictures in the atlas.
        std::string key;
        for (const Drawing* drawing : drawings)
            key = ContentKey(
                fmt::format("{} {} {}", drawing->picture.key, drawing->picture.position.x, drawing->picture.position.y),
                key);
        const fs::path file = m_cache / fmt::format("atlas_{}.png", key);
        if (!fs::exists(file)) {
            Pixels atlas(size);
            // The threads write into one atlas without a lock, which works because the gaps keep
            // their pixels apart.
            InParallel(drawings.size(), [&](size_t i) { Blit(*drawings[i], atlas); });
            if (!MakeFile(file, [&](const fs::path& png) { return WritePng(png, atlas); }))
                m_baked.faults.push_back(fmt::format("{}:1: can't be written", file.string()));
        }
        AddTexture(std::move(name), file, size, drawings);
    }

    void AddTexture(std::string name, const fs::path& file, glm::ivec2 size, std::span<Drawing* const> drawings)
    {
        for (const Drawing* drawing : drawings) {
            m_baked.pictures.push_back(drawing->picture);
            // The texture is added after its pictures, so the present count is the index it will
            // get.
            m_baked.pictures.back().texture = static_cast<int>(m_baked.textures.size());
        }
        m_baked.textures.push_back({std::move(name), file, size});
    }

    fs::path m_cache;
    BakedPictures& m_baked;
};

// What can be used has a light rim outside its ink: a picture of its own, NAME_rim, that lies below the other. Answers the
// folder in which these stand as drawings.
fs::path DrawRims(std::span<const fs::path> files, const fs::path& root, const fs::path& cache)
{
    // The margin must be larger than the rim's width, or the rim would be cut off at the picture's
    // border.
    constexpr float width = 3.2f, margin = 4;
    const fs::path rims = cache / "rims";
    // Made anew each time, so that no rim outlives its drawing. The rendered PNGs lie in the cache
    // itself and stay.
    fs::remove_all(rims);
    fs::create_directories(rims);
    InParallel(files.size(), [&](size_t i) {
        pugi::xml_document document;
        // A file that can't be parsed isn't reported here, since ReadDrawing reads the same one
        // and does so.
        document.load_file(files[i].c_str());
        pugi::xml_node svg = document.document_element();
        if (!svg.attribute("data-rim").as_bool())
            return;
        const glm::vec2 size{svg.attribute("width").as_float(), svg.attribute("height").as_float()};
        std::array<float, 2> pivot{0.5f, 0.5f};
        ReadNumbers(svg.attribute("data-pivot"), pivot);
        const glm::vec2 whole = size + 2 * margin;
        // Keeps the pivot on the same point of the drawing although the picture grew. With a width
        // of 100, pivot 0 becomes 4 / 108 = 0.037, while 0.5 stays 0.5.
        const glm::vec2 at = (glm::vec2(pivot[0], pivot[1]) * size + margin) / whole;
        // The filter sets an alpha below one half to 0 and the rest to 1, widens that shape and
        // fills it with one colour. The ink itself isn't drawn, since the original lies above.
        const std::string head = fmt::format("<svg xmlns='http://www.w3.org/2000/svg' width='{0}' height='{1}' "
                                             "viewBox='{2} {2} {0} {1}' "
                                             "data-pivot='{3} {4}'><filter id='rim' filterUnits='userSpaceOnUse' "
                                             "x='{2}' y='{2}' width='{0}' height='{1}'>"
                                             "<feComponentTransfer><feFuncA type='discrete' tableValues='0 "
                                             "1'/></feComponentTransfer>" // leaves shadows out
                                             "<feMorphology operator='dilate' radius='{5}' result='grown'/><feFlood "
                                             "flood-color='#FFF3CF'/>"
                                             "<feComposite in2='grown' operator='in'/></filter><g filter='url(#rim)'>",
                                             whole.x, whole.y, -margin, at.x, at.y, width);
        for (const char* one : {"data-rim", "data-pivot"})
            svg.remove_attribute(one);
        std::ostringstream drawing;
        svg.print(drawing, "", pugi::format_raw);
        const fs::path file =
            rims / files[i].parent_path().lexically_relative(root) / (files[i].stem().string() + "_rim.svg");
        fs::create_directories(file.parent_path());
        std::ofstream(file) << head << drawing.str() << "</g></svg>";
    });
    return rims;
}

// Sorted, because a directory is listed in no certain order, and the order decides which of two
// pictures with one name is at fault.
std::vector<fs::path> FindDrawings(const fs::path& folder)
{
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".svg")
            files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

} // namespace

// A binary search, so it needs the order by name that BakePictures makes at its end. Answers
// nullptr for an unknown name.
const BakedPicture* BakedPictures::Find(std::string_view name) const
{
    const auto found = std::ranges::lower_bound(pictures, name, {}, &BakedPicture::name);
    return found != pictures.end() && found->name == name ? &*found : nullptr;
}

// Gives the texture's name, place, pixels, size, pivot and border with spaces between them; a
// reader can tell them apart only by their order.
std::string BakedPictures::Describe(const BakedPicture& one) const
{
    return fmt::format("{} {} {} {} {} {} {} {} {} {}", textures[size_t(one.texture)].name, one.position.x,
                       one.position.y, one.pixels.x, one.pixels.y, one.size.x, one.size.y, one.pivot.x, one.pivot.y,
                       fmt::join(one.border, " "));
}

BakedPictures BakePictures(const fs::path& folder, const fs::path& cache, float scale)
{
    fs::create_directories(cache);
    std::vector<fs::path> files = FindDrawings(folder);
    // Files before this index are drawn by hand, those after it are rims; the two have different
    // roots.
    const size_t own = files.size();
    const fs::path rims = DrawRims(files, folder, cache);
    std::ranges::copy(FindDrawings(rims), std::back_inserter(files));
    // Has its full size from the start: each thread fills its own element, and the pointers taken
    // below stay valid.
    std::vector<Drawing> drawings(files.size());
    InParallel(files.size(), [&](size_t i) {
        drawings[i] = ReadDrawing(files[i], i < own ? folder : rims, cache, scale);
        if (drawings[i].fault.empty() && !fs::exists(drawings[i].rendered))
            Render(drawings[i]);
    });

    BakedPictures baked;
    std::map<std::string, const Drawing*> names;
    std::map<std::string, std::vector<Drawing*>> groups;
    for (Drawing& drawing : drawings) {
        // The first file keeps the name, even if it has a fault itself. Rims come last, so a rim
        // yields to a drawing that is already called NAME_rim.
        const auto [named, isNew] = names.try_emplace(drawing.picture.name, &drawing);
        if (drawing.fault.empty() && !isNew)
            drawing.fault = fmt::format("{}:1: there is a picture of that name already: {}", drawing.file.string(),
                                        named->second->file.string());
        if (drawing.fault.empty())
            groups[drawing.folder].push_back(&drawing);
        else
            baked.faults.push_back(drawing.fault);
    }

    Baker baker(cache, baked);
    // The map goes through the groups by name, so textures get the same indices in each run.
    for (auto& [group, members] : groups)
        baker.BakeFolder(group, members);
    std::ranges::sort(baked.pictures, {}, &BakedPicture::name);
    return baked;
}

} // namespace engine
