namespace Movaria.Game.States;

public sealed class GameSessionInfo(Preferences preferences)
{
    private const string FirstTimeEntry = "FirstTimeEntry";

    /// <summary>Whether the player is new to this installation: he hasn't got past its first questions before.</summary>
    public bool FirstGameSession { get; } = preferences.Get(FirstTimeEntry, 0) == 0;

    /// <summary>He sits at the wheel, or is in the garage. From now on every start is an ordinary one.</summary>
    public void Init()
    {
        if (!FirstGameSession)
            return;

        preferences.Set(FirstTimeEntry, 1);
        preferences.Save();
    }
}
