using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Plays.City;

namespace Movaria.Plays.Loading;

/// <summary>
/// Photographs the loading screen's backgrounds, some of each map: those that are missing in <c>content/loading</c>, so
/// delete one to have it taken again. Scaled to 1920 x 1080, they go there.
/// </summary>
internal sealed class LoadingPictures : Play
{
    private static readonly Shot[] Shots =
    [
        new(SceneNames.WASHINGTON_DC, "mall", "sarissa", DayTime.Sunset, "d5-f5", 0.50f, 1.6f),
        new(SceneNames.WASHINGTON_DC, "old-quay", "pip-61", DayTime.Night, "q3-q4", 0.10f, 0.9f),
        new(SceneNames.WASHINGTON_DC, "bridge", "stallard", DayTime.Sunset, "s-i-on-w-i-off", 0.045f, 5.2f),
        new(SceneNames.WASHINGTON_DC, "avenue", "skim-sol", DayTime.Day, "g7-f8", 0.60f, 1.6f, IsBack: true),
        new(SceneNames.WASHINGTON_DC, "night", "fulmina", DayTime.Night, "e7-f7", 0.3f, 1.7f),
        new(SceneNames.CHICAGO, "elevated", "marchwood-56", DayTime.Day, "f3-f4", 0.9f, 1.6f, IsBack: true),
        new(SceneNames.MADRID, "gate", "cantara-67", DayTime.Sunset, "g4-h4", 0.4f, 5.2f),
        new(SceneNames.MONTREAL, "maples", "tumble-trek", DayTime.Day, "h8-h9", 0.2f, 1.6f),
        new(SceneNames.HIGHWAY_EUROPE, "pass", "quillon", DayTime.Sunset, "passstrasse", 0.4f, 1.6f),
        new(SceneNames.HIGHWAY_USA, "mesas", "stallard-68", DayTime.Sunset, "i9.left.5", 0.74f, -9, IsBack: true),
        new(SceneNames.RACE_TRACK_01, "coast", "solista", DayTime.Sunset, "first", 0.36f, 5.5f),
        new(SceneNames.RACE_TRACK_02, "birches", "serrat", DayTime.Sunset, "climb", 0.3f, 4),
        new(SceneNames.RACE_TRACK_03, "port", "umbra", DayTime.Sunset, "quay", 0.02f, 5),
        new(SceneNames.OUTSIDE_GERMANY, "village", "veyle", DayTime.Day, "lb-lc", 0.5f, 1.6f),
        new(SceneNames.OUTSIDE_USA, "prairie", "flint", DayTime.Day, "east-ne", 0.46f, 1.7f),
    ];

    public override float TimeLimit => 1200;

    public override bool RunsInCi => false;

    public override bool IsSilent => true;

    public override async Task Run(Player player)
    {
        string folder = Path.Combine(player.Game.Get<GameOptions>().ContentFolder, "loading");
        var missing = Shots.Where(shot => !File.Exists(Path.Combine(folder, shot.Name + ".jpg")));
        foreach (var shots in missing.GroupBy(shot => shot.Map))
        {
            await player.Game.World.LoadScene(shots.Key);
            player.Game.Get<Display>().Resize(2560, 1440);
            var eye = player.Game.World.Create("Eye").Add(new Viewpoint { FieldOfView = 38, Priority = int.MaxValue }).Transform;
            foreach (var shot in shots)
                await Take(player, shot, eye);
        }
    }

    private static async Task Take(Player player, Shot shot, Transform eye)
    {
        var road = CityMap.Instance.Road(shot.Road);
        float way = shot.IsBack ? -1 : 1;
        Vector3 At(float ahead, float right) => road.Place(shot.Share * road.Length + ahead * way, (shot.Side + right) * way);

        LevelLightmapData.Instance.Show(shot.Time);
        var car = (await new CarSpawner(CarRole.OnShow).SpawnCar(shot.Car, furnish: made => made.GetRequired<VehicleController>().Sleep()))!;
        // The car looks back at the camera, from the right of the picture: the words stand on the left.
        car.Transform.Position = At(0, 0);
        car.Transform.LookAt(At(-10, -6.5f));
        car.GetRequired<CarLooks>().ShownSteerAngle = 20;
        eye.Position = At(-7.4f, -1.5f) + Vector3.UnitY * 0.95f;
        eye.LookAt(At(20, -1.1f) + Vector3.UnitY * 1.7f);
        await player.Wait(1);
        await player.Picture(shot.Name);
    }

    /// <param name="Share">How far along the road the car stands.</param>
    /// <param name="Side">Metres to the right of the road's middle.</param>
    /// <param name="IsBack">The camera looks against the road's direction.</param>
    private sealed record Shot(string Map, string Name, string Car, DayTime Time, string Road, float Share, float Side, bool IsBack = false);
}
