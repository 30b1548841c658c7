using Movaria.Physics.Vehicles;

namespace Movaria.Game.Driving;

/// <summary>The ways in which a car can answer its driver, the calmest first.</summary>
public sealed class DriveModes
{
    private readonly DriveMode[] _own;
    private DriveMode[] _modes;

    internal DriveModes(bool isSporty)
    {
        _modes = _own = isSporty ? [DriveMode.Normal, DriveMode.Sport, DriveMode.SportPlus] : [DriveMode.Normal];
        Names = [.. _modes.Select(mode => mode.Name)];
    }

    public event Action<int>? Changed;

    public IReadOnlyList<string> Names { get; }

    /// <summary>A mode that this car doesn't have is ignored.</summary>
    public int Index
    {
        get;
        set
        {
            if (value == field || value < 0 || value >= _modes.Length)
                return;

            field = value;
            Changed?.Invoke(value);
        }
    }

    internal DriveMode Active => _modes[Index];

    /// <summary>Lets the wheels slip in all modes as little as in the calmest.</summary>
    public void TurnOffFriction() => _modes = [.. _own.Select(mode => mode with { TractionSlip = _own[0].TractionSlip })];

    /// <summary>Each mode as it was.</summary>
    public void RestoreFrictionSettings() => _modes = _own;
}
