using Movaria.Physics.Vehicles;

namespace Movaria.Game.Driving;

/// <summary>The ways in which a car can answer its driver, the calmest first.</summary>
public sealed class DriveModes
{
    private readonly DriveMode[] _modes;

    internal DriveModes(bool isSporty)
    {
        _modes = isSporty ? [DriveMode.Normal, DriveMode.Sport, DriveMode.SportPlus] : [DriveMode.Normal];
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
}
