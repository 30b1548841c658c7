using Movaria.Game.Cameras;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Looks;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Game.Tests.Driving;

public sealed class GuidedCarTests : IDisposable
{
    private const float Step = 0.02f;

    private readonly StartedGame _game = new(new ProvingGround());

    private GameHost Host => _game.Host;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void GearsRevsAndReversingLampsFollowTheWay()
    {
        var car = Bring();
        var gears = new List<int>();
        float speed = 0;
        Drive(to: 30, seconds: 10);
        Drive(to: 30, seconds: 5);
        Assert.Equal(30, car.Speed, 0.1f);
        Assert.InRange(car.Rpm, car.Spec.Engine.IdleRpm + 500, car.Spec.Engine.RedlineRpm);
        Assert.True(gears.Count > 2 && gears.SequenceEqual(gears.Order()), $"It hunted for a gear: {string.Join(' ', gears)}");

        // Put somewhere else, it has not driven there.
        car.Transform.Position += new Vector3(500, 0, 0);
        Drive(to: 30, seconds: 0.1f);
        Assert.Equal(30, car.Speed, 0.1f);

        Drive(to: 0, seconds: 5);
        Drive(to: -3, seconds: 3);
        Assert.Equal((-1, true), (car.Gear, car.Lights.IsReversing));

        void Drive(float to, float seconds)
        {
            float from = speed;
            for (float time = 0; time < seconds; time += Step)
            {
                speed = float.Lerp(from, to, time / seconds);
                car.Transform.Position += car.Transform.Forward * speed * Step;
                Host.Step(Step);
                if (gears.Count == 0 || gears[^1] != car.Gear)
                    gears.Add(car.Gear);
            }

            speed = to;
        }
    }

    [Fact]
    public void ItLeavesThePlayersCarAndLookAloneAndFollowsNoneOfHisSwitches()
    {
        var (own, look) = (LevelManager.Instance.PlayerCar, Host.Get<VehicleTuningController>().CurrentVehicle);
        var car = Bring();
        var messenger = Host.Get<Messenger>();
        messenger.Publish(Topics.Settings.CONTROLLER_SCHEME, (int)ControlsType.ManualGearbox);
        messenger.Publish(Topics.Customization.LICENSE_PLATE_TEXT_CHANGED, "MINE");
        CameraData.Instance.SetCameraMode(CameraMode.Interior);
        Host.StepFor(0.5f);

        Assert.Equal("OTHER", car.Object.GetRequired<VehiclePlateController>().ShownText);
        Assert.False(car.Object.GetRequired<CarContainer>().CarState.IsInterior.Value);
        Assert.Same(own, Assert.Single(Host.World.FindAll<VehicleController>()));
        Assert.Same(own, LevelManager.Instance.PlayerCar);
        Assert.Same(look, Host.Get<VehicleTuningController>().CurrentVehicle);
    }

    [Fact]
    public void OneThatIsNoLongerWantedNeverAppears()
    {
        var parent = Host.World.Create("Somebody who leaves at once");
        var coming = Host.Get<OthersCars>().Bring("fell", new TuningData(""), parent);
        Host.Step(Step);
        parent.Destroy();
        Host.Finish(coming);
        Assert.Single(Host.World.FindAll<CarLooks>());
        Assert.Empty(_game.Complaints);
    }

    private GuidedCar Bring()
    {
        Host.Finish(Host.Get<OthersCars>().Bring("fell", new TuningData("") { PlateData = { PlateString = "OTHER" } }));
        return Host.World.Find<GuidedCar>()!;
    }
}
