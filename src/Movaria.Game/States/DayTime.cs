namespace Movaria.Game.States;

[Flags]
public enum DayTime
{
    Day = 1,
    Night = 2,
    Sunset = 4,

    /// <summary>One of the others is drawn when the level loads.</summary>
    Random = 8,

    /// <summary>A rainy day.</summary>
    Rain = 16,
}

public static class DayTimes
{
    extension(DayTime time)
    {
        /// <summary>Drivers switch their lights on in the rain, too.</summary>
        public bool NeedsLights => time is DayTime.Night or DayTime.Rain;
    }
}
