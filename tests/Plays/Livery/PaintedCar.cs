using Movaria.Game.Cars;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Looks;
using Movaria.Game.Options.Quality;
using Movaria.Game.States;
using Movaria.Plays.Cameras;
using Movaria.Plays.Driving;
using Movaria.Plays.Looks;
using Movaria.Plays.Saving;
using SkiaSharp;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Plays.Livery;

/// <summary>A livery stays on the player's car when its paint and kit change, in the city, in the plain look and in a second game.</summary>
internal sealed class PaintedCar : Play
{
    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await player.Open<CustomizeOpening>();
        GameEconomyManager.Instance.AddMoney(50_000);
        await Show(player, "bare", isWorn: false);

        var car = GarageCarSpawner.Instance.ActiveCar!.Object.GetRequired<LiveryTarget>();
        var layers = player.Game.Get<LayerManager>();
        string json = TestLivery.For(player.Game, car.Looks.Design, car.Map);
        car.BeginEditing(layers);
        layers.LoadFromJson(json, out _, out _, out _);
        await Show(player, "in the editor", isWorn: true);
        car.EndEditing();
        await Show(player, "finished", isWorn: true);

        await player.Click("veyle_Bodykit_1");
        await Customize.Buy(player, "veyle_Bodykit_1", () => player.Click("TuningButton"));
        await player.Until("the kit is on the stand", () => GarageCarSpawner.Instance is { IsBusy: false, ActiveCar.VariationId: "veyle_Bodykit_1" });
        await player.Click(PAINT_ANCHOR);
        await player.Click("Swatch3");
        await Customize.Buy(player, PAINT_BODY_ANCHOR, () => player.Click("TuningButton"));
        await Show(player, "other kit and paint", isWorn: true);

        await player.SetOff("veyle", DayTime.Day);
        await Show(player, "in the city", isWorn: true);
        await BringOther(player);
        await Show(player, "on another car", isWorn: true);
        string? Stored(GameHost game) => game.Get<LiveryPersistence>().TryLoadJson("veyle", out string? stored) ? stored : null;
        player.Check("a second game finds the same livery", await player.InSecondGame(Stored) == json);
    }

    /// <summary>Its livery comes from elsewhere, and nothing of it is stored.</summary>
    private static async Task BringOther(Player player)
    {
        var look = FactoryCarParts.GetData(player.Game.Get<CarsDatabase>().FindVariation("lunet")!.Design);
        var other = (await player.Game.Get<OthersCars>().Bring("lunet", look))!;
        var (own, livery) = (player.Car.Transform, other.Object.GetRequired<LiveryTarget>());
        other.Transform.Pose = new(own.Position + own.Forward * 5 - own.Right * 2.6f, own.Rotation);
        player.Car.Get<LiveryTarget>()!.Wear(null); // only one of them shows
        bool isBaked = false;
        livery.Wear(TestLivery.For(player.Game, livery.Looks.Design, livery.Map), () => isBaked = true);
        await player.Until("the other car has its livery", () => isBaked);
        player.Check("it has no stored one", livery.GetResolvedPersistentProjectId() is null && livery.TextureSize <= 1024);
    }

    /// <summary>The test livery has an orange that nothing else has.</summary>
    private static async Task Show(Player player, string where, bool isWorn)
    {
        await player.Wait(1);
        using var full = await player.Look();
        var quality = QualitySettingsManager.InitGO();
        quality.IsPlain = true;
        quality.Apply();
        using var plain = await player.Look();
        quality.IsPlain = false;
        quality.Apply();
        player.Keep(full, where.Replace(' ', '-'));
        player.Keep(plain, where.Replace(' ', '-') + "-plain");
        player.Check($"{where}: the car wears {(isWorn ? "its" : "no")} livery in both looks", (Shows(full), Shows(plain)) == (isWorn, isWorn));
    }

    private static bool Shows(SKBitmap? picture)
    {
        int orange = 0;
        foreach (var pixel in picture?.Pixels ?? [])
        {
            pixel.ToHsv(out float hue, out float saturation, out float value);
            if (hue is > 18 and < 38 && saturation > 70 && value > 45)
                orange++;
        }

        return orange > 300;
    }
}
