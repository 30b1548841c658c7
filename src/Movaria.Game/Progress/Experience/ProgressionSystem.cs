namespace Movaria.Game.Progress.Experience;

/// <summary>A level and the experience gathered within it. Nothing in the game gives experience yet.</summary>
public sealed class ProgressionSystem(IExperienceFormula formula)
{
    public int Level { get; private set; } = 1;

    public int CurrentXp { get; private set; }

    public IExperienceFormula Formula { get; set; } = formula;

    public int MaxLevel => Formula.MaxLevel;

    private bool IsAtCap => MaxLevel > 0 && Level >= MaxLevel;

    public int GetXpToNextLevel() => IsAtCap ? 0 : Math.Max(0, Formula.GetXpForLevel(Level));

    /// <summary>True if a level was gained. What is left over counts for the next.</summary>
    public bool AddXp(int amount, out int levelsGained)
    {
        levelsGained = 0;
        if (amount <= 0 || IsAtCap)
            return false;

        CurrentXp += amount;
        while (TryLevelUp())
            levelsGained++;
        return levelsGained > 0;
    }

    public bool TryLevelUp()
    {
        int need = GetXpToNextLevel();
        if (need == 0 || CurrentXp < need)
            return false;

        Level++;
        CurrentXp = IsAtCap ? 0 : CurrentXp - need;
        return true;
    }

    public void SetLevel(int newLevel) => (Level, CurrentXp) = (Reachable(newLevel), 0);

    /// <summary>From the start of the first level to the start of this one.</summary>
    public int GetCumulativeXpForLevel(int targetLevel)
    {
        long sum = 0;
        for (int level = 1; level < Reachable(targetLevel) && sum < int.MaxValue; level++)
            sum += Math.Max(0, Formula.GetXpForLevel(level));
        return (int)Math.Min(sum, int.MaxValue);
    }

    /// <summary>From 0 to 1.</summary>
    public float GetProgressToNextLevel()
    {
        if (IsAtCap)
            return 1;
        return GetXpToNextLevel() is > 0 and var need ? Math.Min(1, (float)CurrentXp / need) : 0;
    }

    private int Reachable(int level) => Math.Clamp(level, 1, MaxLevel > 0 ? MaxLevel : int.MaxValue);
}
