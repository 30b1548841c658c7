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
    private const int Least = 40;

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
        int own = await Look(player, "in the city");
        player.Car.Get<LiveryTarget>()!.Wear(null);
        var other = await BringOther(player);
        int none = await Look(player, "without liveries");
        player.Check($"the car wears its livery in the city ({own} orange pixels, without it {none})", own > none + Least);
        bool isBaked = false;
        other.Wear(TestLivery.For(player.Game, other.Looks.Design, other.Map), () => isBaked = true);
        await player.Until("another player's car has its livery", () => isBaked);
        int others = await Look(player, "on another car");
        player.Check($"it can be seen ({others})", others > none + Least);
        player.Check("nothing of it is stored", other.GetResolvedPersistentProjectId() is null && other.TextureSize <= 1024);

        string? Stored(GameHost game) => game.Get<LiveryPersistence>().TryLoadJson("veyle", out string? stored) ? stored : null;
        player.Check("a second game finds the same livery", await player.InSecondGame(Stored) == json);
    }

    private static async Task<LiveryTarget> BringOther(Player player)
    {
        var look = FactoryCarParts.GetData(player.Game.Get<CarsDatabase>().FindVariation("lunet")!.Design);
        var other = (await player.Game.Get<OthersCars>().Bring("lunet", look))!;
        var own = player.Car.Transform;
        other.Transform.Pose = new(own.Position + own.Forward * 5 - own.Right * 2.6f, own.Rotation);
        return other.Object.GetRequired<LiveryTarget>();
    }

    private static async Task Show(Player player, string where, bool isWorn) =>
        player.Check($"{where}: the car wears {(isWorn ? "its" : "no")} livery", await Look(player, where) > 12 * Least == isWorn);

    /// <summary>Keeps a picture of each look. The test livery has an orange that little else has.</summary>
    /// <returns>So many pixels have it, in the look with fewer.</returns>
    private static async Task<int> Look(Player player, string where)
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
        return Math.Min(OrangeOf(full), OrangeOf(plain));
    }

    private static int OrangeOf(SKBitmap? picture)
    {
        int orange = 0;
        foreach (var pixel in picture?.Pixels ?? [])
        {
            pixel.ToHsv(out float hue, out float saturation, out float value);
            if (hue is > 8 and < 24 && saturation > 60 && value > 60)
                orange++;
        }

        return orange;
    }
}
