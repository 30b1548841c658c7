using Movaria.Game.Hud;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>
/// A challenge on a panel that covers the one beside the road and takes its keys. It comes and goes by itself.
/// </summary>
/// <param name="leave">Closes the panel. It comes first: leaving the last race would call off the next one as well.</param>
internal sealed class ChallengeCard(RaceInvitePanel invitations, Strings strings, Action leave) : Element, ITicker
{
    private readonly InvitationClock _clock = new();
    private DragRaceInvitationPayload? _shown;
    private Button? _accept;

    public bool Tick(float seconds)
    {
        if (invitations.Invitation != _shown)
        {
            Clear();
            _shown = invitations.Invitation;
            if (_shown is { } challenge)
                Add(Build(challenge).EnterFrom(40, 0));
        }

        if (_shown is { Timeout: var timeout })
            _clock.Show(invitations.SecondsLeft, timeout);
        _accept?.Enabled = invitations.CanBeAccepted;
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    private HudPlate Build(DragRaceInvitationPayload challenge)
    {
        var stake = new Row(Space.Xs) { CurrencyLook.Money.Icon(22), new Label(NumberFormatter.Format(challenge.Stake), TypeScale.Subheading) };
        var words = new Label(strings.Get("DRAG_INVITED", challenge.ChallengerName), TypeScale.Subheading).Wraps(2);
        _accept = new Button(strings.Get("DRAG_ACCEPT")).Named("AcceptChallenge").OnClick(Accept);
        return new HudPlate
        {
            new Column(Space.S)
            {
                new Row(Space.M) { _clock, words.Grows(), stake.Packs(Align.Center) }.Packs(Align.Center),
                new Row(Space.M)
                {
                    new Button(strings.Get("DRAG_DECLINE")).Named("DeclineChallenge").OnClick(invitations.Decline).Grows(),
                    _accept.Grows(),
                },
            },
        }.Pad(Space.M, 12);
    }

    private void Accept()
    {
        leave();
        invitations.Accept();
    }
}
