using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Who else is here, and a way to him. It shows the players of the moment in which it was opened.</summary>
internal sealed class InGamePlayersListPanel : BasePanel, IPopup
{
    [Inject]
    private NetworkPlayerSpawner _players;

    [Inject]
    private PlayerVisit _visits;

    public void CloseOnBlack() => Close();

    protected override Element Build()
    {
        var others = _players.Players.Where(player => !player.IsMine).ToList();
        var dialog = new Dialog(
            Symbol.AccountMultiple,
            Text("ACTION_PLAYERS_LIST"),
            others.Count == 0 ? Text("PLAYERS_NONE") : "",
            new Button(Text("OK_BUTTON"), ButtonKind.Primary).Named("ClosePlayers").OnClick(Close)
        );
        foreach (var player in others)
            dialog.Body.Add(Row(player));
        return Overlay(dialog);
    }

    private Row Row(NetworkPlayer player) =>
        new Row(Space.M)
        {
            Symbol.Car.Icon(26, PlayerColours.Of(player.ColorCode)),
            new Label(player.Nickname.Value, TypeScale.Subheading).Shrinking().Grows(),
            new Button(Text("TELEPORT"), icon: Symbol.Navigation).Named($"Teleport {player.Nickname.Value}").OnClick(() => AskToTeleport(player)),
        }.Packs(Align.Center);

    private void AskToTeleport(NetworkPlayer player) =>
        UIManager.Ask(
            "TELEPORT_TITLE",
            Text("TELEPORT_TEXT", player.Nickname.Value),
            "TELEPORT",
            "CANCEL_BUTTON",
            () => Teleport(player),
            UntilClosed
        );

    private void Teleport(NetworkPlayer player)
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { } car)
            return;

        Close();
        if (!_visits.TeleportTo(player, car))
            LevelManager.Instance.UI.Alive?.Notification.Show(Text("TELEPORT_NO_ROOM"), false);
    }
}

/// <summary>Opens the list by its key.</summary>
internal sealed class PlayersKey : HudPart
{
    private InGamePlayersListPanel _list = null!;

    protected override bool WorksOnFoot => true;

    protected override void OnCreated() => _list = Object.Add(new InGamePlayersListPanel());

    protected override void OnFrame(VehicleController car)
    {
        if (Keys.WasPressed(DrivingAction.PlayersList))
            _list.Open();
    }
}

internal sealed class PlayersStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Modes, AnswerKey)];

    private static void AnswerKey(GameHost game) =>
        game.Get<DrivingKeys>().Answer(DrivingAction.PlayersList, () => game.World.Find<PlayersKey>() is not null, CancellationToken.None);
}
