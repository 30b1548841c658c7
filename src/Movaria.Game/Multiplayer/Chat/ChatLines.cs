using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Hud.Buttons;

namespace Movaria.Game.Multiplayer.Chat;

/// <summary>Shows what others write for some seconds, while driving, and opens the chat: by its key, its button, or a swipe down over the lines.</summary>
internal sealed class ChatLines() : PanelKey(DrivingAction.Chat, Symbol.Chat, new MultiplayerChat())
{
    private const float ShownSeconds = 8;
    private const int Most = 4;

    [Inject]
    private TextChatManager _chat;

    private readonly Column _lines = new Column(Space.Xs).Wide(420).Named("ChatLines");
    private readonly Swipeable _swipeableDown = new(SwipeDirection.Down);

    protected override void OnCreated()
    {
        base.OnCreated();
        Hud.Places.LessonHint.Add(_swipeableDown.Holding(_lines));
        _swipeableDown.Swiped += Panel.Open;
        _chat.Received += Show;
    }

    protected override void OnDestroyed()
    {
        _chat.Received -= Show;
        _swipeableDown.RemoveFromParent();
    }

    protected override void OnFrame(VehicleController car)
    {
        base.OnFrame(car);
        _swipeableDown.Visible = !Panel.IsOpen && _lines.Children.Count > 0;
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

internal sealed class ChatAnswer() : KeyAnswer(game => game.World.Find<ChatLines>() is not null, DrivingAction.Chat);
