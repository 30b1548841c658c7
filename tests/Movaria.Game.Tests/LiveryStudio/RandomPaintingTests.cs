using Movaria.Cars.Body;
using Movaria.Cars.Drawing;
using Movaria.Game.Economy;
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using SkiaSharp;

namespace Movaria.Game.Tests.LiveryStudio;

/// <summary>Somebody who presses anything. Each layer that he keeps was paid for once.</summary>
public sealed class RandomPaintingTests
{
    [Fact]
    public void Whatever_is_done_each_layer_is_paid_for_once()
    {
        using var game = new StudioGame();
        for (int seed = 1; seed <= 12; seed++)
        {
            GameEconomyManager.Instance.SetMoney(seed % 3 == 0 ? 500 : 1_000_000);
            int money = GameEconomyManager.Instance.GetMoney();
            var done = new List<string>();
            var paid = new Dictionary<string, int>();
            var random = new Random(seed);
            for (int i = 0; i < 150; i++)
            {
                done.Add(DoAnything(game, random));
                foreach (var layer in game.Layers.Layers.Where(layer => !game.Creator.IsNewLayerPlacement || layer != game.Layers.SelectedLayer))
                    paid[layer.LayerId] = PriceOf(layer);

                string story = $"seed {seed}: {string.Join(", ", done.TakeLast(8))}";
                Assert.Equal((story, paid.Values.Sum()), (story, money - GameEconomyManager.Instance.GetMoney()));
                Assert.Equal((story, true), (story, game.Layers.Layers.Select((layer, place) => layer.SortOrder == place).All(isRight => isRight)));
            }

            game.Creator.CancelPlacement();
            game.Layers.MultiSelectMode = false;
            game.Layers.ResetForNewTarget();
        }
    }

    private static string DoAnything(StudioGame game, Random random)
    {
        var creator = game.Creator;
        var decals = game.Host.Get<DecalCatalogue>().Categories[random.Next(3)].Decals;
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
            ("undo", creator.Undo),
            ("redo", creator.Redo),
            ("move in list", () => creator.MoveInList(random.Next(2) * 2 - 1)),
            ("select", () => game.Layers.Layers.Take(random.Next(5)).TakeLast(1).ToList().ForEach(creator.Select)),
            ("several", creator.ToggleMultiSelect),
            ("colour", () => creator.SetDecalColor(new SKColorF(random.NextSingle(), 0, 0))),
            ("size", () => creator.SetBrushScale(random.NextSingle() * 3, -1, -1)),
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
}
