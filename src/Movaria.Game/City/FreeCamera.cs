namespace Movaria.Game.City;

/// <summary>Flies its object: W A S D, E and Q for up and down, Shift to hurry, a drag to look around.</summary>
public sealed class FreeCamera : Component
{
    private const float Speed = 20,
        DegreesAPixel = .15f;

    [Inject]
    private Devices _devices;

    protected override void OnFrame()
    {
        if (_devices.IsDown(PointerButton.Primary))
        {
            var turn = _devices.PointerMove * DegreesAPixel;
            Transform.Angles = new Vector3(Math.Clamp(Degrees.Between(0, Transform.Angles.X) + turn.Y, -89, 89), Transform.Angles.Y + turn.X, 0);
        }

        var way =
            Transform.Forward * _devices.Axis(Key.S, Key.W)
            + Transform.Right * _devices.Axis(Key.A, Key.D)
            + Vector3.UnitY * _devices.Axis(Key.Q, Key.E);
        Transform.Position += way * Speed * (_devices.IsDown(Key.LeftShift) ? 5 : 1) * Time.RealDelta;
    }
}
