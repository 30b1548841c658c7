/*
 * Listens for props that are hit and picks one of three effect pools by the prop's model name.
 * Paper and splinters are a single burst that takes on the player's velocity, while a hydrant
 * starts a routine that plays one water burst after another. Each pool has a fixed size, so many
 * hits at once show fewer effects.
 */
using Movaria.City.Props;
using Movaria.Game.City.Props;

namespace Movaria.Game.City.Effects;

/// <summary>What flies when a prop is run over: paper out of bins and boxes, water out of a hydrant, else splinters.</summary>
public sealed class PropDebris : Component
{
    /// <summary>
    /// A hydrant gives 6 / .25 = 24 gushes.
    /// </summary>
    private const float SpoutSeconds = 6,
        GushInterval = .25f;

    private EffectPool _splinters = null!,
        _paper = null!,
        _water = null!;

    public int InUse => _splinters.InUse + _paper.InUse + _water.InUse;

    protected override void OnCreated()
    {
        var splinters = new EffectLook(AmbientModels.Leaves(new Vector3(.3f), size: .5f))
        {
            Pieces = 14,
            TimeTillReturned = 1.3f,
            Scatter = 3,
            Spin = 9,
        };
        var paper = new EffectLook(AmbientModels.Leaves(new Vector3(.75f), size: 1.8f))
        {
            // Ten sheets with a drag of 4 soon lose their push and sink at about 2.5 m/s.
            Pieces = 10,
            Scatter = 7,
            Drag = 4,
            Spin = 4,
        };
        var water = new EffectLook(AmbientModels.Drops())
        {
            Pieces = 14,
            TimeTillReturned = 1.7f,
            Room = new Vector3(.05f, .9f, .05f),
            Scatter = .8f,
            Growth = 2.5f,
        };
        _splinters = Object.Add(new EffectPool { Look = splinters, Size = 3 });
        _paper = Object.Add(new EffectPool { Look = paper, Size = 3 });
        // Gushes last 1.7 s and start every .25 s, so one hydrant keeps about seven in play; two
        // at once have to share the eight.
        _water = Object.Add(new EffectPool { Look = water, Size = 8 });
        Listen(DynamicObject.OnHit, OnHit);
    }

    private void OnHit(DynamicObject hit)
    {
        // Passes over cars, and hits that have no prop.
        if (hit.Prop is not { IsCar: false } prop)
            return;

        // Home is where the prop was placed, so the debris starts there even if the prop has
        // already been knocked away.
        var (foot, push) = (prop.Home.Translation, CityMap.Instance.Player?.Velocity ?? Vector3.Zero);
        if (prop.Model == "Hydrant")
            StartRoutine(Spout(foot));
        else if (prop.Model is "Bin" or "NewsBox" or "Mailbox" or "RedMailbox" or "Letterbox" or "Dumpster")
            _paper.Play(foot + Vector3.UnitY, push + Vector3.UnitY * 12);
        else
            _splinters.Play(foot + Vector3.UnitY * .6f, push * .8f + Vector3.UnitY * 5);
    }

    private IEnumerator<Wait> Spout(Vector3 foot)
    {
        for (float seconds = 0; seconds < SpoutSeconds; seconds += GushInterval)
        {
            // The jet weakens evenly from 11 m/s towards 6: after 3 s it is at 8.5.
            _water.Play(foot, Vector3.UnitY * float.Lerp(11, 6, seconds / SpoutSeconds));
            yield return Wait.Seconds(GushInterval);
        }
    }
}
