using Movaria.Game.Core;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Core;

public sealed class InputBlockTests : IDisposable
{
    private static readonly Vector2 Middle = new(640, 360);

    private readonly GameHost _game = GameSetup.Create();
    private readonly List<string> _heard = [];
    private readonly InputModule _input;
    private readonly RaycastHandler _blocker;

    public InputBlockTests()
    {
        _input = _game.Get<InputModule>();
        _blocker = RaycastHandler.InitGO();
        var root = _game.Get<UiRoot>();
        root.BackRequested += () => _heard.Add("back");
        root.Focus.Set(Show("menu", ScreenDepth.Menu).Content);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ABlockKeepsMouseKeysAndPadAwayAndOneUnblockEndsAll()
    {
        _blocker.DisableGlobalRaycast();
        Assert.Equal("menu menu menu back", TryEverything());
        _game.Step();
        _blocker.DisableGlobalRaycastInstant();
        Assert.Equal("", TryEverything());

        _blocker.EnableGlobalRaycast();
        Assert.Equal("menu menu menu back", TryEverything());
    }

    [Fact]
    public void UnblockingCancelsABlockThatIsStillToCome()
    {
        _blocker.DisableGlobalRaycast();
        _blocker.DisableGlobalRaycast();
        _blocker.EnableGlobalRaycast();
        _game.Step();

        Assert.Equal("menu menu menu back", TryEverything());
    }

    [Fact]
    public void APressFromBeforeTheBlockDoesNotBecomeAClick()
    {
        _input.MouseMoved(Middle);
        _input.MouseDown(PointerButton.Primary);
        _blocker.DisableGlobalRaycastInstant();
        _input.MouseUp(PointerButton.Primary);

        Assert.Empty(_heard);
    }

    [Fact]
    public void OnlyTheLoadingScreenGetsInputAndItsEndEndsTheBlock()
    {
        _blocker.DisableGlobalRaycastInstant();
        var loading = Show("loading", ScreenDepth.Loading);
        Assert.Equal("loading", TryEverything());

        loading.Object.Active = false;
        _game.Step();
        Press(Key.Down);
        Assert.Equal("menu menu menu back", TryEverything());
    }

    private Screen Show(string name, ScreenDepth depth)
    {
        var button = new Button(name).OnClick(() => _heard.Add(name)).Pin(Anchor.Center);
        var screen = _game.World.Create(name).Add(new Screen { Content = button, Depth = depth });
        _game.Step();
        return screen;
    }

    /// <summary>Enter, the pad's button, a click and Escape; answers who heard them.</summary>
    private string TryEverything()
    {
        _heard.Clear();
        Press(Key.Enter);
        _input.PadDown(PadButton.South);
        _input.PadUp(PadButton.South);
        _input.MouseMoved(Middle);
        _input.MouseDown(PointerButton.Primary);
        _input.MouseUp(PointerButton.Primary);
        Press(Key.Escape);
        return string.Join(' ', _heard);
    }

    private void Press(Key key)
    {
        _input.KeyDown(key);
        _input.KeyUp(key);
    }
}
