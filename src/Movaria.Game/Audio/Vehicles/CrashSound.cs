using Movaria.Game.Driving;
using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>Sheet metal that meets something: a scrape, a knock or a wreck, by what the car has felt.</summary>
internal sealed class CrashSound : OwnCarSound
{
    // One crash is many contacts. Within this time only a much harder one is heard again.
    private const float EchoSeconds = 0.35f;

    private double _lastTime;
    private float _lastBlow;

    protected override void OnStarted() => Car.Collided += OnCollided;

    private void OnCollided(VehicleCollision collision)
    {
        float blow = collision.SpeedChange;
        if (!IsHeard || (Time.Now - _lastTime < EchoSeconds && blow < 2 * _lastBlow))
            return;

        (_lastTime, _lastBlow) = (Time.Now, blow);
        float along = Vector3.Cross(collision.RelativeVelocity, collision.Normal).Length();
        var (sound, volume) = blow switch
        {
            >= 9 => (Crash_High_Speed_amp10, 1),
            >= 6 => (Crash_High_Speed_original, 0.75f),
            >= 2.5f => (Crash_Low_Speed_amp10, 0.6f + blow / 15),
            _ when along > 3 + 4 * blow => (Scrape, MathF.Min(1, 0.3f + along / 25)),
            _ => (Crash_Low_Speed_original, 0.35f + blow / 4),
        };
        AudioManager.Instance.Play(sound, manner: new() { RandomPitch = true, Volume = new AudioElementValues(volume) });
    }
}
