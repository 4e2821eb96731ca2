/*
 * Builds the solids of the furnished room, and gives the look of a point on them and of the view
 * outside. FurnishedRoom runs the methods of a Furnisher, which append to one shared list, and
 * hands that list over. When a ray hits a solid, SurfaceOf picks a pattern by its material; a line
 * of sight that leaves the room asks Outside, and light that enters by the window asks Daylight.
 * The patterns hash integers instead of using a generator with state, so a point looks the same
 * for every ray and in every thread.
 */
#include "Room.h"

#include <algorithm>

namespace {

/// A pseudorandom number from 0 to 1, always the same for the same three integers.
float Chance(int x, int y = 0, int z = 0)
{
    // Unsigned arithmetic wraps around, so negative cells and overflow are well defined here.
    uint32_t n = uint32_t(x) * 0x9E3779B1u ^ uint32_t(y) * 0x85EBCA77u ^ uint32_t(z) * 0xC2B2AE3Du;
    n = (n ^ n >> 15) * 0x2C1B3C6Du;
    n = (n ^ n >> 12) * 0x297A2D39u;
    // Keeps the upper 24 bits, which a float holds exactly, so the result is always below 1.
    // Callers rely on this: int(Chance(...) * 8) is at most 7 and can index an array of eight.
    return float((n ^ n >> 15) >> 8) / (1 << 24);
}

// Rises from 0 at `low` to 1 at `high`, and is level at both ends. `low` may be the larger one,
// which reverses the slope: Smooth(0.1f, 0, 0) is 1. They must differ, because their difference is
// a divisor.
float Smooth(float low, float high, float value)
{
    const float part = std::clamp((value - low) / (high - low), 0.f, 1.f);
    return part * part * (3 - 2 * part);
}

/// Random values that vary smoothly in space.
float Noise(Vec p)
{
    // Rounding down, not towards zero, keeps `part` between 0 and 1 for negative coordinates too.
    const Vec cell{ std::floor(p.x), std::floor(p.y), std::floor(p.z) };
    const Vec part = p - cell;
    // The slope of the weight is 0 at the sides of a cell, so no creases show where cells meet.
    const Vec weight = part * part * (Vec{ 3, 3, 3 } - part * 2);
    float sum = 0;
    // The bits of `corner` choose the side on each axis: 5 is 101 in binary, so x = 1, y = 0, z =
    // 1. The eight weights add up to 1, which keeps the sum in the range of Chance.
    for (int corner = 0; corner < 8; ++corner) {
        const int x = corner & 1, y = corner >> 1 & 1, z = corner >> 2;
        sum += Chance(int(cell.x) + x, int(cell.y) + y, int(cell.z) + z) * (x ? weight.x : 1 - weight.x)
            * (y ? weight.y : 1 - weight.y) * (z ? weight.z : 1 - weight.z);
    }
    return sum;
}

/// Layers of increasingly fine noise, from 0 to 1.
float Clouds(Vec p, int layers = 5)
{
    // Each layer has half the weight of the one before and is 2.03 times as fine. With a factor of
    // exactly 2, the cell borders of all layers would coincide.
    float sum = 0, share = 0.5f;
    for (int i = 0; i < layers; ++i, share /= 2, p = p * 2.03f)
        sum += Noise(p) * share;
    return sum / (1 - share * 2 + share);
}

constexpr Vec kWhitePaint{ 0.78f, 0.77f, 0.73f };
constexpr Vec kOak{ 0.42f, 0.27f, 0.15f };
constexpr Vec kWalnut{ 0.2f, 0.115f, 0.065f };

/// Adds the objects in the room.
class Furnisher {
public:
    // `half` holds half the size along each axis. The reference is for setting taper, frame or
    // open right away; the next Add may move the vector's elements and leave it dangling.
    Solid& Add(Shape shape, Material material, Vec color, Vec center, Vec half)
    {
        return fSolids.emplace_back(Solid{ shape, material, color, center, half });
    }
    /// A box between two corners.
    Solid& Box(Material material, Vec color, Vec low, Vec high)
    {
        // `low` must be the smaller corner on every axis, or half sizes become negative. Heights
        // 0.72 and 0.76 give a center of 0.74 and a half size of 0.02.
        return Add(Shape::Box, material, color, (low + high) * 0.5f, (high - low) * 0.5f);
    }

