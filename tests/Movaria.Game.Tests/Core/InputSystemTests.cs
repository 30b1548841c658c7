using Movaria.Game.Core;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Core;

public sealed class InputSystemTests : IDisposable
{
    private readonly GameHost _game = GameSetup.Create();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TheHeldMouseButtonIsTheFirstTouch()
    {
        Assert.Equal(default, After(input => input.MouseMoved(new(10, 20))).Touch1);

        var down = After(input => input.MouseDown(PointerButton.Primary));
        Assert.Equal((true, new Vector2(10, 20)), (down.TouchPress1.WasPressed, down.TouchPos1));
        Assert.Equal(new Vector2(5, 0), After(input => input.MouseMoved(new(15, 20))).Touch1.Delta);

        var up = After(input => input.MouseUp(PointerButton.Primary));
        Assert.Equal((true, Vector2.Zero), (up.TouchPress1.WasReleased, up.TouchPos1));
    }

    [Fact]
    public void TheSecondFingerTakesThePlaceOfTheFirstWithoutALeap()
    {
        After(input => input.FingerDown(1, new(100, 100)));
        Assert.Equal(new Vector2(500, 100), After(input => input.FingerDown(2, new(500, 100))).TouchPos2);

        var oneLeft = After(input => input.FingerUp(1, new(100, 100)));
        Assert.Equal((new Vector2(500, 100), Vector2.Zero), (oneLeft.TouchPos1, oneLeft.Touch1.Delta));
        Assert.True(oneLeft.TouchPress2.WasReleased);
        Assert.True(After(input => input.FingerUp(2, new(500, 100))).TouchPress1.WasReleased);
    }

    [Fact]
    public void AKeyIsNewOnlyInItsFirstFrame()
    {
        After(input => input.KeyDown(Key.Escape));
        Assert.Equal(new(IsPressed: true, WasPressed: true, WasReleased: false), _game.Get<InputSystem>().Keyboard.Escape);
        After(input => input.WheelTurned(Vector2.UnitY));
        var keyboard = _game.Get<InputSystem>().Keyboard;
        Assert.Equal(new(IsPressed: true, WasPressed: false, WasReleased: false), keyboard.Escape);
        Assert.Equal((Vector2.UnitY, default), (keyboard.Scroll, keyboard.LeftArrow));
    }

    private InputSystem.TouchControlsActions After(Action<InputModule> act)
    {
        var input = _game.Get<InputModule>();
        input.Later(() => act(input));
        _game.Step();
        return _game.Get<InputSystem>().TouchControls;
    }
}
