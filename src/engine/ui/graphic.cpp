/*
 * Graphics enlist with the rectangle of their object while they are enabled, and turn their fields
 * into calls on the Painter that Draw() is given. Each takes its place from the rectangle's area
 * at that moment, so layout has to be done before. A box goes out as one quad, and an image as a
 * plain box, one quad or up to nine pieces. A camera's image is first rendered into a target of
 * its own and then drawn like any other picture.
 */
#include "engine/ui/graphic.h"

#include "engine/picture/gpu.h"
#include "engine/ui/canvas.h"
#include "engine/ui/painter.h"
#include "engine/ui/style.h"

namespace talmo {

DESCRIBE(Graphic)
DESCRIBE(Box)
DESCRIBE(Image)
DESCRIBE(CameraImage)

void Graphic::OnEnable() {
    rect_ = Owner().GetOrAddComponent<Rect>();
    // In the order in which they stand on the object, whatever the order of switching on.
    std::vector<Graphic*>& graphics = rect_->graphics_;
    // Added at the end and then sorted by place among the object's components: with Box before
    // Image on the object, switching on Image first and Box second still gives Box, Image.
    graphics.push_back(this);
    const auto& all = Owner().Components();
    std::sort(graphics.begin(), graphics.end(), [&](Graphic* a, Graphic* b) {
        return std::find(all.begin(), all.end(), a) < std::find(all.begin(), all.end(), b);
    });
}

void Graphic::OnDisable() {
    // The rectangle is looked up anew and may be null here, in which case there is no list to
    // leave.
    if (Rect* rect = Rect::Of(Owner())) std::erase(rect->graphics_, this);
}

float Box::Lip() const { return lip.value_or(Styles::Box(style).lipHeight); }

void Box::Draw(Painter& painter) {
    const BoxStyle& named = Styles::Box(style);
    const RectArea area = GetRect().Area();
    // Without overrides the shared style is passed on as it is; otherwise a copy takes them, so
    // that other boxes of that style keep their look.
    if (!radius && !lip) return painter.Box(area, named, color, grey, sunk);
    BoxStyle own = named;
    if (radius) own.radius = *radius;
    if (lip) own.lipHeight = *lip;
    painter.Box(area, own, color, grey, sunk);
}

// The -1 loses against any real size when LayoutPart::ContentOf takes the greatest.
Vec2 Image::PreferredSize(float) { return sprite ? sprite.Size() : Vec2(-1); }

void Image::Draw(Painter& painter) {
    const RectArea area = GetRect().Area();
    if (!sprite) {
        BoxStyle plain;
        plain.radius = radius;
        return painter.Box(area, plain, color);
    }
    // Slices go before `stretch`: the pieces fill the whole area, and radius, fill and shine play
    // no part in them.
    if (slices != Margins{}) return DrawSliced(painter, area);
    RectArea place = area;
    if (const Vec2 own = sprite.Size(); !stretch && own.x > 0 && own.y > 0) {
        // The smaller scale keeps all of the picture inside: 200 x 100 in an area of 100 x 100
        // gets 0.5, so it becomes 100 x 50 and is centred with 25 free above and below.
        const float scale = std::min(area.width / own.x, area.height / own.y);
        const Vec2 size = own * scale, corner = area.Center() - size / 2.0f;
        place = {corner.x, corner.y, size.x, size.y};
    }
    const Sprite::Place picture = sprite.Locate();
    painter.Picture(*picture.texture, picture.part, place,
                    {.color = color, .radius = radius, .grey = grey, .shine = shine, .glowing = glowing,
                     .fill = int(fill), .amount = amount});
}

void Image::DrawSliced(Painter& painter, const RectArea& area) {
    const Sprite::Place picture = sprite.Locate();
    const Vec2 own = sprite.Size();
    // The sides give way where the rectangle is too small for both.
    const Vec2 sides = slices.Sum(), fits(sides.x > area.width ? area.width / sides.x : 1,
                                          sides.y > area.height ? area.height / sides.y : 1);
    // Where the cuts are, in the rectangle from the bottom left and in the picture from the top left.
    const float x[] = {area.x, area.x + slices.left * fits.x, area.Right() - slices.right * fits.x, area.Right()};
    const float y[] = {area.Top(), area.Top() - slices.top * fits.y, area.y + slices.bottom * fits.y, area.y};
    // The picture is cut at the full margins even where the places shrink, so sides are squeezed
    // and not cropped: 30 left and 30 right in a width of 30 both become 15 wide, and the middle
    // column gets no width.
    const float u[] = {0, slices.left / own.x, 1 - slices.right / own.x, 1};
    const float v[] = {0, slices.top / own.y, 1 - slices.bottom / own.y, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            // y runs down from the top, so the lower edge of a row is the next entry.
            const RectArea place{x[column], y[row + 1], x[column + 1] - x[column], y[row] - y[row + 1]};
            if (place.width <= 0 || place.height <= 0) continue;
            const RectArea& whole = picture.part;
            const RectArea part{whole.x + u[column] * whole.width, whole.y + v[row] * whole.height,
                                (u[column + 1] - u[column]) * whole.width, (v[row + 1] - v[row]) * whole.height};
            painter.Picture(*picture.texture, part, place, {.color = color, .grey = grey, .glowing = glowing});
        }
}

CameraImage::~CameraImage() = default;

void CameraImage::Draw(Painter& painter) {
    if (!camera || !camera->IsActiveAndEnabled()) return;
    const RectArea area = GetRect().Area();
    Canvas* canvas = GetRect().GetRootCanvas();
    // From canvas units to whole pixels, rounded up: 50.2 units at scale 2 make 101 pixels.
    const Vec2 pixels = glm::ceil(Vec2(area.width, area.height) * (canvas ? canvas->Scale() : 1));
    if (pixels.x < 1 || pixels.y < 1) return;
    // The target is kept from frame to frame and made anew only when the size in pixels changes.
    if (!picture_ || Vec2(picture_->Width(), picture_->Height()) != pixels)
        picture_ = std::make_unique<RenderTarget>(int(pixels.x), int(pixels.y));
    camera->DrawInto(*picture_, {0, 0, 0, 0});
    // The negative height turns the picture over: its top edge is read at 1 and its bottom edge at
    // 0.
    painter.Picture(picture_->GetTexture(), {0, 1, 1, -1}, area, {.color = color, .radius = radius});
}

}  // namespace talmo
