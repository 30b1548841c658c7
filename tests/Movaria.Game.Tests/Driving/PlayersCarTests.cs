using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Physics.Bodies;
using Movaria.Plays.Driving;

namespace Movaria.Game.Tests.Driving;

public sealed class PlayersCarTests : IDisposable, IDrivingInput
{
    private readonly StartedGame _game = new(new ProvingGround());
    private readonly VehicleController _car;
    private float _throttle;

    public PlayersCarTests()
    {
        _car = LevelManager.Instance.PlayerCar!;
        _car.InputSource = this;
    }

    private GameHost Host => _game.Host;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void AnEmptyTankStopsTheEngineUntilFuelIsBoughtAndTheThrottlePressed()
    {
        int offers = 0;
        Host.Get<Messenger>().Subscribe(Topics.PointsOfInterest.GAS_STATION_REACHED, () => offers++);
        Host.StepFor(6);
        Assert.Equal(1, FuelManager.Instance.GetResourceValue());

        FuelManager.Instance.UpdateResourceValue(0.003f);
        Drive(5, throttle: 1);
        Assert.Equal((false, 1), (_car.Engine.IsRunning, offers));

        _car.Engine.Start();
        Assert.False(_car.Engine.Ignition);

        FuelManager.Instance.SetEnabled(false);
        FuelManager.Instance.TakeResource(0.5f, positive: true);
        FuelManager.Instance.TakeResource(0.2f, positive: false);
        Drive(1);
        Assert.Equal((0.5f, false), (FuelManager.Instance.GetResourceValue(), _car.Engine.IsRunning));

        Drive(1, throttle: 1);
        Assert.True(_car.Engine.IsRunning);
    }

    [Fact]
    public void ACrashCostsHealthByItsSpeedOnceAndEndsTheCruise()
    {
        var wall = Host.World.Create("Wall", at: Pose.At(new Vector3(0, 0, 120)));
        wall.Add(
            new Body
            {
                Definition = new BodyDefinition { Colliders = [new BoxCollider(new Vector3(20, 6, 2))], Motion = BodyMotion.Static },
            }
        );
        _car.Engine.StartAtOnce();
        _car.Teleport(Pose.Origin, speed: 10);
        Drive(0.1f);
        _car.CruiseControl.IsOn = true;
        Drive(10);
        Assert.Equal(10, _car.Speed, 0.3f);

        Drive(4);
        Assert.False(_car.CruiseControl.IsOn);
        Assert.Same(wall, DamageManager.Instance.LastCollision.Other);
        Assert.Equal(0.95f, DamageManager.Instance.GetResourceValue(), 0.015f);
    }

    [Fact]
    public void TheIndicatorsToggleAndTheLampsFollow()
    {
        var manager = LevelManager.Instance.VehicleControllerManager;
        var heard = new List<BlinkerState>();
        Host.Get<Messenger>().Subscribe(Topics.Controls.SET_BLINKER_STATE, heard.Add);
        _car.Engine.StartAtOnce();

        manager.ToggleLeftBlinkerState();
        manager.ToggleRightBlinkerState();
        Assert.Equal((false, true), (_car.Lights.IsLeftBlinkerLit, _car.Lights.IsRightBlinkerLit));

        manager.ToggleRightBlinkerState();
        manager.ToggleBlinkersOff(raiseEvent: false);
        Assert.Equal(BlinkerState.None, _car.Lights.Indicator);
        Assert.Equal([BlinkerState.Left, BlinkerState.Right, BlinkerState.Right], heard);
    }

    [Fact]
    public void OnlyLeavingTheManualLayoutPutsAGearIn()
    {
        _car.Transmission.ShiftInto(0);
        Choose(ControlsType.SteeringWheelLeft);
        Assert.Equal(0, _car.Transmission.Gear);

        Choose(ControlsType.ManualGearbox);
        Assert.False(_car.Transmission.HasAutomaticClutch);

        Choose(ControlsType.ArrowsLeft);
        Assert.Equal((1, TransmissionType.Automatic), (_car.Transmission.Gear, _car.Transmission.Type));

        void Choose(ControlsType layout)
        {
            Host.Get<Messenger>().Publish(Topics.Settings.CONTROLLER_SCHEME, (int)layout);
            Drive(0.1f);
        }
    }

    [Fact]
    public void ACarThatFallsOffAMapWithoutRoadsComesBackOnItsWheels()
    {
        _car.Teleport(Pose.At(new Vector3(-900, 2, 0), new Vector3(0, 0, 180)));
        Drive(4);

        Assert.InRange(_car.Transform.Position.Length(), 0, 0.1f);
        Assert.Equal(4, _car.State.GroundedWheels);
    }

    [Fact]
    public void ASpawnerGivesOnlyTheLatestCarAndNoneForAnUnknownKey()
    {
        var spawner = new CarSpawner(CarRole.OnShow);
        var (first, second) = (spawner.SpawnCar("fell"), spawner.SpawnCar("cars/pip_Bodykit_2"));
        Host.Finish(Task.WhenAll(first, second));
        var looks = Assert.Single(Host.World.FindAll<CarLooks>(), looks => looks.Object != _car.Object);
        Assert.Equal(("pip", "rally"), (looks.VehicleId, looks.Design.Parts.Rims));

        Host.Finish(spawner.SpawnCar("sledge"));
        Assert.True(looks.IsDestroyed);
        Assert.Contains("Failed to load car with key sledge", Assert.Single(_game.Complaints).ToString());
    }

    float IDrivingInput.Steering() => 0;

    float IDrivingInput.Throttle() => _throttle;

    float IDrivingInput.Brakes() => 0;

    private void Drive(float seconds, float throttle = 0)
    {
        _throttle = throttle;
        Host.StepFor(seconds);
    }
}
