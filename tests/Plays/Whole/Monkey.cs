using Movaria.Engine.Window;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.States;

namespace Movaria.Plays.Whole;

/// <summary>Does whatever a person could do with keys, mouse and gamepad, without any plan. It only never quits.</summary>
internal sealed class Monkey(Player player)
{
    private static readonly Key[] MenuKeys =
    [
        Key.Up,
        Key.Down,
        Key.Left,
        Key.Right,
        Key.Enter,
        Key.Space,
        Key.Escape,
        Key.S,
        Key.D,
        Key.Tab,
        Key.Q,
        Key.E,
    ];
    private static readonly Key[] AllKeys = Enum.GetValues<Key>();
    private static readonly Key[] CarKeys = [.. DrivingBinding.All.Where(binding => !binding.IsOptional).Select(binding => binding.Key)];
    private static readonly PadButton[] Buttons = Enum.GetValues<PadButton>();
    private static readonly (int Width, int Height)[] Windows = [(1280, 720), (1024, 768), (2560, 1080), (640, 360), (1920, 1080)];

    private readonly Random _random = Chance.Of("monkey");
    private readonly Dictionary<string, int> _clicks = [];

    public Task Act()
    {
        if (UIManager.Instance.CurrentScreen is ExitScreen)
            return player.Press(Key.Escape, 0.3f);

        bool drives = LevelManager.Instance.CarLoaded && !GameStateManager.Instance.IsGarageState && !player.Game.Get<DrivingKeys>().IsSilent;
        return _random.Next(100) switch
        {
            < 60 when drives => Drive(),
            < 85 when drives => player.Press(Any(CarKeys)),
            < 87 when drives => player.Press(Key.Escape),
            < 40 => ClickSomeControl(),
            < 70 => player.Press(Any(MenuKeys)),
            < 78 => player.Wait(_random.NextSingle()),
            < 88 => player.Press(Any(Buttons)),
            < 92 => player.Press(Any(AllKeys)),
            < 94 => player.Click(Somewhere(), _random.Next(3) == 0 ? PointerButton.Secondary : PointerButton.Primary, _random.Next(1, 3)),
            < 96 => player.Drag(Somewhere(), Somewhere()),
            < 98 => player.TurnWheel(_random.Next(-4, 5)),
            < 99 => player.Type(Any(["a", "Z9", " ", "ß語", "[b]", "{0}"])),
            _ => Resize(),
        };
    }

    private async Task Drive()
    {
        var pedal = _random.Next(5) == 0 ? Key.S : Key.W;
        player.Hold(pedal);
        if (_random.Next(4) == 0)
            player.Move(PadAxis.LeftX, _random.NextSingle() * 2 - 1);
        await player.Wait(_random.NextSingle() * 2);
        player.Move(PadAxis.LeftX, 0);
        await player.Press(Any([Key.A, Key.D]), _random.NextSingle() * 0.5f);
        player.Release(pedal);
    }

    private Task ClickSomeControl()
    {
        var scope = player.Game.Get<UiRoot>().InputScope;
        var controls = player.Shown().Where(element => element is ClickControl or { Focusable: true }).ToArray();
        if (controls.Length == 0)
            return player.Click(Somewhere());

        // The bright button draws the eye, and so does what is new. Both lead deeper into the game than chance would.
        var drawn = _random.Next(4) switch
        {
            0 => Array.FindLast(controls, control => control is Button { Kind: ButtonKind.Primary } && control.IsInside(scope)),
            1 => controls
                .Where(control => control.Name is not null && control.IsInside(scope))
                .MinBy(control => _clicks.GetValueOrDefault(control.Name!)),
            _ => null,
        };
        var chosen = drawn ?? Any(controls);
        if (chosen.Name is { } name)
            _clicks[name] = _clicks.GetValueOrDefault(name) + 1;
        return player.Click(player.PlaceIn(chosen, _random.NextSingle()));
    }

    private Task Resize()
    {
        var (width, height) = Any(Windows);
        player.Game.Get<Display>().Resize(width, height);
        return player.Wait(0.1f);
    }

    private Vector2 Somewhere()
    {
        var size = player.Game.Get<Display>().Size;
        return new Vector2(_random.Next(size.Width), _random.Next(size.Height));
    }

    private T Any<T>(T[] things) => things[_random.Next(things.Length)];
}
