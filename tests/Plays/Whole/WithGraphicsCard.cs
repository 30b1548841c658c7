/*
 * Renders one small scene three times and compares the pictures byte by byte: without a card, with
 * one, and with one at two samples. Each call of Draw builds its own renderer, view and texture
 * and disposes of them, so the pictures share nothing but the display and the cache. Run then
 * checks that the picture isn't blank, that a later change of the board's texture shows, and that
 * the looks differ no more than they may.
 */
using System.Runtime.InteropServices;
using Movaria.Engine.Window;
using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Plays.Whole;

/// <summary>
/// Draws a few surfaces as only a graphics card does: with several samples a pixel and with patterns that stay sharp at a
/// slant. In software that takes far too long for a street.
/// </summary>
internal sealed class WithGraphicsCard : Play
{
    private const int Width = 480,
        Height = 270,
        BoardSize = 64;

    /// <summary>Of 255: only edges and slanted patterns may differ.</summary>
    private const double MostDifference = 6;

    public override bool IsSilent => true;

    public override async Task Run(Player player)
    {
        byte[] without = await Draw(player, hasCard: false, "without-card"),
            with = await Draw(player, hasCard: true, "with-card"),
            fewer = await Draw(player, hasCard: true, "with-two-samples", samples: 2);
        // Mean distance per channel, over all four channels of a pixel. Bytes become int before
        // the subtraction, so 10 - 200 gives -190 and doesn't wrap.
        double difference = without.Zip(with, (a, b) => Math.Abs(a - b)).Average(),
            brightness = with.Average(channel => channel);
        player.Check($"there is a picture (brightness {brightness:0})", brightness is > 40 and < 240);
        var (red, blue) = (CountOf(0, with), CountOf(2, with));
        // With 400 red pixels, red / 4 is 100, so blue may be off by up to 99. Without the update
        // in Draw there would be no red at all.
        player.Check($"half of the board is painted over ({red} red, {blue} blue)", red > 300 && Math.Abs(red - blue) < red / 4);
        // Exactly 0 fails too: then the card would have changed nothing.
        player.Check($"it is the same but for its edges ({difference:0.0} off)", difference is > 0 and < MostDifference);
        difference = fewer.Zip(with, (a, b) => Math.Abs(a - b)).Average();
        player.Check($"two samples a pixel leave nothing out, even if the driver makes four of them ({difference:0.0} off)", difference < .5);
    }

    private static async Task<byte[]> Draw(Player player, bool hasCard, string name, int samples = 4)
    {
        var display = player.Game.Get<Display>();
        using var renderer = new Renderer(display.Gl, player.Game.Get<Cache>().Open, hasCard) { Options = new() { Samples = samples } };
        using var view = renderer.CreateView(Width, Height);
        // The request for several samples must have no effect without a card. With one, any number
        // above 1 will do, since the driver has the last word.
        player.Check($"{view.Samples} samples a pixel", hasCard ? view.Samples > 1 : view.Samples == 1);
        renderer.Define(new Material("Board") { Emission = new(.5f), Kind = MaterialKind.Screen });
        // On a little-endian machine 0xFFFF0000 lies in memory as 00 00 FF FF, which is blue in
        // the order red, green, blue, alpha. The 0xFF0000FF below is red.
        using var picture = renderer.CreateTexture(BoardSize, BoardSize, Filled(0xFFFF0000));
        renderer.Add(renderer.AddModel(Street()), Matrix4x4.Identity).SetTexture("Board", picture);
        // Comes after the texture is set on the model, so the red half shows only if a change
        // reaches a texture already in use.
        picture.Update(Filled(0xFF0000FF), BoardSize / 2, 0, BoardSize / 2, BoardSize);
        var camera = new Camera(new(0, 1.6f, -9), Vector3.Normalize(new(0, -.05f, 1)));

        // Both wait for the end of the frame, and this one came first.
        var drawn = DrawOver();
        await player.Picture(name);
        await drawn;
        // Only once DrawOver has finished is there something in the view, and it must be read
        // before the view is disposed of on return.
        return renderer.ReadPicture(view);

        async Task DrawOver()
        {
            await Wait.NextFrame();
            await Wait.EndOfFrame();
            renderer.Render(camera, view);
            renderer.Show(view, display.Size.Width, display.Size.Height);
        }
    }

    private static ReadOnlySpan<byte> Filled(uint colour) => MemoryMarshal.AsBytes<uint>(Enumerable.Repeat(colour, BoardSize * BoardSize).ToArray());

    /// <summary>How many pixels have twice as much of one channel as of any other.</summary>
    private static int CountOf(int channel, byte[] picture) =>
        picture.Chunk(4).Count(pixel => Enumerable.Range(0, 3).All(other => other == channel || pixel[channel] > 2 * pixel[other]));

    /// <summary>A road between a hedge and a wooden wall, leaves, and a board with a picture.</summary>
    private static MeshData Street()
    {
        var mesh = new MeshData();
        Square(mesh, "Asphalt", new(-30, 0, -10), new(60, 0, 0), new(0, 0, 120), metres: 60);
        Square(mesh, "Hedge", new(-6, 0, -5), new(0, 0, 45), new(0, 3, 0), metres: 20);
        Square(mesh, "Bark", new(6, 0, 40), new(0, 0, -45), new(0, 3, 0), metres: 20);
        // Twelve tilted squares, each a metre further away, in three heights: number 4 starts at x
        // -1.6, height 1 and z 5. They give many slanted edges at different distances.
        for (int i = 0; i < 12; i++)
            Square(mesh, "Leaves", new(-4 + i * .6f, .3f + i % 3 * .7f, 1 + i), new(1.6f, .2f, 0), new(-.2f, 1.6f, 0), metres: 1);
        Square(mesh, "Board", new(-2.5f, 1.2f, 0), new(1.6f, 0, 0), new(0, 1, 0), metres: 1);
        return mesh;
    }

    /// <summary>
    /// The square's texture coordinates run from 0 to metres in both directions, whatever its real
    /// size.
    /// </summary>
    private static void Square(MeshData mesh, string material, Vector3 corner, Vector3 right, Vector3 up, float metres)
    {
        // The order of right and up decides which side is the front. The hedge runs forwards and
        // the wall backwards so that both face the road, and the board faces the camera.
        var normal = Vector3.Normalize(Vector3.Cross(up, right));
        int first = mesh.AddVertex(corner, normal);
        mesh.AddVertex(corner + up, normal, new(0, metres));
        mesh.AddVertex(corner + right + up, normal, new(metres, metres));
        mesh.AddVertex(corner + right, normal, new(metres, 0));
        // Two triangles that share the diagonal from corner to corner + right + up. This relies on
        // the four vertices having been added in a row.
        mesh.Part(material).Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }
}
