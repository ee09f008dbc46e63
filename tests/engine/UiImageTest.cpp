// What images look like, pixel by pixel, on a picture in memory.

#include "engine/UiTest.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"

#include <SDL.h>
#include <map>

namespace engine
{
namespace
{

// A picture of 5 × 5 pixels: corners red, edges green, middle blue. Its outermost ring is transparent and was cut off
// when it was packed, so that the texture holds 3 × 3, each 20 texels wide.
class ImageTest : public UiTest
{
protected:
    void SetUp() override
    {
        UiTest::SetUp();
        Window::Resize(50, 50);
        canvas.Get<Canvas>()->SetMatch(0);

        SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormat(0, 60, 60, 32, SDL_PIXELFORMAT_RGBA32);
        for (int i = 0; i < 9; ++i) {
            const SDL_Rect cell{i % 3 * 20, i / 3 * 20, 20, 20};
            SDL_FillRect(pixels, &cell, i == 4 ? 0xffff0000 : i % 2 ? 0xff00ff00 : 0xff0000ff);
        }
        texture.handle = SDL_CreateTextureFromSurface(renderer, pixels);
        SDL_FreeSurface(pixels);
        sprite.size = {5, 5};
        sprite.crop = {{1, 1}, {4, 4}};
        sprite.uv = {{0, 0}, {1, 1}};

        image.AddRect();
        image.Add<Image>().SetSprite(&sprite);
        image.SetLocalScale(Vec3(1080 / 50.0f, 1080 / 50.0f, 1)); // so that it counts in pixels of the window
    }
    void TearDown() override
    {
        UiTest::TearDown();
        SDL_DestroyRenderer(renderer);
        SDL_FreeSurface(screen);
    }

    // One letter for the colour of every fifth pixel along a row counted from the top, a point for black.
    std::string Row(int y)
    {
        SDL_RenderClear(renderer);
        DrawList list;
        list.Begin(50, 50);
        Canvas::UpdateAll();
        for (Canvas* each : Canvas::Sorted())
            each->Draw(list);
        list.Submit(renderer);
        SDL_RenderFlush(renderer);
        static const std::map<Uint32, char> letters = {{0xff0000, 'r'}, {0x00ff00, 'g'}, {0x0000ff, 'b'}, {0, '.'}};
        std::string row;
        for (int x = 2; x < 50; x += 5) {
            const auto* line = static_cast<const Uint8*>(screen->pixels) + y * screen->pitch;
            const auto letter = letters.find(reinterpret_cast<const Uint32*>(line)[x] & 0xffffff);
            row += letter == letters.end() ? '?' : letter->second;
        }
        return row;
    }

    SDL_Surface* screen = SDL_CreateRGBSurfaceWithFormat(0, 50, 50, 32, SDL_PIXELFORMAT_XRGB8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(screen);
    Texture texture{.requested = true};
    Sprite sprite{.texture = &texture};
    SceneObject& image = SceneObject::Create("image", &canvas);
};

TEST_F(ImageTest, StretchesPlainPicturesAndTheMiddleOfBorderedOnes)
{
    image.Rect()->SetSize({50, 25}); // ten pixels across and five down for each of the picture's
    EXPECT_EQ(Row(25 - 5), "..rrggrr..");
    EXPECT_EQ(Row(25), "..ggbbgg..");
    EXPECT_EQ(Row(25 + 8), "..........");

    sprite.border = {2, 2, 2, 2};
    EXPECT_EQ(Row(25), "bbbbbbbbbb");
    EXPECT_EQ(Row(14), "gggggggggg");
}

TEST_F(ImageTest, KeepsItsProportionsWhenItFits)
{
    SceneObject& fitting = Make(R"~({"name": "fitting", "rect": {"size": [50, 25], "pivot": [1, 0.5]},
                                     "components": [["Image", {"fit": true}]]})~");
    fitting.SetLocalScale(image.LocalScale());
    fitting.Get<Image>()->SetSprite(&sprite);
    image.SetActive(false);
    // A square of 25 pixels, at the right end of the rectangle.
    EXPECT_EQ(Row(25), ".gbg......");
}

// A place on the texture that lies outside by a rounding would keep the whole picture from being drawn.
TEST_F(ImageTest, DrawsAtEverySize)
{
    sprite.size = {640, 800};
    sprite.crop = {{5, 8}, {540, 692}};
    for (float width = 300; width < 800; width += 7.3f) {
        image.Rect()->SetSize({width, width * 1.25f});
        EXPECT_NE(Row(25), "..........") << width;
    }
}

TEST_F(ImageTest, ShowsAPart)
{
    image.Rect()->SetSize({50, 50});
    Image& shown = *image.Get<Image>();
    const struct
    {
        Image::Fill fill;
        float amount;
        int row;
        std::string looks;
    } cases[] = {
        {Image::Fill::Horizontal, 0.5f, 25, "..ggb....."}, {Image::Fill::Horizontal, 0, 25, ".........."},
        {Image::Fill::Vertical, 0.5f, 24, ".........."},   {Image::Fill::Vertical, 0.5f, 26, "..ggbbgg.."},
        {Image::Fill::Radial, 0.25f, 15, ".....grr.."},    {Image::Fill::Radial, 0.25f, 35, ".........."},
        {Image::Fill::Radial, 0.5f, 35, ".....grr.."},     {Image::Fill::Radial, 0.75f, 35, "..rrggrr.."},
        {Image::Fill::Radial, 1, 15, "..rrggrr.."},
    };
    for (const auto& [fill, amount, row, looks] : cases) {
        shown.SetFill(fill);
        shown.SetFillAmount(amount);
        EXPECT_EQ(Row(row), looks) << static_cast<int>(fill) << " " << amount;
    }
}

TEST_F(ImageTest, EndsAtTheEdgeOfAScrollView)
{
    SceneObject& view = SceneObject::Create("view", &canvas);
    view.Add<ScrollView>();
    view.Rect()->SetSize({20 * 1080 / 50.0f, 1080});
    image.SetParent(&view);
    image.Rect()->SetSize({50, 50});
    EXPECT_EQ(Row(25), "...gbbg...");

    // A canvas that is sorted on its own reaches beyond it.
    image.Add<Canvas>().SetOverridesSorting(true);
    EXPECT_EQ(Row(25), "..ggbbgg..");
}

} // namespace
} // namespace engine
