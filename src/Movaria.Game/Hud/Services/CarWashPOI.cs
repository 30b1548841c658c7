using Movaria.City.Props;
using Movaria.Game.City.Effects;
using Movaria.Game.City.Respawn;
using Movaria.Game.Driving.Effects;
using Movaria.Game.Driving.Resources;
using Movaria.Game.States;

namespace Movaria.Game.Hud.Services;

/// <summary>A car wash. It holds the car under its spray for a few seconds, and lets it go whatever happens.</summary>
public sealed class CarWashPOI : PointOfInterest, IRespawnLimit
{
    /// <summary>Seconds in which the spray rises to its full strength, and again in which it ends.</summary>
    private const float INCREASE_SPEED = 3;

    private const float BurstsPerSecond = 36,
        PuffsPerSecond = 40;

    private double _reachedAt = double.MinValue;
    private EffectPool _drops = null!;
    private Smoke _mist = null!;

    public bool IsWashing { get; private set; }

    /// <summary>What was paid for is done here, not on the street.</summary>
    bool IRespawnLimit.CanRespawn => !IsWashing;

    /// <summary>Begins in the wash that was reached last; nothing happens before any was.</summary>
    public static void WashLocalCar() => LastReached?.Begin();

    public static bool IsAnyWashing => LastReached is { IsWashing: true };

    private static CarWashPOI? LastReached =>
        GameHost.Current.World.FindAll<CarWashPOI>().Where(wash => wash._reachedAt > double.MinValue).MaxBy(wash => wash._reachedAt);

    protected override void OnPointReached()
    {
        _reachedAt = Time.Now;
        Publish(Topics.PointsOfInterest.CAR_WASH_REACHED);
    }

    private void Begin()
    {
        if (!IsWashing)
            StartRoutine(Wash());
    }

    private IEnumerator<Wait> Wash()
    {
        if (PlayerCar is not { } car)
            yield break;

        PrepareSpray();
        IsWashing = true;
        using var hold = car.OnGrid.Take(UntilDestroyed);
        using var pedals = LevelManager.Instance.Driver.Alive?.ForcefulBraking.Take(UntilDestroyed);
        try
        {
            float drops = 0,
                puffs = 0;
            for (float washed = 0; washed < 2 * INCREASE_SPEED; washed += Time.Delta)
            {
                float strength = 1 - MathF.Abs(washed / INCREASE_SPEED - 1);
                for (drops += strength * BurstsPerSecond * Time.Delta; drops >= 1; drops--)
                    _drops.Play(Nozzle(), -Vector3.UnitY * 2);
                for (puffs += strength * PuffsPerSecond * Time.Delta; puffs >= 1; puffs--)
                    _mist.Puff(Nozzle() - Vector3.UnitY, -Vector3.UnitY, size: 0.9f, opacity: 0.5f, seconds: 1.2f);
                yield return Wait.NextFrame();
                if (!car.IsAlive)
                    yield break;
            }

            DirtManager.WashLocalCar();
        }
        finally
        {
            IsWashing = false;
        }

        // Along both sides and over the roof.
        Vector3 Nozzle()
        {
            var size = car.Design.Size;
            float across = Random.Shared.NextSingle() * 2 - 1;
            return car.Transform.ToWorld(
                new Vector3(
                    across * (size.Width / 2 + 0.35f),
                    size.Height + 0.9f - 0.9f * across * across,
                    float.Lerp(size.TailZ, size.NoseZ, Random.Shared.NextSingle())
                )
            );
        }
    }

    private void PrepareSpray()
    {
        if (_drops.IsAlive)
            return;

        _mist = Object.Add(new Smoke());
        _drops = Object.Add(
            new EffectPool
            {
                Look = new EffectLook(AmbientModels.Drops())
                {
                    Pieces = 16,
                    TimeTillReturned = 0.6f,
                    Room = new Vector3(0.3f, 0.1f, 0.3f),
                    Scatter = 1.6f,
                    Growth = 2.2f,
                },
                Size = 22,
            }
        );
    }
}
