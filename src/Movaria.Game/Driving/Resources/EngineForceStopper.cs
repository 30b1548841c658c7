namespace Movaria.Game.Driving.Resources;

/// <summary>Keeps the engine off while there is any reason. When the last one goes, the driver starts it again.</summary>
public sealed class EngineForceStopper : Manager<EngineForceStopper>
{
    private Reason _flags;

    [Flags]
    public enum Reason
    {
        NoFuel = 1,
        EngineBroken = 2,
    }

    public void SetState(Reason reason, bool state) => Apply(state ? _flags | reason : _flags & ~reason);

    public void ForceReset() => Apply(0);

    public bool IsForceStopped() => _flags != 0;

    private void Apply(Reason flags)
    {
        _flags = flags;
        Object.GetRequired<VehicleController>().Engine.IsBlocked = IsForceStopped();
    }
}
