/*
 * Turns a PlayerAction and a player into a button, with words or, in its short form, with a
 * tooltip instead. Once attached, it asks in each tick whether the action is available, and after
 * a click it reads the sign again.
 */
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.Interaction;

/// <summary>An action with another player. It turns grey while one of the two has no time for it, or once he has left.</summary>
internal sealed class AvailabilityAwareButton : Button, ITicker
{
    private readonly PlayerAction _action;
    private readonly NetworkPlayer _player;
    private readonly bool _isShort;

    public AvailabilityAwareButton(PlayerAction action, NetworkPlayer player, bool isShort, string source, Action close)
        : base(isShort ? "" : Localized.Text(action.TextKey(player)))
    {
        (_action, _player, _isShort) = (action, player, isShort);
        Name = $"{action.Name} {player.Nickname}";
        Clicked += () =>
        {
            if (!isShort || !action.KeepsListOpen)
                close();
            action.Press(player, source);
            // The press may have changed the action's sign and text, as muting does.
            ShowMeaning();
        };
        ShowMeaning();
        // Sets Enabled before the first frame.
        Tick(0);
    }

    public bool Tick(float seconds)
    {
        // IsAlive comes first, so that the action isn't asked about a player who has left.
        Enabled = _player.IsAlive && _action.IsAvailable(_player);
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    private void ShowMeaning()
    {
        Symbol = _action.SymbolOf(_player);
        if (_isShort)
            Tooltip = Localized.Text(_action.TextKey(_player));
    }
}
