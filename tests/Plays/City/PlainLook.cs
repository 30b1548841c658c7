using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Game.Options.Quality;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Cameras;
using Movaria.Plays.Driving;
using SkiaSharp;

namespace Movaria.Plays.City;

/// <summary>Garage, street, tunnel, motorway and cockpit by day, at sunset, at night and in the rain: the full look on the left, the plain one on the right.</summary>
internal sealed class PlainLook : Play
{
    private static readonly (string Name, string Road, float Share)[] Places =
    [
        ("street", "e7-f7", .1f),
        ("tunnel", "n-i-on-e-i-off", .4f),
        ("motorway", "n-i-on-e-i-off", .27f),
    ];

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        await Compare(player, "garage");
        foreach (var dayTime in (DayTime[])[DayTime.Day, DayTime.Sunset, DayTime.Night, DayTime.Rain])
        {
            await player.SetOff("tumble", dayTime);
            await player.GetReadyToDrive(lights: dayTime != DayTime.Day);
            foreach (var (name, road, share) in Places)
            {
                player.PutCarOn(road, share);
                TrafficManager.Instance.Refill();
                await player.Wait(2);
                await Compare(player, $"{dayTime}-{name}");
            }
            await player.ChangeView(CameraMode.Interior);
            await player.Wait(0.5f);
            await Compare(player, $"{dayTime}-cockpit");
            await player.ChangeView(CameraMode.Exterior);
        }
    }

    private static async Task Compare(Player player, string name)
    {
        using var full = await player.Look();
        var quality = QualitySettingsManager.InitGO();
        quality.IsPlain = true;
        quality.Apply();
        using var plain = await player.Look();
        quality.IsPlain = false;
        quality.Apply();
        if (full is null || plain is null)
            return;

        var (first, second) = (Light(full), Light(plain));
        player.Check(
            $"{name}: the plain look is about as bright ({second:0.00}) as the full one ({first:0.00})",
            second / first is > 0.7f and < 1.4f
        );
        using var both = new SKBitmap(full.Width * 2, full.Height);
        using (var canvas = new SKCanvas(both))
        {
            canvas.DrawBitmap(full, 0, 0, SKSamplingOptions.Default);
            canvas.DrawBitmap(plain, full.Width, 0, SKSamplingOptions.Default);
        }
        player.Keep(both, name.ToLowerInvariant());
    }

    /// <summary>The mean brightness, 0 to 1.</summary>
    private static float Light(SKBitmap picture)
    {
        using var pixel = picture.Resize(new SKImageInfo(1, 1), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        pixel.GetPixel(0, 0).ToHsv(out _, out _, out float value);
        return value / 100;
    }
}
