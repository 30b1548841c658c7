using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;

namespace Movaria.Game.Multiplayer.Vehicles;

/// <summary>On the player's own car: tells the others what he does in it.</summary>
internal sealed class VehicleNetworkSync(NetworkCar shared) : Component
{
    /// <summary>Others don't see a finer difference.</summary>
    private const float DirtSteps = 25;

    private VehicleController _car = null!;

    protected override void OnCreated()
    {
        _car = Object.GetRequired<VehicleController>();
        Listen(DirtManager.OnDirtLevelChanged, TellDirt);
    }

    protected override void OnFixedStep() => shared.Signals = CarSignals.Of(_car);

    private void TellDirt(float level)
    {
        if (shared.IsMine)
            shared.DirtLevel.Value = MathF.Round(level * DirtSteps) / DirtSteps;
    }
}