    void Walls();
    void WindowFrame();
    void Curtain(float left, float right);
    void Table();
    void Plant(Vec pot);
    void Chair(Vec place, float turn);
    void Bookshelf(float left, float right, float front, float back, float height);
    void LampAndTable();
    void Pictures();

    std::vector<Solid> fSolids;
};

// The inner faces are at x = -2.4 and 2.4, y = 0 and 2.7, z = -3.4 and 2.6. Other methods place
// furniture by these numbers.
void Furnisher::Walls()
{
    const Vec wall{ 0.62f, 0.63f, 0.56f };
    Box(Material::Planks, kOak, { -2.5f, -0.1f, -3.4f }, { 2.5f, 0, 2.7f });
    Box(Material::Plaster, { 0.8f, 0.8f, 0.78f }, { -2.5f, 2.7f, -3.4f }, { 2.5f, 2.8f, 2.7f });
    Box(Material::Plaster, wall, { -2.5f, 0, -3.4f }, { -2.4f, 2.7f, 2.7f });
    Box(Material::Plaster, wall, { 2.4f, 0, -3.4f }, { 2.5f, 2.7f, 2.7f });
    Box(Material::Plaster, wall, { -2.5f, 0, -3.5f }, { 2.5f, 2.7f, -3.4f });
    const Window& w = kWindow;
    // Four boxes, at the left, at the right, below and above, leave the window as a hole between
    // them.
    Box(Material::Plaster, wall, { -2.5f, 0, 2.6f }, { w.left, 2.8f, w.depth });
    Box(Material::Plaster, wall, { w.right, 0, 2.6f }, { 2.5f, 2.8f, w.depth });
    Box(Material::Plaster, wall, { w.left, 0, 2.6f }, { w.right, w.low, w.depth });
    Box(Material::Plaster, wall, { w.left, w.high, 2.6f }, { w.right, 2.8f, w.depth });
    Box(Material::Paint, kWhitePaint, { -2.4f, 0, 2.585f }, { 2.4f, 0.11f, 2.6f });
    Box(Material::Paint, kWhitePaint, { -2.4f, 0, -3.4f }, { -2.385f, 0.11f, 2.6f });
}

void Furnisher::WindowFrame()
{
    const Window& w = kWindow;
    const auto bar = [&](float left, float right, float low, float high, float front) {
        Box(Material::Paint, kWhitePaint, { left, low, front }, { right, high, front + 0.05f });
    };
    // The frame, the middle bar and the cross bar start at slightly different depths (2.72, 2.71,
    // 2.725). Their front faces thus never coincide where they cross, and the middle bar is in
    // front.
    const float middle = (w.left + w.right) / 2, cross = w.low + (w.high - w.low) * 0.68f;
    bar(w.left, w.left + 0.06f, w.low, w.high, 2.72f);
    bar(w.right - 0.06f, w.right, w.low, w.high, 2.72f);
    bar(w.left, w.right, w.low, w.low + 0.06f, 2.72f);
    bar(w.left, w.right, w.high - 0.06f, w.high, 2.72f);
    bar(middle - 0.04f, middle + 0.04f, w.low, w.high, 2.71f);
    bar(w.left, w.right, cross - 0.02f, cross + 0.02f, 2.725f);
    Box(Material::Paint, kWhitePaint, { w.left - 0.06f, w.low - 0.04f, 2.47f },
        { w.right + 0.06f, w.low, 2.72f });
}

void Furnisher::Curtain(float left, float right)
{
    // A width of 0.42 gives 8 folds, 0.0525 apart. Each is 0.068 wide at its middle, so neighbors
    // overlap and leave no gap. Odd folds stand 0.012 further back. A curtain narrower than 0.052
    // gets no folds at all.
    const int folds = int((right - left) / 0.052f);
    for (int i = 0; i < folds; ++i) {
        const float x = left + (right - left) * (i + 0.5f) / folds, depth = 0.03f + 0.02f * Chance(i, folds);
        Add(Shape::Cone, Material::Cloth, { 0.66f, 0.58f, 0.44f }, { x, 1.24f, 2.42f + 0.012f * (i & 1) },
            { 0.034f, 1.21f, depth })
            .taper
            = -0.06f;
    }
}

void Furnisher::Table()
{
    // The tabletop ends at y = 0.76. The bowl, the cup, the books and the plant in FurnishedRoom
    // have that height worked into their own numbers, so they must move along with the table.
    const Vec low{ -1.3f, 0.72f, 1.55f }, high{ 0.2f, 0.76f, 2.3f };
    Box(Material::Wood, kOak, low, high);
    Box(Material::Wood, kOak, { low.x + 0.06f, 0.64f, low.z + 0.06f },
        { high.x - 0.06f, 0.72f, high.z - 0.06f });
    for (const float x : { low.x + 0.08f, high.x - 0.08f }) {
        for (const float z : { low.z + 0.08f, high.z - 0.08f })
            Add(Shape::Cone, Material::Wood, kOak, { x, 0.36f, z }, { 0.03f, 0.36f, 0.03f }).taper = 0.25f;
    }
    // A bowl of oranges, a cup, and books that someone is reading.
    Add(Shape::Cone, Material::Glaze, { 0.13f, 0.27f, 0.4f }, { -0.48f, 0.8f, 1.92f },
        { 0.115f, 0.04f, 0.115f })
        .taper
        = 0.35f;
    const Vec oranges[] = { { -0.54f, 0.86f, 1.9f }, { -0.43f, 0.86f, 1.87f }, { -0.47f, 0.86f, 1.99f },
        { -0.48f, 0.93f, 1.92f } };
    for (const Vec& place : oranges)
        Add(Shape::Ball, Material::Glaze, { 0.8f, 0.3f, 0.035f }, place, { 0.046f, 0.044f, 0.046f });
    Add(Shape::Cone, Material::Glaze, { 0.75f, 0.72f, 0.66f }, { -0.08f, 0.805f, 1.78f },
        { 0.04f, 0.045f, 0.04f })
        .taper
        = 0.12f;
    const Vec covers[] = { { 0.36f, 0.06f, 0.05f }, { 0.07f, 0.17f, 0.2f }, { 0.6f, 0.48f, 0.25f } };
    // The books are 0.035 thick and 0.036 apart, so they don't cut into each other. Each is
    // smaller than the one below and turned by another angle. As they are flatter than wide,
    // BookColor treats them as lying down.
    for (int i = 0; i < 3; ++i) {
        Add(Shape::Box, Material::Book, covers[i], { -0.08f + 0.012f * i, 0.78f + 0.036f * i, 2.08f },
            { 0.13f - 0.012f * i, 0.0175f, 0.095f - 0.006f * i })
            .frame
            = Frame::TurnedBy(0.22f - 0.3f * i);
    }
}

void Furnisher::Plant(Vec pot)
{
    Add(Shape::Cone, Material::Plaster, { 0.5f, 0.2f, 0.1f }, pot + Vec{ 0, 0.085f, 0 },
        { 0.09f, 0.085f, 0.09f })
        .taper
        = 0.18f;
    // The stems start 0.01 below the rim of the pot, which is 0.17 high.
    const Vec root = pot + Vec{ 0, 0.16f, 0 };
    for (int i = 0; i < 90; ++i) {
        // Successive stems turn by the golden angle, about 137.5 degrees, which spreads them
        // evenly without rows. The lean grows from about 0.2 radians for the first to 1.27 for the
        // last, so the middle stands upright and the outside spreads wide.
        const float turn = i * 2.39996f, lean = 0.12f + 1.15f * std::sqrt((i + 0.5f) / 90);
        const float length = 0.2f + 0.3f * Chance(i, 1) * (1.3f - 0.5f * lean);
        const Vec out{ std::cos(turn), 0, std::sin(turn) };
        const Vec tip = root + (out * std::sin(lean) + Vec{ 0, std::cos(lean), 0 }) * length;
        // A leaf continues its stem, but bends outwards, and further down the more the stem leans.
        const Vec stem = Unit(tip - root), droop = Unit(stem + out * 0.7f - Vec{ 0, 0.55f * lean, 0 });
        const Vec green = Mix({ 0.05f, 0.13f, 0.03f }, { 0.16f, 0.28f, 0.05f }, Chance(i, 2));
        Add(Shape::Ball, Material::Leaf, green, (root + tip) * 0.5f, { 0.0028f, 0.0028f, length / 2 }).frame
            = Frame::Along(stem);
        const float size = 0.05f + 0.03f * Chance(i, 3);
        // The third half size runs along `droop`. Moving the center by 0.8 of it, not by all, lets
        // the leaf overlap the tip of its stem.
        Add(Shape::Ball, Material::Leaf, green, tip + droop * size * 0.8f, { size * 0.42f, 0.003f, size })
            .frame
            = Frame::Along(droop);
    }
}

void Furnisher::Chair(Vec place, float turn)
{
    const Frame frame = Frame::TurnedBy(turn);
    // Corners are in the chair's own coordinates, with the origin on the floor and the back
    // towards negative z. Turning needs both steps: the center moves around the chair's origin,
    // and the frame turns the part about its own center.
    const auto part = [&](Vec low, Vec high) {
        Solid& solid = Box(Material::Wood, kWalnut, low, high);
        solid.center = place + frame.Out(solid.center);
        solid.frame = frame;
    };
    part({ -0.21f, 0.43f, -0.2f }, { 0.21f, 0.46f, 0.22f });
    for (const float x : { -0.2f, 0.165f }) {
        part({ x, 0, 0.17f }, { x + 0.035f, 0.43f, 0.205f });
        // The rear legs go on up to 0.92 and carry the back.
        part({ x, 0, -0.2f }, { x + 0.035f, 0.92f, -0.165f });
    }
    part({ -0.2f, 0.84f, -0.195f }, { 0.2f, 0.92f, -0.17f });
    part({ -0.2f, 0.52f, -0.19f }, { 0.2f, 0.56f, -0.172f });
    for (int i = 0; i < 5; ++i)
        part({ -0.142f + 0.063f * i, 0.56f, -0.187f }, { -0.11f + 0.063f * i, 0.84f, -0.175f });
}

void Furnisher::Bookshelf(float left, float right, float front, float back, float height)
{
    const auto board = [&](Vec low, Vec high) { Box(Material::Wood, kWalnut, low, high); };
    board({ left, 0, front }, { left + 0.03f, height, back });
    board({ right - 0.03f, 0, front }, { right, height, back });
    board({ left, 0, back - 0.015f }, { right, height, back });
    // Six spaces need seven boards, so the loop runs once more for the top board and then stops
    // before adding books.
    const int shelves = 6;
    for (int shelf = 0; shelf <= shelves; ++shelf) {
        const float y = 0.06f + (height - 0.09f) * shelf / shelves;
        board({ left + 0.03f, y, front + 0.005f }, { right - 0.03f, y + 0.025f, back - 0.015f });
        if (shelf == shelves)
            break;
        const float space = (height - 0.09f) / shelves - 0.025f;
        float x = left + 0.035f;
        // A book is less than 0.048 wide, so the last one ends before right - 0.042, clear of the
        // side board.
        for (int book = 0; x < right - 0.09f; ++book) {
            const float width = 0.018f + 0.03f * Chance(book, shelf, 1);
            // The factors add up to less than 0.98, so every book fits under the next board.
            // Dividing by 4 gives runs of four books a similar height, as in a series.
            const float tall
                = space * (0.66f + 0.28f * Chance(book / 4, shelf, 2) + 0.04f * Chance(book, shelf, 3));
            const float deep = front + 0.03f + 0.03f * Chance(book, shelf, 4);
            static const Vec kCovers[] = { { 0.42f, 0.08f, 0.06f }, { 0.08f, 0.16f, 0.3f },
                { 0.1f, 0.24f, 0.14f }, { 0.62f, 0.54f, 0.38f }, { 0.55f, 0.36f, 0.08f },
                { 0.05f, 0.05f, 0.06f }, { 0.3f, 0.12f, 0.2f }, { 0.16f, 0.33f, 0.36f } };
            // About 6 in 100 places stay empty, but x still advances, which leaves a gap. Pairs of
            // neighbors share a cover color.
            if (Chance(book, shelf, 5) > 0.06f)
                Box(Material::Book, kCovers[int(Chance(book / 2, shelf, 6) * 8)], { x, y + 0.025f, deep },
                    { x + width, y + 0.025f + tall, back - 0.02f });
            x += width + 0.0015f;
        }
    }
    Add(Shape::Ball, Material::Glaze, { 0.2f, 0.32f, 0.3f }, { left + 0.3f, height + 0.12f, back - 0.16f },
        { 0.1f, 0.12f, 0.1f });
    Add(Shape::Cone, Material::Glaze, { 0.2f, 0.32f, 0.3f }, { left + 0.3f, height + 0.25f, back - 0.16f },
        { 0.035f, 0.05f, 0.035f })
        .taper
        = 0.3f;
}

void Furnisher::LampAndTable()
{
    // The foot of the lamp stands on a round table 0.56 high. Only x and z follow the bulb; the
    // table keeps its height if the bulb is raised.
    const Vec foot{ kBulb.x, 0.56f, kBulb.z };
    Add(Shape::Cone, Material::Wood, kWalnut, foot - Vec{ 0, 0.015f, 0 }, { 0.24f, 0.015f, 0.24f });
    Add(Shape::Cone, Material::Wood, kWalnut, { foot.x, 0.27f, foot.z }, { 0.028f, 0.27f, 0.028f });
    Add(Shape::Cone, Material::Wood, kWalnut, { foot.x, 0.012f, foot.z }, { 0.16f, 0.012f, 0.16f });
    const Vec glaze{ 0.1f, 0.3f, 0.28f };
    Add(Shape::Ball, Material::Glaze, glaze, foot + Vec{ 0, 0.15f, 0 }, { 0.1f, 0.15f, 0.1f });
    Add(Shape::Cone, Material::Glaze, glaze, foot + Vec{ 0, 0.012f, 0 }, { 0.07f, 0.012f, 0.07f });
    Add(Shape::Cone, Material::Wood, { 0.5f, 0.36f, 0.12f }, foot + Vec{ 0, 0.42f, 0 },
        { 0.01f, 0.14f, 0.01f });
    Add(Shape::Ball, Material::Bulb, {}, kBulb, { kBulbRadius, kBulbRadius, kBulbRadius });
    // Light::Direct in MakeSamples.cpp samples points on this shade with its own copies of 0.17,
    // 0.14 and 0.3. Change them together, or the light will come from beside the visible shade.
    Solid& shade = Add(Shape::Cone, Material::Shade, { 0.75f, 0.62f, 0.42f }, kBulb, { 0.17f, 0.14f, 0.17f });
    shade.taper = -0.3f;
    shade.open = true;
}

void Furnisher::Pictures()
{
    Box(Material::Wood, kWalnut, { -2.4f, 1.42f, 0.3f }, { -2.375f, 2.02f, 1.15f });
    // The print stands out 0.003 from its frame, or the wood would hide it.
    Box(Material::Print, { 0.8f, 0.78f, 0.7f }, { -2.376f, 1.45f, 0.33f }, { -2.372f, 1.99f, 1.12f });
    Box(Material::Rug, { 0.5f, 0.12f, 0.08f }, { -1.25f, 0, -1.15f }, { 1.15f, 0.012f, 1.05f });
}

Vec PlanksColor(Vec oak, Vec place)
{
    // Planks are 0.15 wide and 1.5 long. Each row is shifted by its own random length, so that the
    // ends of neighboring planks don't line up.
    const float row = std::floor(place.x / 0.15f);
    const float z = place.z + Chance(int(row), 7) * 2;
    const float plank = std::floor(z / 1.5f);
    const float across = place.x / 0.15f - row, along = z / 1.5f - plank;
    const float seam
        = Smooth(0, 0.012f, std::min(across, 1 - across)) * Smooth(0, 0.0015f, std::min(along, 1 - along));
    // The grain is much finer across a plank than along it. Adding row and plank to the
    // coordinates makes it break off at the seams.
    const float grain = Clouds({ place.x * 42 + row * 9, plank * 5, place.z * 2.4f });
    const float tone = 0.62f + 0.45f * Chance(int(row), int(plank)) + 0.75f * (grain - 0.5f);
    return oak * (tone * (0.25f + 0.75f * seam));
}

Vec RugColor(Vec red, Vec local)
{
    const Vec cream{ 0.62f, 0.54f, 0.4f }, navy{ 0.05f, 0.07f, 0.15f };
    // Absolute values mirror one quarter of the pattern into all four, and also keep fmod below
    // from seeing negative numbers. The larger of the two gives nested borders.
    const float x = std::abs(local.x), z = std::abs(local.z), edge = std::max(x, z);
    Vec color = red;
    // The outermost border must be tested first, since the next test would also accept it.
    if (edge > 0.96f || (edge > 0.76f && edge < 0.785f))
        color = cream;
    else if (edge > 0.785f)
        color = std::sin(x * 46) * std::sin(z * 46) > 0.25f ? cream : navy;
    else if (const float star
             = std::abs(std::fmod(x * 4 + 0.5f, 1.f) - 0.5f) + std::abs(std::fmod(z * 4 + 0.5f, 1.f) - 0.5f);
             star < 0.3f)
        color = star < 0.14f ? cream : navy;
    return color * (0.7f + 0.6f * Noise({ local.x * 260, 0, local.z * 260 }));
}

/// Bands and a line of text on the spine of a book, or on the cover of one that is lying down.
Vec BookColor(const Solid& book, Vec local, Vec place)
{
    const Vec gold{ 0.62f, 0.47f, 0.2f }, paper{ 0.72f, 0.66f, 0.52f };
    // Standing books show paper at the top only. Lying ones show it on all sides but the spine,
    // which is at negative x.
    const bool lies = book.half.y < book.half.x;
    if (lies ? std::abs(local.y) < 0.8f && local.x > -0.97f : local.y > 0.999f)
        return paper * (0.8f + 0.3f * Noise(place * 900));
    // The position of the book seeds its title, so all points on one spine agree about the text.
    const int title = int(book.center.x * 977) + int(book.center.y * 31) * 1000;
    const float y = lies ? local.x : local.y, x = lies ? local.z : local.x;
    const bool band = std::abs(std::abs(y) - 0.82f) < 0.015f;
    // Each cell of a grid is inked or not by chance, and the lowest 0.3 of every row stays blank
    // to separate the letters.
    const bool letter = std::abs(x) < 0.42f && y > -0.1f && y < 0.62f
        && Chance(int((y + 1) * 34), int((x + 1) * 6), title) > 0.42f && std::fmod((y + 1) * 34, 1.f) > 0.3f;
    const Vec ink = Chance(title) > 0.3f ? gold : Vec{ 0.05f, 0.05f, 0.05f };
    return band || letter ? ink : book.color * (0.85f + 0.3f * Noise(place * 300));
}

/// A print of the moon over the water.
Vec PrintColor(Vec paper, Vec local)
{
    // The print is about 1.46 times as wide as high; the factor keeps the moon nearly round.
    const float x = local.z * 1.4f, y = local.y;
    if (std::abs(local.z) > 0.78f || std::abs(y) > 0.72f)
        return paper;
    // The glitter path is 0.1 wide to each side at the horizon, y = -0.15, and about 0.27 at the
    // lower edge. `path` has a meaning below the horizon only, where it is used.
    const float moon = std::hypot(x - 0.3f, y - 0.3f),
                path = std::abs(x - 0.3f) / (0.1f - 0.3f * (y + 0.15f));
    if (moon < 0.2f)
        return { 0.85f, 0.6f, 0.25f };
    if (y < -0.15f)
        return path < 1 && std::sin(y * 70) > -0.2f
            ? Vec{ 0.8f, 0.55f, 0.25f }
            : Vec{ 0.04f, 0.12f, 0.18f } * (1 + 0.5f * std::sin(y * 90));
    return Mix({ 0.5f, 0.3f, 0.22f }, { 0.08f, 0.2f, 0.3f }, Smooth(-0.15f, 0.7f, y));
}

} // namespace

