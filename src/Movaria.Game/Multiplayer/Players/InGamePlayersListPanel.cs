using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Buttons;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Multiplayer.Interaction;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Who else is here, and a way to him. It shows the players of the moment in which it was opened.</summary>
internal sealed class InGamePlayersListPanel : BasePanel, IPopup
{
    [Inject]
    private NetworkPlayerSpawner _players;

    [Inject]
    private PlayerActions _actions;

    private InGamePlayerProfilePanel _profile = null!;

    public void CloseOnBlack() => Close();

    protected override void OnCreated()
    {
        base.OnCreated();
        _profile = Object.Add(new InGamePlayerProfilePanel());
        Listen(Topics.DragRace.DRAG_RACE_START, Close);
    }

    protected override Element Build()
    {
        var others = _players.Players.Where(player => !player.IsMine).ToList();
        var dialog = new Dialog(
            Symbol.AccountMultiple,
            Text("ACTION_PLAYERS_LIST"),
            others.Count == 0 ? Text("PLAYERS_NONE") : "",
            new Button(Text("ACTION_CHAT"), icon: Symbol.Chat).Named("OpenChat").OnClick(OpenChat),
            new Button(Text("OK_BUTTON"), ButtonKind.Primary).Named("ClosePlayers").OnClick(Close)
        );
        foreach (var player in others)
            dialog.Body.Add(Row(player, others));
        return Overlay(dialog);
    }

    /// <summary>The way to the chat with a gamepad, on which it has no button.</summary>
    private void OpenChat()
    {
        Close();
        Object.GetRequired<MultiplayerChat>().Open();
    }

    private Row Row(NetworkPlayer player, IReadOnlyList<NetworkPlayer> others)
    {
        var name = new PlayerLine(player, () => ShowProfile(player)) { Name = $"Profile {player.Nickname}", Height = 48 };
        var interact = new Button("", icon: Symbol.ChevronRight).Named($"Interact {player.Nickname}").OnClick(() => Interact(player));
        return new Row(Space.S) { name.Grows() }
            .Holding([.. _actions.ShortButtonsFor(player, others, Close), interact])
            .Packs(Align.Center);
    }

    private void ShowProfile(NetworkPlayer player)
    {
        _profile.PlayerRef = player.Owner;
        _profile.Open();
    }

    private void Interact(NetworkPlayer player)
    {
        Close();
        Publish(Topics.Multiplayer.INTERACT_WITH_PLAYER_BUTTON, player);
    }
}

internal sealed class PlayersKey() : PanelKey(DrivingAction.PlayersList, Symbol.AccountMultiple, new InGamePlayersListPanel());

internal sealed class PlayersAnswer() : KeyAnswer(game => game.World.Find<PlayersKey>() is not null, DrivingAction.PlayersList);
