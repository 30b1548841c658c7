namespace Movaria.Game.Menus.Screens;

/// <summary>Something that the pause shows beside its menu. It is found by being there.</summary>
public abstract class PauseCard
{
    /// <summary>Null where there is nothing to show.</summary>
    public abstract Element? Build(Strings strings);
}
