using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Plays.City;

namespace Movaria.Plays.Loading;

/// <summary>Photographs the loading screen's backgrounds. Scaled to 1920 x 1080, they go to <c>content/loading</c>.</summary>
internal sealed class LoadingPictures : Play
{
    private static readonly Shot[] Shots =
    [
        new("mall", "sarissa", DayTime.Sunset, "d5-f5", 0.50f, 1.6f),
        new("old-quay", "pip-61", DayTime.Night, "q3-q4", 0.10f, 0.9f),
        new("bridge", "stallard", DayTime.Sunset, "s-i-on-w-i-off", 0.045f, 5.2f),
        new("avenue", "skim-sol", DayTime.Day, "g7-f8", 0.60f, 1.6f, IsBack: true),
        new("night", "fulmina", DayTime.Night, "e7-f7", 0.3f, 1.7f),
    ];

    public override bool RunsInCi => false;

    public override bool IsSilent => true;

    public override async Task Run(Player player)
    {
        await player.Game.World.LoadScene(SceneNames.WASHINGTON_DC);
        player.Game.Get<Display>().Resize(2560, 1440);
        var eye = player.Game.World.Create("Eye").Add(new Viewpoint { FieldOfView = 38, Priority = int.MaxValue }).Transform;
        var spawner = new CarSpawner(CarRole.OnShow);
        foreach (var shot in Shots)
        {
            var road = CityMap.Instance.Road(shot.Road);
            float way = shot.IsBack ? -1 : 1;
            Vector3 At(float ahead, float right) => road.Place(shot.Share * road.Length + ahead * way, (shot.Side + right) * way);

            LevelLightmapData.Instance.Show(shot.Time);
            var car = (await spawner.SpawnCar(shot.Car, furnish: made => made.GetRequired<VehicleController>().Sleep()))!;
            // The car looks back at the camera, from the right of the picture: the words stand on the left.
            car.Transform.Position = At(0, 0);
            car.Transform.LookAt(At(-10, -6.5f));
            car.GetRequired<CarLooks>().ShownSteerAngle = 20;
            eye.Position = At(-7.4f, -1.5f) + Vector3.UnitY * 0.95f;
            eye.LookAt(At(20, -1.1f) + Vector3.UnitY * 1.7f);
            await player.Wait(1);
            await player.Picture(shot.Name);
        }
    }

    /// <param name="Share">How far along the road the car stands.</param>
    /// <param name="Side">Metres to the right of the road's middle.</param>
    /// <param name="IsBack">The camera looks against the road's direction.</param>
    private sealed record Shot(string Name, string Car, DayTime Time, string Road, float Share, float Side, bool IsBack = false);
}
