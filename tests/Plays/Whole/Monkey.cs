using Movaria.Engine.Window;
using Movaria.Game.Hud.Keys;
using Movaria.Game.States;

namespace Movaria.Plays.Whole;

/// <summary>Does whatever a person could do with keys, mouse and gamepad, without any plan. It only never quits.</summary>
internal sealed class Monkey(Player player, int seed)
{
    private static readonly Key[] MenuKeys = [Key.Up, Key.Down, Key.Left, Key.Right, Key.Enter, Key.Enter, Key.Escape, Key.Tab, Key.Q, Key.E];
    private static readonly Key[] AllKeys = Enum.GetValues<Key>();
    private static readonly Key[] CarKeys = [.. DrivingBinding.All.Select(binding => binding.Key)];
    private static readonly PadButton[] Buttons = Enum.GetValues<PadButton>();
    private static readonly (int Width, int Height)[] Windows = [(1280, 720), (1024, 768), (2560, 1080), (640, 360), (1920, 1080)];

    private readonly Random _random = new(seed);

    /// <summary>Every name that has been on the screen.</summary>
    public HashSet<string> Seen { get; } = [];

    public Task Act()
    {
        if (player.Sees("ExitScreen"))
            return player.Press(Key.Escape, 0.3f);

        bool drives = LevelManager.Instance.CarLoaded && !GameStateManager.Instance.IsGarageState && !player.Game.Get<DrivingKeys>().IsSilent;
        return _random.Next(100) switch
        {
            < 60 when drives => Drive(),
            < 85 when drives => player.Press(Any(CarKeys)),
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
        var shown = player.Shown().ToList();
        Seen.UnionWith(shown.Select(element => element.Name).OfType<string>());
        var controls = shown.Where(element => element is ClickControl or { Focusable: true }).ToArray();
        return player.Click(controls.Length == 0 ? Somewhere() : player.PlaceIn(Any(controls), _random.NextSingle()));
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
