using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>How much each of the two puts in. The choice stays for the next challenge.</summary>
internal sealed class RaceStakeSelector : BasePanel, IPopup
{
    private const float NoticeSeconds = 3;

    [Inject]
    private DragRaces _races;

    [Inject]
    private DragRaceEvents _events;

    private NetworkPlayer _invited = null!;
    private string _initiationSource = "";
    private int _selectedOption;
    private Button _inviteButton = null!;
    private Label _notEnoughMoney = null!;
    private Routine? _notEnoughMoneyTimer;

    public void ChooseRaceStake((NetworkPlayer Invited, string Source) challenge)
    {
        if (_races.CanChallenge(challenge.Invited))
            Show(challenge.Invited, challenge.Source);
    }

    internal void Show(NetworkPlayer invited, string source)
    {
        (_invited, _initiationSource) = (invited, source);
        Open();
    }

    public void CloseOnBlack() => Close();

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.DragRace.SELECT_STAKE, ChooseRaceStake);
        Listen(Topics.DragRace.DRAG_RACE_START, Close);
        Listen(Topics.DragRace.INVITATION_DECLINED, name => Tell("DRAG_DECLINED", name));
        Listen(Topics.DragRace.RACE_OFF, () => Tell("DRAG_OFF"));
    }

    // He may get into another race meanwhile, or leave.
    protected override void OnFrame()
    {
        if (IsOpen)
            _inviteButton.Enabled = _races.CanChallenge(_invited);
    }

    protected override Element Build()
    {
        _inviteButton = new Button(Text("DRAG_CHALLENGE"), ButtonKind.Primary, Symbol.FlagCheckered).Named("InviteToRace").OnClick(Invite);
        var cancel = new Button(Text("CANCEL_BUTTON")).Named("CancelChallenge").OnClick(Close);
        var dialog = new Dialog(Symbol.FlagCheckered, Text("DRAG_STAKE_TITLE", _invited.Nickname), Text("DRAG_STAKE_NOTE"), cancel, _inviteButton)
        {
            FirstFocus = cancel,
        };
        var stakes = new Choice(ChoiceLook.Segments, [.. DragRaceMessenger.Stakes.Select(NumberFormatter.Format)])
            .Starting(_selectedOption)
            .Named("Stakes");
        stakes.Changed += option => _selectedOption = option;
        _notEnoughMoney = new Label(Text("DRAG_TOO_DEAR"), TypeScale.Body, Palette.Amber) { Visible = false }.Named("NotEnoughMoney");
        dialog.Body.Add(stakes);
        dialog.Body.Add(_notEnoughMoney);
        return Overlay(dialog);
    }

    private void Invite()
    {
        if (_races.Local is not { } racer || !_races.CanChallenge(_invited))
        {
            Close();
            return;
        }

        int stake = DragRaceMessenger.Stakes[_selectedOption];
        if (GameEconomyManager.Instance.GetMoney() < stake)
        {
            _notEnoughMoneyTimer?.Stop();
            _notEnoughMoneyTimer = StartRoutine(TellOfMoney());
            return;
        }

        if (!DragRaceSetup.HasAvailableLobbySlot(racer.Session))
        {
            _notEnoughMoney.Visible = false;
            Tell("DRAG_STRIP_TAKEN");
            return;
        }

        _events.Initialized(_initiationSource, stake);
        racer.InviteToRace(_invited.Owner, stake);
        Tell("DRAG_INVITATION_SENT");
        Close();
    }

    private void Tell(string key, params object[] values) =>
        States.LevelManager.Instance.UI.Alive?.Notification.Show(Text(key, values), isPositive: key == "DRAG_INVITATION_SENT");

    private IEnumerator<Wait> TellOfMoney()
    {
        _notEnoughMoney.Visible = true;
        yield return Wait.RealSeconds(NoticeSeconds);
        _notEnoughMoney.Visible = false;
    }
}
