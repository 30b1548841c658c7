namespace Movaria.Game.States;

/// <summary>Remembers the time of day from one level to the next.</summary>
public sealed class LightingResolver
{
    private const float DayShare = 0.6f;

    private DayTime _lastDayTime = DayTime.Day;

    /// <summary>That of the coming or running level.</summary>
    public static DayTime LastDayTime
    {
        get => GameHost.Current.Get<LightingResolver>()._lastDayTime;
        set => GameHost.Current.Get<LightingResolver>()._lastDayTime = value;
    }

    /// <summary>For a level that leaves its time of day to chance. Nobody is surprised with night.</summary>
    public static DayTime Draw()
    {
        GameHost.Current.Log.Info("Randomize DayTime and Rain");
        return Chance.Of("time of day").NextSingle() < DayShare ? DayTime.Day : DayTime.Sunset;
    }
}
