using System.ComponentModel.DataAnnotations;

namespace Movaria.Game.Saving;

/// <summary>The latest time that this machine has shown. It says nothing about another machine's clock.</summary>
public sealed class CalendarData : ILocalData
{
    public DateTime LastSeen;

    /// <summary>How far the machine's clock has been set back since, beyond what is waited for.</summary>
    [Range(0d, 100 * 365.25 * 24 * 3600)]
    public double SecondsAhead;
}
