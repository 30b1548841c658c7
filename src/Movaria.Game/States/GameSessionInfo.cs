namespace Movaria.Game.States;

public sealed class GameSessionInfo(Preferences preferences)
{
    private const string FirstTimeEntry = "FirstTimeEntry";

    /// <summary>Whether the game runs for the first time on this installation.</summary>
    public bool FirstGameSession { get; } = preferences.Get(FirstTimeEntry, 0) == 0;

    public void Init()
    {
        if (!FirstGameSession)
            return;

        preferences.Set(FirstTimeEntry, 1);
        preferences.Save();
    }
}
