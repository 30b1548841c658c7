using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Game.Livery.Layers;
using SkiaSharp;

namespace Movaria.Plays.Livery;

/// <summary>Names every side of a car on that side, with stripes between them, so that a picture shows whatever is mirrored or spilt.</summary>
internal static class TestLivery
{
    private static readonly SKColorF White = new(1, 1, 1),
        Orange = new(1, 0.45f, 0.05f),
        Blue = new(0.05f, 0.3f, 0.85f),
        Dark = new(0.03f, 0.05f, 0.15f);

    public static string For(GameHost game, CarDesign car, LiveryMap map)
    {
        var layers = game.Get<LayerManager>();
        var square = game.Get<DecalCatalogue>().Find("Square");
        var size = car.Size;
        float middle = (size.FrontAxle + size.RearAxle) / 2,
            belt = size.Height * 0.42f,
            large = size.Height * 0.22f;
        // On the door of a lorry or bus; there may be nothing behind it.
        var door = size.Height > 2.6f ? new Vector3(0, size.Height * 0.5f, size.FrontAxle) : new Vector3(0, belt, middle);

        foreach (float x in (float[])[-0.22f, 0.22f])
            Stripe(LiveryView.Top, new(x, 0, middle), new(20, 0.2f), Orange);
        foreach (var side in (LiveryView[])[LiveryView.Left, LiveryView.Right])
            Stripe(side, new(0, belt - 0.2f, middle), new(20, 0.12f), Orange);
        foreach (var end in (LiveryView[])[LiveryView.Front, LiveryView.Back])
            Stripe(end, new(0, belt - 0.2f, 0), new(20, 0.16f), Blue);
        Write("LEFT 7", LiveryView.Left, door, large);
        Write("RIGHT 7", LiveryView.Right, door, large);
        Write("ROOF", LiveryView.Top, new(0, 0, middle - 0.25f), large);
        Write("BONNET", LiveryView.Top, new(0, 0, size.FrontAxle + 0.2f), 0.22f, rotation: -90);
        // Beside the number plates.
        Write("FRONT", LiveryView.Front, new(0.5f, belt - 0.2f, 0), 0.11f);
        Write("BACK", LiveryView.Back, new(-0.5f, belt - 0.2f, 0), 0.11f);
        return layers.SaveToJson(SKColors.White, 0, 1);

        void Stripe(LiveryView view, Vector3 at, Vector2 metres, SKColorF color) => layers.AddLayer(square, color, Uv(view, at), Scale(metres), 0);

        void Write(string text, LiveryView view, Vector3 at, float height, float rotation = 0)
        {
            // On a plate, as cars have all colours.
            var plate = layers.AddLayer(square, Dark, Uv(view, at), Scale(new(height)), rotation)!;
            if (layers.AddTextLayer(text, null, false, false, false, White, plate.UvPosition, plate.Scale, rotation) is { } letters)
                plate.Scale *= letters.Outline.TightBounds.Size is var size ? new Vector2(size.Width, size.Height) * 1.15f / Decal.Size : default;
        }

        Vector2 Uv(LiveryView view, Vector3 at) => map.At(view, at) is var uv ? uv with { Y = 1 - uv.Y } : default;

        Vector2 Scale(Vector2 metres) => metres * map.Scale / Decal.Size;
    }
}
