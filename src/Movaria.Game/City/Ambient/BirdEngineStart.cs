using Movaria.Game.Driving;
using Movaria.Game.States;

namespace Movaria.Game.City.Ambient;

/// <summary>Pigeons peck in front of the player's car until he starts the engine.</summary>
public sealed class BirdEngineStart : Component
{
    private VehicleController? _car;
    private bool _ignitionIsOff;

    public Flock? GlobalFlock { get; private set; }

    protected override void OnCreated() => Listen(Topics.Loading.LOADING_COMPLETE, Settle);

    protected override void OnFrame()
    {
        if (_car.Alive is not { } car || GlobalFlock.Alive is not { IsFlying: false } flock)
            return;

        _ignitionIsOff |= !car.Engine.Ignition;
        // They don't wait to be run over by a car that rolls, or whose engine has been on all along.
        if (_ignitionIsOff && car.Engine.Ignition || MathF.Abs(car.Speed) > 1)
            flock.FlyOff();
    }

    private void Settle()
    {
        GlobalFlock.Alive?.Object.Destroy();
        (_car, _ignitionIsOff) = (LevelManager.InstanceOrNull?.PlayerCar, false);
        if (_car.Alive is not { } car)
            return;

        var home = Object.AddChild("Pigeons");
        home.Transform.Pose = car.Transform.Pose with { Position = car.Transform.ToWorld(new Vector3(0, 0, car.Design.Size.NoseZ)) };
        GlobalFlock = home.Add(new Flock());
    }
}