std::vector<Solid> FurnishedRoom()
{
    Furnisher room;
    room.Walls();
    room.WindowFrame();
    room.Curtain(-1.98f, -1.56f);
    room.Curtain(0.3f, 0.66f);
    room.Table();
    room.Plant({ -1.02f, 0.76f, 1.98f });
    room.Chair({ -0.1f, 0, 1.02f }, -0.5f);
    room.Bookshelf(0.92f, 2.2f, 2.28f, 2.59f, 2.02f);
    room.LampAndTable();
    room.Pictures();
    // A member isn't moved implicitly on return, so without std::move the whole list would be
    // copied.
    return std::move(room.fSolids);
}

Surface SurfaceOf(const Solid& solid, Vec place)
{
    // Patterns based on `place` run on across adjoining solids, such as the boxes of a wall; those
    // based on `local` stay with their solid. Light::Spill takes the largest channel of the color
    // as the chance that light bounces on, so colors should stay below 1.
    const Vec local = solid.Local(place);
    switch (solid.material) {
    case Material::Paint:
        return { solid.color, {}, 0.03f, 0.25f };
    case Material::Plaster:
        return { solid.color * (0.93f + 0.14f * Clouds(place * 22)) };
    case Material::Planks:
        return { PlanksColor(solid.color, place), {}, 0.045f, 0.05f };
    case Material::Wood: {
        // The grain is stretched along x for solids that are wider than high, and along y for the
        // others, such as legs.
        const Vec grain = solid.half.x > solid.half.y ? Vec{ 3, 45, 45 } : Vec{ 45, 3, 45 };
        return { solid.color * (0.55f + 0.9f * Clouds(place * grain)), {}, 0.04f, 0.1f };
    }
    case Material::Rug:
        return { RugColor(solid.color, local) };
    case Material::Cloth:
        return { solid.color * (0.85f + 0.3f * Noise(place * Vec{ 500, 500, 500 })) };
    case Material::Book:
        return { BookColor(solid, local, place), {}, 0.02f, 0.3f };
    case Material::Leaf:
        // The limits are reversed: the leaf is darkest, at 0.65, along its middle and has its full
        // color from 0.1 outwards.
        return { solid.color * (1 - 0.35f * Smooth(0.1f, 0, std::abs(local.x))), {}, 0.04f, 0.3f };
    case Material::Glaze:
        return { solid.color, {}, 0.05f, 0.02f };
    case Material::Print:
        return { PrintColor(solid.color, local) };
    case Material::Shade: {
        // The glow is strongest at the height of the bulb and falls to 1 / 2.6, about 0.38, at
        // both rims.
        const float near = 1 / (1 + 1.6f * local.y * local.y), weave = 0.94f + 0.12f * Noise(place * 420);
        return { solid.color, kShadeGlow * (near * weave) };
    }
    case Material::Bulb:
        // The black color ends the path of any light in Light::Spill that hits the bulb.
        return { {}, kBulbGlow };
    }
    return {};
}

