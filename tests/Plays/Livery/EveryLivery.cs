using Movaria.Cars.Body;
using Movaria.Engine.Window;
using Movaria.Game.Cars;
using Movaria.Game.Garage;
using Movaria.Game.Livery;
using Movaria.Game.Startup;
using Movaria.Plays.Garage;

namespace Movaria.Plays.Livery;

/// <summary>The same livery on every car, from all sides: look for words that are mirrored, cut off or in a wrong place.</summary>
internal sealed class EveryLivery : Play
{
    public override bool RunsInCi => false;

    public override float TimeLimit => 2000;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.1f;
        await player.Open<GarageOpening>();
        player.Game.Get<Display>().Resize(640, 440);
        player.Game.Get<UiRoot>().Screen.Content.Visible = false;
        var eye = player.Game.World.Create("Eye").Add(new Viewpoint { Priority = 1000, FieldOfView = 34 });
        foreach (string car in CarsManager.Instance.GetAllCars())
        {
            GarageCarSpawner.Instance.SpawnCar(car, raiseEvent: true, car);
            await player.UntilOnStand(car);
            var target = GarageCarSpawner.Instance.ActiveCar!.Object.GetRequired<LiveryTarget>();
            bool isBaked = false;
            target.Wear(TestLivery.For(player.Game, target.Looks.Design, target.Map), () => isBaked = true);
            await player.Until("the livery is on", () => isBaked);
            foreach (var (side, from) in ((string, Vector3)[])[("front", new(0.9f, 0.55f, 1)), ("rear", new(-0.9f, 0.55f, -1))])
            {
                var (corner, extent) = (target.Map.AreaOf(LiveryView.Left).Extent / target.Map.Scale, target.Looks.Design.Size);
                var middle = new Vector3(0, corner.Y * 0.4f, extent.NoseZ - corner.X / 2);
                var place = middle + Vector3.Normalize(from) * (corner.X + corner.Y) * 1.1f;
                eye.Transform.Pose = Pose.Along(
                    Vector3.Transform(place, target.Transform.Matrix),
                    Vector3.Normalize(Vector3.TransformNormal(middle - place, target.Transform.Matrix)),
                    Vector3.UnitY
                );
                await player.Wait(0.2f);
                await player.Picture($"{car}-{side}");
            }
        }
    }
}
