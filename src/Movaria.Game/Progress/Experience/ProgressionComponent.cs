namespace Movaria.Game.Progress.Experience;

/// <summary>A <see cref="ProgressionSystem"/> in a scene, which tells of each change.</summary>
public sealed class ProgressionComponent : Component
{
    /// <summary>With the new level.</summary>
    public event Action<int>? OnLevelUp;

    /// <summary>With the experience within the level, and what the next one needs.</summary>
    public event Action<int, int>? OnXpChanged;

    public IExperienceFormula Formula { get; init; } = new PolynomialExperienceFormula();

    public int StartLevel { get; init; } = 1;

    public int StartXp { get; init; }

    public ProgressionSystem Model { get; private set; } = null!;

    public int GetXpToNextLevel() => Model.GetXpToNextLevel();

    /// <returns>The levels gained.</returns>
    public int AddXp(int amount)
    {
        if (Model.AddXp(amount, out int levelsGained))
            OnLevelUp?.Invoke(Model.Level);
        if (amount != 0)
            Tell();
        return levelsGained;
    }

    public void SetLevel(int newLevel)
    {
        Model.SetLevel(newLevel);
        OnLevelUp?.Invoke(Model.Level);
        Tell();
    }

    public void SetFormula(IExperienceFormula newFormula)
    {
        Model.Formula = newFormula;
        Tell();
    }

    protected override void OnCreated()
    {
        Model = new ProgressionSystem(Formula);
        Model.SetLevel(StartLevel);
        Model.AddXp(StartXp, out _);
    }

    // Who was made together with it listens by now.
    protected override void OnStarted() => Tell();

    private void Tell() => OnXpChanged?.Invoke(Model.CurrentXp, Model.GetXpToNextLevel());
}
