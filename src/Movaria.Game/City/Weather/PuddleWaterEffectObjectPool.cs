/*
 * Keeps the splashes and what sets them off on one object, so destroying that object ends both.
 * MakeItSplash creates it, OnCreated fills it, and from then on PuddleWater calls PlayEffect for
 * each wheel that hits a puddle.
 */
using Movaria.City.Props;
using Movaria.Game.Audio;
using Movaria.Game.City.Effects;
using Movaria.Game.Options;

namespace Movaria.Game.City.Weather;

/// <summary>The splashes of a rainy level.</summary>
public sealed class PuddleWaterEffectObjectPool : Manager<PuddleWaterEffectObjectPool>
{
    public const string PUDDLE_WATER_OBJECT_POOL = "PuddleEffectObjectPool";

    private const int PoolSize = 5;

    private static readonly AudioElement Sound = new(AudioCategoryID.Ambient, "city/splash") { Pitch = new(1, .85f, 1.2f) };

    private EffectPool _pool = null!;

    public int InUse => _pool.InUse;

    public static void MakeItSplash()
    {
        // A restart in the rain calls this again; the splashes that are there stay, with the
        // detail level read when they were made.
        if (InstanceOrNull is null)
            GameHost.Current.World.Create(PUDDLE_WATER_OBJECT_POOL).Add(new PuddleWaterEffectObjectPool());
    }

    public void PlayEffect(Vector3 place, Vector3 velocity) => _pool.Play(place, velocity);

    protected override void OnCreated()
    {
        var splash = new EffectLook(AmbientModels.Drops())
        {
            Pieces = LevelDetail.Current.SplashDrops,
            TimeTillReturned = .7f,
            Room = new Vector3(.15f, 0, .15f),
            Scatter = 1.3f,
            Growth = 1.6f,
            Sound = Sound,
        };
        // Set before PuddleWater is added, because its steps play into this pool.
        _pool = Object.Add(new EffectPool { Look = splash, Size = PoolSize });
        Object.Add(new PuddleWater { Pool = this });
    }
}
