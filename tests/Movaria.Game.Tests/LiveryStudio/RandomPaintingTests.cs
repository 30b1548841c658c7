using Movaria.Cars.Body;
using Movaria.Cars.Drawing;
using Movaria.Game.Economy;
using Movaria.Game.Livery.Documents;
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using SkiaSharp;

namespace Movaria.Game.Tests.LiveryStudio;

/// <summary>Somebody who presses anything.</summary>
public sealed class RandomPaintingTests
{
    private const int Steps = 1_000;

    private static readonly string[] MayTakeLayersAway = ["undo", "redo", "delete"];

    /// <summary>
    /// Each layer that he keeps was paid for once, and only he takes it away. Undo and redo lead through exactly the liveries
    /// that he had.
    /// </summary>
    [Fact]
    public void Whatever_is_done_no_layer_is_lost_and_each_is_paid_for_once()
    {
        using var game = new StudioGame();
        for (int seed = 1; seed <= 9; seed++)
        {
            GameEconomyManager.Instance.SetMoney(seed % 3 == 0 ? 500 : 1_000_000);
            int money = GameEconomyManager.Instance.GetMoney();
            var (done, paid, random) = (new List<string>(), new Dictionary<string, int>(), new Random(seed));
            var past = new History(Kept(game));
            for (int i = 0; i < Steps; i++)
            {
                var (kept, seen, isNew, ids) = (Kept(game), Seen(game), game.Creator.IsNewLayerPlacement, IdsOf(game));
                string deed = DoAnything(game, random);
                done.Add(deed);
                string story = $"seed {seed}, step {i}: {string.Join(", ", done.TakeLast(8))}";

                // These confirm what is open first.
                if (deed is "delete" or "duplicate" && !isNew)
                    past.Add(seen);
                string expected = deed switch
                {
                    "undo" when kept != seen => past.Drop(isNew ? null : seen),
                    "undo" => past.Back(),
                    "redo" => past.Forth(),
                    _ => past.Add(Kept(game)),
                };
                Assert.Equal((story, expected), (story, Kept(game)));
                Assert.Equal((story, true), (story, MayTakeLayersAway.Contains(deed) || ids.IsSubsetOf(IdsOf(game))));
                foreach (var layer in game.Layers.Layers.Where(layer => layer != game.Layers.Open?.Unpaid))
                    paid[layer.LayerId] = PriceOf(layer);
                Assert.Equal((story, paid.Values.Sum()), (story, money - GameEconomyManager.Instance.GetMoney()));
                Assert.Equal((story, true), (story, game.Layers.Layers.Select((layer, place) => layer.SortOrder == place).All(isRight => isRight)));
            }

            game.Creator.ConfirmWithEconomy();
            string left = Seen(game);
            game.Press("SuspensionTab", "LiveryTab");
            game.AwaitPaint();
            Assert.Equal((seed, left), (seed, Seen(game)));
            game.Layers.ResetForNewTarget();
        }
    }

    private static string Kept(StudioGame game) => game.Layers.SaveToJson(default, 0, 0);

    /// <summary>The same with what is being worked on.</summary>
    private static string Seen(StudioGame game) =>
        new LiverySaveData
        {
            layers = [.. game.Layers.Layers.Select(LayerSaveData.FromDecalLayer)],
            decalMetallic = 0,
            decalSmoothness = 0,
        }.ToJson();

    private static HashSet<string> IdsOf(StudioGame game) =>
        [.. game.Layers.Layers.Where(layer => layer != game.Layers.Open?.Unpaid).Select(layer => layer.LayerId)];

    private static string DoAnything(StudioGame game, Random random)
    {
        var (creator, layers) = (game.Creator, game.Layers);
        var decals = game.Host.Get<DecalCatalogue>().Categories[random.Next(3)].Decals;
        var any = layers.Layers.Skip(random.Next(layers.GetLayerCount())).Take(1).ToList();
        (string Name, Action Do)[] deeds =
        [
            ("choose", () => creator.Choose(decals[random.Next(decals.Count)])),
            ("paste", () => _ = creator.ConfirmWithEconomy() && creator.PasteDecal(Anywhere())),
            ("tap", () => creator.Tap(new Vector2(random.Next(300, 1000), random.Next(200, 550)))),
            ("tap mode", creator.ToggleTapMode),
            ("confirm", () => creator.ConfirmWithEconomy()),
            ("cancel", creator.CancelPlacement),
            ("duplicate", creator.DuplicateWithCharge),
            ("delete", creator.DeleteSelectedLayer),
            ("undo", layers.Undo),
            ("undo", layers.Undo),
            ("redo", layers.Redo),
            ("redo", layers.Redo),
            ("move in list", () => creator.MoveInList(random.Next(2) * 2 - 1)),
            ("to the top", () => any.ForEach(layers.MoveLayerToTop)),
            ("to the bottom", () => any.ForEach(layers.MoveLayerToBottom)),
            ("select", () => any.ForEach(creator.Select)),
            ("several", creator.ToggleMultiSelect),
            ("colour", () => creator.SetDecalColor(new SKColorF(random.NextSingle(), 0, 0))),
            ("size", () => creator.SetBrushScale(random.NextSingle() * 3, -1, -1)),
            ("turn", () => creator.SetBrushRotation(random.Next(360))),
            ("flip", creator.FlipHorizontal),
        ];
        var (name, act) = deeds[random.Next(deeds.Length)];
        act();
        return name;

        PaintPoint Anywhere()
        {
            while (true)
            {
                var place = new Vector3(random.NextSingle() * 2 - 1, random.NextSingle(), random.NextSingle() * 3 - 1.5f);
                var onSheet = creator.Surface.OnSheet((LiveryView)random.Next(3), place);
                if (creator.Surface.PlaceOf(onSheet) is { } onCar)
                    return new PaintPoint(onCar, onSheet);
            }
        }
    }

    private static int PriceOf(DecalLayer layer) =>
        GameEconomyManager.Instance.GetPriceData(LiveryPricing.GetLayerPriceId(layer)) is { CurrencyType: CurrencyType.Soft } price
            ? (int)price.Price
            : 0;

    /// <summary>The liveries that he had. Each deed answers with the one that he should have now.</summary>
    private sealed class History(string first)
    {
        private const int Most = 20;

        private readonly List<string> _all = [first];
        private int _now;

        public string Add(string next)
        {
            if (next == _all[_now])
                return next;

            _all.RemoveRange(_now + 1, _all.Count - _now - 1);
            _all.Add(next);
            return Forth();
        }

        public string Back() => _all[_now = Math.Max(0, _now - 1)];

        public string Forth()
        {
            _now = Math.Min(_now + 1, _all.Count - 1);
            if (_now > Most)
            {
                _all.RemoveAt(0);
                _now--;
            }

            return _all[_now];
        }

        /// <summary>What was open can be had again, if redo has nothing else to bring.</summary>
        public string Drop(string? open)
        {
            if (open is not null && _now == _all.Count - 1)
                _all.Add(open);
            return _all[_now];
        }
    }
}
