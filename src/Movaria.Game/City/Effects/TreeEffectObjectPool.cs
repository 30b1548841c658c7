/*
 * Keeps two effect pools that differ only in the colour of their pieces, and picks one by the
 * tree's material slots. Each call plays several bursts in a ring at crown height around the
 * trunk, without any starting push, so the pieces spread by scatter alone and sink slowly.
 */
using Movaria.City.Drawing;
using Movaria.City.Props;
using Movaria.Game.Audio;

namespace Movaria.Game.City.Effects;

/// <summary>The leaves and petals that all trees of a level share.</summary>
public sealed class TreeEffectObjectPool : Component
{
    /// <summary>
    /// Six bursts serve two trees of a kind at once; a third gets none until some have ended.
    /// </summary>
    private const int CommonPoolSizeThisPrefab = 6,
        HowManyEffectsToSpawn = 3;
    private const float SpawnRadius = 1.6f,
        CrownHeight = 3.6f;

    private static readonly AudioElement Rustle = new(AudioCategoryID.Ambient, "city/leaves") { Pitch = new(1, .8f, 1.2f) };

    private EffectPool _leaves = null!,
        _petals = null!;

    public int InUse => _leaves.InUse + _petals.InUse;

    public void SpawnEffects(PlacedProp tree)
    {
        var pool = tree.Shown.Model.Slots.Contains("Blossom") ? _petals : _leaves;
        for (int i = 0; i < HowManyEffectsToSpawn; i++)
        {
            // Each burst gets its own third of the circle and a random angle within it: i = 1 with
            // a random .5 gives half a turn. So they never all fall on one side.
            var (sin, cos) = MathF.SinCos((i + Random.Shared.NextSingle()) * MathF.Tau / HowManyEffectsToSpawn);
            pool.Play(tree.Home.Translation + new Vector3(sin * SpawnRadius, CrownHeight, cos * SpawnRadius), Vector3.Zero);
        }
    }

    protected override void OnCreated() => (_leaves, _petals) = (PoolOf(new Vector3(.16f, .3f, .04f)), PoolOf(new Vector3(.95f, .55f, .66f)));

    private EffectPool PoolOf(Vector3 colour)
    {
        var look = new EffectLook(AmbientModels.Leaves(colour))
        {
            Pieces = 24,
            Room = new Vector3(1.5f, .9f, 1.5f),
            Scatter = 4,
            Drag = 7,
            Spin = 3.5f,
            Sound = Rustle,
        };
        return Object.Add(new EffectPool { Look = look, Size = CommonPoolSizeThisPrefab });
    }
}
