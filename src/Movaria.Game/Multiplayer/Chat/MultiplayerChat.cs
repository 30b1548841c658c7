using Movaria.Game.Menus;
using Movaria.Game.Multiplayer.DragRace.Screens;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Chat;

/// <summary>The window in which the player writes to the others. The car rolls out meanwhile.</summary>
internal sealed class MultiplayerChat : BasePanel
{
    [Inject]
    private TextChatManager _chat;

    private ScrollView _history = null!;
    private Column _lines = null!,
        _unsent = null!;

    private RaceInvitePanel Invitations => Object.GetRequired<RaceInvitePanel>();

    /// <summary>A line of the chat, with its writer in his colour.</summary>
    public static Element Show(ChatEntry entry) =>
        new Row(Space.S)
        {
            new Label(entry.Name, TypeScale.BodyStrong, PlayerColours.Of(entry.Seat)),
            new Label(entry.Message, TypeScale.Body, Palette.Paper).Wraps(4).Grows(),
        };

    protected override Element Build()
    {
        _lines = new Column(Space.Xs).Holding([.. _chat.Entries.Select(Show)]);
        _unsent = new Column(Space.Xs) { Opacity = 0.45f }.Named("Unsent");
        var field = new TextField("", Text("CHAT_FIELD"), TextChatManager.MessageLength).Named("ChatField");
        field.Submitted += text =>
        {
            _chat.SetMessage(text);
            field.Set("");
            ShowUnsent();
            if (text == "")
                Close();
        };
        var close = new Button("", ButtonKind.Quiet, Symbol.Close).Named("CloseChat").OnClick(Close);
        var swipeableUp = new Swipeable(SwipeDirection.Up) { Symbol.ChevronUp.Icon(20, Palette.Mist).Pin(Anchor.Center) };
        swipeableUp.Swiped += Close;
        _history = new ScrollView
        {
            new Column(Space.Xs) { _lines, _unsent },
        };
        var window = new Column(Space.S)
        {
            _history.Grows(),
            new Row(Space.S) { Focused(field).Grows(), close }.Packs(Align.Center),
            swipeableUp.High(16).Named("ChatGrip"),
        };
        ShowUnsent();
        return new ClosingGround(Close)
        {
            new Column(Space.S)
            {
                new Panel(PanelLook.Solid) { Tint = Palette.GlassDeep, Solid = true }
                    .Holding(window.Pad(Space.M))
                    .High(292),
                new ChallengeCard(Invitations, Strings, Close),
            }
                .Wide(460)
                .Pin(Anchor.TopLeft, left: Space.L, top: 104),
        };
    }

    protected override void OnOpen()
    {
        _chat.Received += Add;
        Invitations.IsCovered.Take(UntilClosed);
        ShowUpperMap(false);
    }

    protected override void OnBecameVisible() => _history.ScrollTo(float.MaxValue);

    protected override void OnClose()
    {
        _chat.Received -= Add;
        ShowUpperMap(true);
    }

    /// <summary>The window takes its place.</summary>
    private static void ShowUpperMap(bool isShown)
    {
        if (LevelManager.InstanceOrNull?.UI.Alive is { } display)
            display.Layout.UpperMap.Visible = isShown;
    }

    private void Add(ChatEntry entry)
    {
        _lines.Add(Show(entry));
        if (_lines.Children.Count > _chat.Entries.Count)
            _lines.Remove(_lines.Children[0]);
        ShowUnsent();
    }

    private void ShowUnsent()
    {
        _unsent.Clear();
        _unsent.Holding([.. _chat.Unsent.Select(Show)]);
        _history.ScrollTo(float.MaxValue);
    }
}
