using Movaria.Game.Looks.Paint;

namespace Movaria.Game.Tests.Looks;

public sealed class VehicleMaterialSetupTests
{
    [Fact]
    public void A_surface_is_as_light_weather_and_place_ask_for()
    {
        var surface = new VehicleMaterialSetupHolder
        {
            DayClear = new()
            {
                GameplaySmoothness = 0.1f,
                GarageSmoothness = 0.9f,
                GarageColor = Vector3.One,
            },
            DayRainy = new() { GameplaySmoothness = 0.2f },
            NightClear = new() { GameplaySmoothness = 0.3f },
            NightRainy = new() { GameplaySmoothness = 0.4f },
            InteriorDayClear = new() { GameplaySpecular = Vector3.UnitX, GarageSpecular = Vector3.UnitY },
            InteriorNightClear = new() { GameplaySpecular = Vector3.UnitZ },
        };

        float[] smoothness = [Smoothness(day: true, clear: true), Smoothness(true, false), Smoothness(false, true), Smoothness(false, false)];
        Assert.Equal([0.1f, 0.2f, 0.3f, 0.4f], smoothness);
        Assert.Equal(0.9f, surface.GetMaterialSetup(day: true, clear: true).SetSmoothness(isGameplay: false));
        Assert.Equal(Vector3.One, surface.GetMaterialSetup(day: true, clear: true).SetColor(isGameplay: false));
        Assert.Equal(Vector3.UnitY, surface.GetInteriorMaterialSetup(day: true).SetSpecular(isGameplay: false));
        Assert.Equal(Vector3.UnitZ, surface.GetInteriorMaterialSetup(day: false).SetSpecular(isGameplay: true));

        float Smoothness(bool day, bool clear) => surface.GetMaterialSetup(day, clear).SetSmoothness(isGameplay: true);
    }
}
