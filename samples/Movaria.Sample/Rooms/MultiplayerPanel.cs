/*
 * Lets the user enter a room name and password and join or leave, which is passed on to
 * PlayerPresence. The two buttons carry the state: SetOnline enables exactly one of them, and both
 * stay disabled until Begin has learnt from the presence module whether the user is online.
 */
using Movaria.Game.Online.Friends;
using Movaria.Sample.Shared;

namespace Movaria.Sample.Rooms;

/// <summary>
/// The room that the user is in, as far as his friends can see. The sample has no game to play there. The password goes
/// only to those whom he invites.
/// </summary>
public sealed class MultiplayerPanel : SamplePanel
{
    [Inject]
    private PlayerPresence _multiplayerModule;

    private readonly TextField _roomNameInput = new TextField(placeholder: "Room name", maxLength: 60).Named("RoomName");
    private readonly TextField _roomPassInput = new TextField(placeholder: "Password", maxLength: 60) { IsSecret = true }.Named("RoomPass");
    private readonly Button _joinButton = new Button("Join", ButtonKind.Primary).Named("JoinRoom").Disabled();
    private readonly Button _exitButton = new Button("Exit").Named("ExitRoom").Disabled();

    public MultiplayerPanel()
    {
        _joinButton.OnClick(HandleJoinButtonClicked);
        _exitButton.OnClick(() => HandleExitButtonClicked().Forget());
        View = Group("Room", _roomNameInput, _roomPassInput, new Row(Space.S) { _joinButton.Grows(), _exitButton.Grows() });
    }

    public override Element View { get; }

    public string RoomName => _roomNameInput.Text;

    public string RoomPass => _roomPassInput.Text;

    /// <summary>
    /// Only fills in the fields; neither the buttons nor the presence change, so joining remains a
    /// separate step.
    /// </summary>
    public void SetRoom(string roomName, string roomPass)
    {
        _roomNameInput.Set(roomName);
        _roomPassInput.Set(roomPass);
    }

    protected override void OnStarted() => Begin().Forget();

    private async Task Begin()
    {
        await _multiplayerModule.InitializedTask;
        // The panel may have been disabled while waiting, and then its buttons are left alone.
        if (ActiveAndEnabled)
            SetOnline(_multiplayerModule.IsOnline);
    }

    private void HandleJoinButtonClicked()
    {
        SetOnline(true);
        // Sends the room name alone; the password stays in its field.
        _multiplayerModule.JoinMultiplayer(new PresenceData { Roomname = RoomName });
    }

    private Task HandleExitButtonClicked()
    {
        SetRoom("", "");
        SetOnline(false);
        return _multiplayerModule.ExitMultiplayer();
    }

    private void SetOnline(bool isOnline) => (_joinButton.Enabled, _exitButton.Enabled) = (!isOnline, isOnline);
}
