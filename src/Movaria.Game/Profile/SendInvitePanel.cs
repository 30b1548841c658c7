using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Friends;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Texts;
using Movaria.Services.Requests;

namespace Movaria.Game.Profile;

/// <summary>Makes links that bring others into the game, and takes those that were received. Both pay.</summary>
public sealed class SendInvitePanel : BaseScreen
{
    private const int Goal = 5,
        Coins = 10,
        Money = 1500;

    [Inject]
    private ILoginModule _login;

    [Inject]
    private DeepLinksModule _links;

    [Inject]
    private PastedLinks _pasted;

    [Inject]
    private CreateGameInvite.Request _createGameInvite;

    [Inject]
    private CheckGameInvite.Request _checkGameInvite;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private InternetTime _time;

    private Label _result = null!;
    private Label _sent = null!;
    private Label _reward = null!;
    private TextField _received = null!;

    public override Enum[] OpenedBy => [MainMenuScreen.Action.SendInvite];

    private SocialDataHandler Record => _saves.GetDataHandler<SocialDataHandler>();

    private bool PaysMoney => Record.GetInvitesSent() >= Goal;

    private bool IsPaidToday => IsToday(Record.Data.LastPaidInvite);

    protected override void OnOpen() => _links.OnDeepLinkReceived += OnDeepLinkReceived;

    protected override void OnClose() => _links.OnDeepLinkReceived -= OnDeepLinkReceived;

    protected override Element Build()
    {
        (_sent, _reward) = (new Label("", TypeScale.Heading).Named("Sent"), new Label("", TypeScale.Body, Palette.Amber).Wraps());
        _result = new Label("", TypeScale.Body).Wraps().Named("Result");
        _received = new TextField("", "movaria:invite?…", maxLength: 200).Named("Received");
        _received.Submitted += Take;
        UpdateContent();
        var content = new Column(Space.M)
        {
            new Label(Text("INVITE_TEXT"), TypeScale.Body, Palette.Mist).Wraps(),
            new Row(Space.M)
            {
                Focused(
                    new Button(Text("INVITE_COPY"), ButtonKind.Primary, Symbol.ContentCopy).Named("Copy").OnClick(() => SendInviteLink().Forget())
                ),
                _sent,
            }.Packs(Align.Center),
            _reward,
            new Label(Text("INVITE_RECEIVED"), TypeScale.Heading).Gap(top: Space.L),
            new Row(Space.S)
            {
                _received.Grows(),
                new Button(Text("INVITE_TAKE"), icon: Symbol.Check).Named("Take").OnClick(() => Take(_received.Text)),
            },
            _result,
        };
        return Page("INVITE", new Element { content.Wide(640).Pin(Anchor.TopLeft) }).Frosted();
    }

    private void UpdateContent()
    {
        _sent.Text = $"{Math.Min(Record.GetInvitesSent(), Goal)}/{Goal}";
        _reward.Text =
            IsPaidToday ? Text("INVITE_TOMORROW")
            : PaysMoney ? Text("INVITE_PAYS_MONEY", NumberFormatter.Format(Money))
            : Text("INVITE_PAYS_COINS", Coins);
    }

    private async Task SendInviteLink()
    {
        Say("ONLINE_WORKING", Palette.Mist);
        var invite = await _login.Ask(me => _createGameInvite.Call(new() { UserId = me, InviteType = GameInviteType.FRIEND_REQUEST.Get() }));
        if (!IsOpen)
            return;
        if (invite.HasFailed)
        {
            Say("ONLINE_FAILED", Palette.Amber);
            return;
        }

        string link = await _links.CreateDeepLink(DeepLinksModule.InviteIdParameter, invite.InviteId!);
        if (!IsOpen)
            return;
        Root.Clipboard.Text = link;
        // One link a day pays, here and for every goal that counts them: else each click would be money.
        if (!IsPaidToday)
        {
            Pay();
            Record.Data.LastPaidInvite = _time.UtcNow;
            Record.SendInvite();
            Publish(Topics.Multiplayer.FRIEND_INVITATION_SENT);
            Record.SaveAndFlush();
        }

        Say("INVITE_COPIED", Palette.Go);
        UpdateContent();
    }

    private void Take(string link)
    {
        if (!_pasted.Receive(link))
            Say("INVITE_NO_LINK", Palette.Amber);
    }

    private void OnDeepLinkReceived(IReadOnlyDictionary<string, string> parameters)
    {
        if (!parameters.TryGetValue(DeepLinksModule.InviteIdParameter, out var id) || id == "")
            Say("INVITE_NO_LINK", Palette.Amber);
        else if (IsToday(Record.Data.LastPaidLink))
            // Each link is good once: he may want to keep this one for tomorrow.
            UIManager.Ask("INVITE", "INVITE_UNPAID_QUESTION", "INVITE_TAKE", "CANCEL_BUTTON", () => UseUp(id).Forget(), UntilClosed, warns: true);
        else
            UseUp(id).Forget();
    }

    private async Task UseUp(string id)
    {
        Say("ONLINE_WORKING", Palette.Mist);
        // The back end accepts a link once from each player, and never from its maker.
        var answer = await _login.Ask(me => _checkGameInvite.Call(new() { UserId = me, InviteId = id }));
        bool pays = !answer.HasFailed && !IsToday(Record.Data.LastPaidLink);
        if (pays)
        {
            // The player is paid even if he has left this screen meanwhile.
            Pay();
            Record.Data.LastPaidLink = _time.UtcNow;
            Record.SaveAndFlush();
        }

        if (IsOpen)
            Say(answer.Reply.Say("INVITE_NOT_TAKEN", pays ? "INVITE_TAKEN" : "INVITE_TAKEN_AGAIN"), answer.HasFailed ? Palette.Amber : Palette.Go);
    }

    private bool IsToday(DateTime day) => day.Date == _time.UtcNow.Date;

    private void Pay()
    {
        if (PaysMoney)
            GameEconomyManager.Instance.AddMoney(Money);
        else
            GameEconomyManager.Instance.AddCoins(Coins);
    }

    private void Say(string key, SkiaSharp.SKColor color) => (_result.Text, _result.Color) = (Text(key), color);
}
