/*
 * Compares the canvas that the editor keeps up to date with LiveryBaker, which draws a whole
 * livery at once and so serves as the measure. Layers are changed through LayerManager. The canvas
 * follows in Refresh, and the game is stepped after each one so that queued work gets done.
 * Difference then turns two pictures into one number, and up to Softness they count as equal. The
 * last test leaves the canvas aside and compares two baked pictures with each other.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Documents;
using Movaria.Game.Livery.Drawing;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Startup;
using SkiaSharp;

namespace Movaria.Game.Tests.Livery;

public sealed class LiveryCanvasTests
{
    /// <summary>
    /// Canvas and finished picture are made in this same size, because they are compared byte by
    /// byte.
    /// </summary>
    private const int Size = 256;

    /// <summary>Of edges: Skia draws them a little differently when it draws only a part.</summary>
    private const int Softness = 64;

    /// <summary>The canvas draws only what changes: whatever it forgets would stay on the car as a stain.</summary>
    [Fact]
    public void AfterAnyChangesTheCanvasShowsWhatTheFinishedLiveryShows()
    {
        using var game = GameSetup.Create();
        // The fixed seed gives the same row of changes in each run, so a failure can be repeated.
        var (layers, decals, random) = (game.Get<LayerManager>(), game.Get<DecalCatalogue>().All.ToList(), new Random(5));
        var map = new LiveryMap(new CarDesigns(game.Get<Assets>()).All[0]);
        var texture = game.Get<SheetTextures>().Take(Size);
        using var canvas = new LiveryCanvas(layers, map, texture, game.Dispatcher);

        for (int i = 0; i < 300; i++)
        {
            Change(layers, decals, random);
            // Next(3) gives 0 to 2, which makes one to three frames. The canvas has to be right
            // after a single one, and to stay right when nothing changes.
            for (int frame = random.Next(3); frame >= 0; frame--)
            {
                canvas.Refresh();
                game.Step();
            }

            // Compares after changes 0, 10, 20 and so on, 30 times in all. What goes wrong in
            // between stays on the canvas until something is drawn over it, so a later comparison
            // can still find it.
            if (i % 10 != 0)
                continue;
            using var finished = LiveryBaker.Draw(layers.Layers, map, Size);
            Assert.InRange(Difference(finished, canvas.Picture), 0, Softness);
        }
    }

    /// <summary>What lies between selected layers is shown below them while they are selected, and no longer.</summary>
    [Fact]
    public void AFinishedCanvasHasAllLayersInTheirOrder()
    {
        using var game = GameSetup.Create();
        var (layers, square) = (game.Get<LayerManager>(), game.Get<DecalCatalogue>().Find("Square"));
        var map = new LiveryMap(new CarDesigns(game.Get<Assets>()).All[0]);
        using var canvas = new LiveryCanvas(layers, map, game.Get<SheetTextures>().Take(Size), game.Dispatcher);
        // Blue at 0.35 overlaps red at 0.3, so it can be seen which of the two lies on top.
        foreach (var (color, x) in ((SKColorF, float)[])[(SKColors.Red, 0.3f), (SKColors.Lime, 0.5f), (SKColors.Blue, 0.35f)])
            layers.AddLayer(square, color, new(x, 0.85f), new(1), 0);
        layers.MultiSelectMode = true;
        layers.ToggleLayerSelection(layers.Layers[0]);
        layers.ToggleLayerSelection(layers.Layers[1]);
        // The order is now red, blue, lime, with red and lime selected. Blue lies between them and
        // is shown below red for now, which is the difference expected further down.
        layers.MoveLayerToTop(layers.Layers[1]);
        Refresh();
        // Drawn once for both comparisons, since deselecting changes no layer.
        using var finished = LiveryBaker.Draw(layers.Layers, map, Size);
        Assert.NotInRange(Difference(finished, canvas.Picture), 0, Softness);

        layers.DeselectLayer();
        Refresh();
        Assert.InRange(Difference(finished, canvas.Picture), 0, Softness);

        // Several rounds, so that the canvas has settled before it is compared.
        void Refresh()
        {
            for (int i = 0; i < 5; i++)
            {
                canvas.Refresh();
                game.Step();
            }
        }
    }

    /// <summary>Another player's livery could else take the game's memory, and hold up those of all others.</summary>
    [Fact]
    public void ACarWearsOnlySoManyLetters()
    {
        using var game = GameSetup.Create();
        var map = new LiveryMap(new CarDesigns(game.Get<Assets>()).All[0]);
        var font = game.Get<LiveryFontRegistry>().GetDefaultFont();
        // So many texts of full length use up the allowance. What may be left of it is shorter
        // than one text, so the lime one does not fit.
        int texts = LiverySaveData.MostLetters / LiverySaveData.LongestText;
        using var sheet = LiveryBaker.Paint([.. Texts(texts, SKColors.Red), .. Texts(1, SKColors.Lime)], map, Size);
        using var expected = LiveryBaker.Paint([.. Texts(texts, SKColors.Red)], map, Size);
        // Without visible letters, two empty pictures would be equal as well and prove nothing.
        Assert.Contains(SKColors.Red, expected.Picture.Pixels);
        Assert.Equal(expected.Picture.Pixels, sheet.Picture.Pixels);

        IEnumerable<DecalLayer> Texts(int count, SKColorF color) =>
            Enumerable
                .Range(0, count)
                .Select(i => new DecalLayer(new string('W', LiverySaveData.LongestText), font, i, color, new(0.5f, 0.85f), new(10), 0));
    }

    /// <summary>
    /// Makes one random change. With no layers Next(1) can only give 0, so a layer is added first,
    /// and the other cases can rely on having one. The default takes both 7 and 8, which makes
    /// moving twice as likely as each other change. It may also come when nothing is selected, and
    /// must do no harm then.
    /// </summary>
    private static void Change(LayerManager layers, List<Decal> decals, Random random)
    {
        Vector2 Anywhere() => new(random.NextSingle(), random.NextSingle());
        var some = layers.GetLayerCount() == 0 ? null : layers.Layers[random.Next(layers.GetLayerCount())];
        switch (random.Next(some is null ? 1 : 9))
        {
            case 0:
                // An alpha of at least 0.3 keeps each layer visible, so that a forgotten one shows
                // in the comparison.
                var color = new SKColorF(random.NextSingle(), random.NextSingle(), random.NextSingle(), 0.3f + 0.7f * random.NextSingle());
                layers.SelectLayer(layers.AddLayer(decals[random.Next(decals.Count)], color, Anywhere(), Anywhere() * 4, random.Next(360)));
                break;
            case 1:
                layers.SelectLayer(some);
                break;
            case 2:
                layers.DeselectLayer();
                break;
            case 3:
                layers.MoveLayerToTop(some!);
                break;
            case 4:
                layers.DeleteLayer(some!);
                break;
            case 5:
                layers.Undo();
                break;
            case 6:
                some!.Color = SKColors.Blue;
                // The colour was set on the layer itself, so the manager has to be told.
                layers.NotifyLayerAppearanceChanged(some);
                break;
            default:
                layers.MoveSelectedLayer(Anywhere());
                break;
        }
    }

    /// <summary>The greatest one of any colour of any pixel.</summary>
    private static int Difference(SKBitmap a, SKBitmap b)
    {
        ReadOnlySpan<byte> left = a.GetPixelSpan(),
            right = b.GetPixelSpan();
        int most = 0;
        // Bytes become ints before they are subtracted, so a negative difference does not wrap
        // around. Both pictures must have the same size and format.
        for (int i = 0; i < left.Length; i++)
            most = Math.Max(most, Math.Abs(left[i] - right[i]));
        return most;
    }
}