Vec Daylight(Vec along)
{
    // A plain sky without clouds or hills, for lighting the room; Outside draws the visible one.
    // The upper color is reached at y = 0.5, 30 degrees above the horizon.
    return along.y > 0 ? Mix({ 2.5f, 2.7f, 2.9f }, { 1, 1.6f, 2.8f }, std::min(1.f, along.y * 2))
                       : Vec{ 0.7f, 0.8f, 0.6f };
}

Vec Outside(Vec along)
{
    const float flat = std::hypot(along.x, along.z);
    // `rise` is the tangent of the angle above the horizon. As only the direction counts, the view
    // doesn't shift with the place of the viewer.
    const float turn = std::atan2(along.x, along.z), rise = along.y / flat;
    const Vec haze{ 2.5f, 2.7f, 2.9f };

    if (rise > 0) {
        const Vec sky = Mix(haze, { 0.75f, 1.35f, 2.7f }, Smooth(0, 0.55f, rise));
        const float cloud = Smooth(0.4f, 0.66f, Clouds({ turn * 4.5f, rise * 16, 4.3f }, 6));
        const Vec lit
            = Mix({ 2.6f, 2.7f, 2.9f }, { 5.2f, 5, 4.7f }, Clouds({ turn * 6, rise * 18 + 0.8f, 9 }));
        // Clouds fade out towards the horizon, where the haze takes over.
        Vec seen = Mix(sky, lit, cloud * Smooth(0, 0.06f, rise));
        // Ranges of hills, paler with increasing distance.
        for (int range = 0; range < 3; ++range) {
            // Ranges go from far to near, so each covers those behind it. The nearer ones are
            // mostly lower, and the share of haze drops from 0.72 to 0.45 to 0.18.
            const float ridge
                = (0.115f - 0.035f * range) * Clouds({ turn * (5 + 3 * range) + 3, range * 7.f, 0 }, 6)
                + 0.03f * std::sin(turn * 5 + 2.1f * range) * (1 - 0.25f * range);
            if (rise < ridge)
                seen = Mix({ 0.25f, 0.42f, 0.22f }, haze * 0.8f, 0.72f - 0.27f * range)
                    * (0.75f + 0.5f * Clouds({ turn * 60, rise * 90, float(range) }));
        }
        return seen;
    }
    // The sea, with waves that grow towards the shore, and the meadow in front of it.
    const float shore = -0.075f - 0.03f * Clouds({ turn * 9, 1, 2 });
    // Distance on level ground grows as the line of sight nears the horizon: `far` is 1 at rise =
    // -0.088 and 2 at -0.043. The 0.002 keeps it finite at the horizon. Scaling the noise by it
    // makes waves and grass look finer further away.
    const float far = 0.09f / (0.002f - rise);
    if (rise > shore) {
        const float wave = Clouds({ turn * far * 22, far * 16, 5 }, 4);
        // Wave crests add up to 0.5 of haze and the horizon up to 0.4, so some water color always
        // remains.
        return Mix(
            { 0.35f, 0.85f, 1.25f }, haze, Smooth(0.5f, 0.8f, wave) * 0.5f + 0.4f * Smooth(-0.03f, 0, rise));
    }
    const float grass = Clouds({ turn * far * 40, far * 30, 1 });
    return Mix({ 0.25f, 0.42f, 0.1f }, { 1.1f, 1.15f, 0.35f }, grass);
}
