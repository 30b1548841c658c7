using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Hud.Buttons;

namespace Movaria.Game.Multiplayer.Chat;

/// <summary>Shows what others write for some seconds, while driving, and opens the chat: by its key, its button, or a swipe down over the lines.</summary>
internal sealed class ChatLines : HudPart
{
    private const float ShownSeconds = 8;
    private const int Most = 4;

    [Inject]
    private TextChatManager _chat;

    private readonly Column _lines = new Column(Space.Xs).Wide(420).Named("ChatLines");
    private readonly Swipeable _swipeableDown = new(SwipeDirection.Down);
    private readonly HudButton _button = new(DrivingAction.Chat, Symbol.Chat);
    private MultiplayerChat _window = null!;

    protected override bool WorksOnFoot => true;

    protected override void OnCreated()
    {
        _window = Object.Add(new MultiplayerChat());
        Hud.Places.LessonHint.Add(_swipeableDown.Holding(_lines));
        _swipeableDown.Swiped += _window.Open;
        Hud.Layout.Corner.Insert(0, _button);
        _chat.Received += Show;
    }

    protected override void OnDestroyed()
    {
        _chat.Received -= Show;
        _swipeableDown.RemoveFromParent();
    }

    protected override void OnFrame(VehicleController car)
    {
        if (Keys.WasPressed(DrivingAction.Chat))
            _window.Open();
        _swipeableDown.Visible = !_window.IsOpen && _lines.Children.Count > 0;
        _button.Show(null);
    }

    private void Show(ChatEntry entry)
    {
        if (_lines.Children.Count == Most)
            _lines.Remove(_lines.Children[0]);
        // Bright clouds are often behind it.
        var line = new HudPlate { MultiplayerChat.Show(entry) }.Pad(10, 6);
        _lines.Add(line);
        Invoke(line.RemoveFromParent, ShownSeconds);
    }
}

internal sealed class ChatStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Modes, AnswerKey)];

    private static void AnswerKey(GameHost game) =>
        game.Get<DrivingKeys>().Answer(DrivingAction.Chat, () => game.World.Find<ChatLines>() is not null, CancellationToken.None);
}
