namespace Movaria.Game.States;

/// <summary>Remembers the time of day from one level to the next.</summary>
public sealed class LightingResolver
{
    private DayTime _lastDayTime = DayTime.Day;

    /// <summary>That of the coming or running level.</summary>
    public static DayTime LastDayTime
    {
        get => GameHost.Current.Get<LightingResolver>()._lastDayTime;
        set => GameHost.Current.Get<LightingResolver>()._lastDayTime = value;
    }
}
