using Movaria.Physics.Vehicles;
using Movaria.Physics.Vehicles.Power;

namespace Movaria.Game.Driving;

public enum TransmissionType
{
    Automatic,
    Manual,
}

/// <summary>Gearbox and clutch. Gears count -1 reverse, 0 neutral, 1 and up forwards.</summary>
public sealed class VehicleTransmission
{
    /// <summary>A foot lets the clutch come; a key would drop it.</summary>
    private const float ClutchSeconds = 0.35f;

    private readonly VehicleController _car;
    private float _pedal;
    private bool _isAsked;

    internal VehicleTransmission(VehicleController car) => _car = car;

    /// <summary>From which gear into which, whoever has shifted.</summary>
    public event Action<int, int>? Shifted;

    public TransmissionType Type { get; set; }

    public bool HasAutomaticClutch { get; set; } = true;

    public int Gear { get; private set; } = 1;

    public int ForwardGearCount => _car.Spec.Gearbox.Ratios.Length;

    public bool IsShifting => _car.State.IsShifting;

    // On the grid the engine turns freely in gear, which takes a clutch pedal.
    internal Transmission Kind =>
        _car.OnGrid.Any ? Transmission.Manual
        : Type == TransmissionType.Automatic ? Transmission.Automatic
        : HasAutomaticClutch ? Transmission.SemiAutomatic
        : Transmission.Manual;

    /// <summary>Lever and pedal, or neither.</summary>
    public void SetManualGearbox(bool manual) =>
        (HasAutomaticClutch, Type) = (!manual, manual ? TransmissionType.Manual : TransmissionType.Automatic);

    /// <summary>An automatic takes any forward gear as "drive", and goes on choosing by itself.</summary>
    public void ShiftInto(int gear, bool instant = false)
    {
        gear = Math.Clamp(gear, -1, ForwardGearCount);
        if (instant)
            _car.Simulation?.ShiftAtOnce(gear);
        _isAsked = !instant;
        Show(gear);
    }

    /// <summary>Takes over what the automatic has chosen, unless a wish of the driver's is still to be handed on.</summary>
    internal void Follow(VehicleState state)
    {
        if (!_isAsked)
            Show(state.Gear);
        _isAsked = false;
    }

    internal float ClutchPedal(float engagement, float seconds) =>
        _pedal = MathF.Max(_car.OnGrid.Any ? 1 : 1 - engagement, _pedal - seconds / ClutchSeconds);

    private void Show(int gear)
    {
        int before = Gear;
        Gear = gear;
        if (gear != before)
            Shifted?.Invoke(before, gear);
    }
}
