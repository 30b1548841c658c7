namespace Movaria.Game.Saving;

/// <summary>The latest time that this machine has shown. It says nothing about another machine's clock.</summary>
public sealed class CalendarData : ILocalData
{
    public DateTime LastSeen;
}
