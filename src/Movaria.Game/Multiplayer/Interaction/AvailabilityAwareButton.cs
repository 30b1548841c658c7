using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.Interaction;

/// <summary>An action with another player. It turns grey while one of the two has no time for it, or once he has left.</summary>
internal sealed class AvailabilityAwareButton : Button, ITicker
{
    private readonly PlayerAction _action;
    private readonly NetworkPlayer _player;

    public AvailabilityAwareButton(PlayerAction action, NetworkPlayer player, bool isShort, string source, Action close)
        : base(isShort ? "" : Localized.Text(action.TextKey(player)), icon: action.Symbol)
    {
        (_action, _player) = (action, player);
        Name = $"{action.Name} {player.Nickname}";
        if (isShort)
            Tooltip = Localized.Text(action.TextKey(player));
        Clicked += () =>
        {
            close();
            action.Press(player, source);
        };
        Tick(0);
    }

    public bool Tick(float seconds)
    {
        Enabled = _player.IsAlive && _action.IsAvailable(_player);
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);
}
