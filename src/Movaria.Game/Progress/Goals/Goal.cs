using System.ComponentModel.DataAnnotations;

namespace Movaria.Game.Progress.Goals;

/// <summary>Something to be done a number of times.</summary>
public abstract class Goal
{
    public string Id = "";

    /// <summary>The key of the line that tells the player what to do; {0} is the number of times.</summary>
    public string Text = "";

    [Range(0, int.MaxValue)]
    public int MoneyReward;

    [Range(0, int.MaxValue)]
    public int CoinsReward;

    /// <summary>How many times.</summary>
    [Range(0, int.MaxValue)]
    public int EndValue;

    [Range(0, int.MaxValue)]
    public int Progress;

    public bool IsCompleted;

    public void Increment(int value)
    {
        Progress += value;
        IsCompleted |= Progress >= EndValue;
    }

    /// <summary>From a save, with the words and rewards of today.</summary>
    internal T Described<T>(T template)
        where T : Goal
    {
        (Text, MoneyReward, CoinsReward) = (template.Text, template.MoneyReward, template.CoinsReward);
        return (T)this;
    }

    /// <summary>The same task for a player who has not begun it.</summary>
    internal T Fresh<T>()
        where T : Goal
    {
        var copy = (T)MemberwiseClone();
        copy.IsCompleted = false;
        return copy;
    }
}

/// <summary>For a whole life as a driver.</summary>
public sealed class Milestone : Goal;

/// <summary>For one day.</summary>
public sealed class DailyObjective : Goal;

/// <summary>What a player works at today.</summary>
public sealed class SelectedDailyObjectives
{
    public Dictionary<string, DailyObjective> DailyObjectives = [];

    /// <summary>When others take their place.</summary>
    public DateTime ExpiryDate;
}
