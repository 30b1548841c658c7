namespace Movaria.Sound.Synthesis.Engines;

/// <summary>Written by the car's physics at any rate, read by the synthesiser, which smooths them.</summary>
public sealed class EngineControls
{
    private float _rpm,
        _throttle,
        _load;
    private int _gear;
    private bool _ignition = true,
        _starter;

    public float Rpm
    {
        get => Volatile.Read(ref _rpm);
        set => Volatile.Write(ref _rpm, value);
    }

    /// <summary>Pedal, 0 to 1.</summary>
    public float Throttle
    {
        get => Volatile.Read(ref _throttle);
        set => Volatile.Write(ref _throttle, value);
    }

    /// <summary>Torque delivered, 0 to 1: high when pulling uphill in fifth gear, low when revving in neutral.</summary>
    public float Load
    {
        get => Volatile.Read(ref _load);
        set => Volatile.Write(ref _load, value);
    }

    /// <summary>-1 reverse, 0 neutral, 1 first.</summary>
    public int Gear
    {
        get => Volatile.Read(ref _gear);
        set => Volatile.Write(ref _gear, value);
    }

    /// <summary>Off lets the engine turn without burning fuel, as during a gear change or after switching off.</summary>
    public bool Ignition
    {
        get => Volatile.Read(ref _ignition);
        set => Volatile.Write(ref _ignition, value);
    }

    public bool Starter
    {
        get => Volatile.Read(ref _starter);
        set => Volatile.Write(ref _starter, value);
    }
}
