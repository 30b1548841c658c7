using Movaria.Game.Driving;

namespace Movaria.Game.Looks.Customize.States;

/// <summary>Steers the front wheels of the sleeping car. A turn goes on after the screen has closed.</summary>
public sealed class WheelTurner(GameHost game)
{
    private const float STEER_TIME = 0.5f,
        FullLock = 36;

    private Guid _routine;

    /// <param name="steering">-1 to 1.</param>
    public void Turn(CarLooks car, float steering)
    {
        game.Dispatcher.StopCoroutine(_routine);
        _routine = game.Dispatcher.RunCoroutine(Steer(car, steering * FullLock));
    }

    private IEnumerator<Wait> Steer(CarLooks car, float to)
    {
        var clock = game.Get<Clock>();
        float from = car.ShownSteerAngle;
        for (float elapsed = 0; elapsed < STEER_TIME; elapsed += clock.RealDelta)
        {
            car.ShownSteerAngle = float.Lerp(from, to, elapsed / STEER_TIME);
            yield return Wait.NextFrame();
        }

        car.ShownSteerAngle = to;
    }
}
