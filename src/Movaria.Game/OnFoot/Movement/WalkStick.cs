using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.OnFoot.Movement;

/// <summary>Moves the player's own character. It is on the walker beside his <see cref="CharacterCapsule"/>.</summary>
public interface IWalkerController : IComponent;

/// <summary>Where the player wants to walk: by keys, gamepad or the stick on the screen.</summary>
public sealed class WalkStick(DrivingKeys keys, Joystick onScreen)
{
    /// <summary>A key takes this long from standing to running: a tap is a step.</summary>
    private const float KeySeconds = 0.7f;

    private Vector2 _keyed;

    /// <summary>Right and forward, never longer than 1. Ask it once a frame.</summary>
    public Vector2 Read(float delta)
    {
        var pressed = keys.WalkKeys;
        float most = delta / KeySeconds;
        // Letting go stops at once.
        _keyed = pressed == default ? default : _keyed + Vector2.Clamp(Vector2.Normalize(pressed) - _keyed, new Vector2(-most), new Vector2(most));
        var stick = _keyed + keys.WalkStick + onScreen.Value;
        return stick.Length() > 1 ? Vector2.Normalize(stick) : stick;
    }
}
