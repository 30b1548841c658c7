namespace Movaria.Game.States;

public static class LightingResolver
{
    private const float DayShare = 0.6f;

    /// <summary>The time of day of the coming or running level, which its light, its lamps and its traffic follow.</summary>
    public static DayTime LastDayTime => LevelManager.InstanceOrNull?.GameStateConfiguration.DayTime ?? DayTime.Day;

    /// <summary>For a level that leaves its time of day to chance. Nobody is surprised with night.</summary>
    public static DayTime Draw()
    {
        GameHost.Current.Log.Info("Randomize DayTime and Rain");
        return Chance.Of("time of day").NextSingle() < DayShare ? DayTime.Day : DayTime.Sunset;
    }
}
