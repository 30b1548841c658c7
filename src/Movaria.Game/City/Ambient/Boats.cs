/*
 * Animates the boats of the city as pure functions of the time, without keeping any position from
 * frame to frame. OnStarted collects the moored props and cuts the rivers into stretches clear of
 * roads, with one more boat for each, drawn with the first moored boat's model. OnLateFrame rocks
 * the moored ones about their home and sends the others round an oval in their stretch. OnDisabled
 * takes the added boats out of the renderer again.
 */
using Movaria.City.Drawing;
using Movaria.Rendering;
using Movaria.Rendering.Scene;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Game.City.Ambient;

/// <summary>Moored boats rock on the water, and between each two bridges one goes round.</summary>
internal sealed class Boats : Component
{
    private const float Speed = 3,
        BridgeRoom = 17,
        ShortestRound = 40,
        LongestRound = 160,
        HalfWidth = 15;

    [Inject]
    private Renderer _renderer;
    private readonly List<(DrawnObject Boat, Curve Stretch)> _cruising = [];
    private PlacedProp[] _moored = [];
    private float _waterLevel;

    protected override void OnStarted()
    {
        var map = CityMap.Instance;
        _moored = [.. map.Scene.Props.Where(prop => prop.Model == "Boat")];
        // Boats that cruise borrow the model of a moored one, so without any there is nothing to
        // draw.
        if (_moored.Length == 0)
            return;

        _waterLevel = map.Places.WaterLevel;
        foreach (var stretch in map.Generated.Plan.Rivers.SelectMany(river => FreeStretches(river.Line, map.Network)))
            _cruising.Add((_renderer.Add(_moored[0].Shown.Model, Matrix4x4.Identity), stretch));
    }

    protected override void OnLateFrame()
    {
        float now = (float)Time.Now;
        // Rocking comes first in the product, so it happens about the boat's own origin before
        // Home places it. The Z of its home shifts the time, so that neighbours don't rock in
        // step.
        foreach (var boat in _moored)
            boat.Shown.Transform = Rocking(now + boat.Home.Translation.Z) * boat.Home;
        foreach (var (boat, stretch) in _cruising)
        {
            // Speed over half the length makes long rounds slower in angle: on 100 metres it is 3
            // / 50 = 0.06 radians a second, a round in about 105 seconds. The start's Z gives each
            // stretch its own phase.
            float angle = now * Speed / (stretch.Length / 2) + stretch.At(0).Z;
            var place = OnRound(stretch, angle);
            // The heading comes from a point slightly further on the same round, so the bow
            // follows the oval without a derivative.
            var ahead = OnRound(stretch, angle + .05f) - place;
            boat.Transform =
                Rocking(now) * Matrix4x4.CreateFromYawPitchRoll(MathF.Atan2(ahead.X, ahead.Z), -.04f, 0) * Matrix4x4.CreateTranslation(place);
        }
    }

    // Before the city frees their model.
    protected override void OnDisabled()
    {
        _cruising.ForEach(cruise => cruise.Boat.Remove());
        _cruising.Clear();
    }

    /// <summary>
    /// Walks the river in steps of 4 and closes a stretch at a road within BridgeRoom or at
    /// LongestRound. With the last bridged step at 16 and the next at 84, the length is 68 and the
    /// curve runs from 20 to 80, one step clear at both ends.
    /// </summary>
    private static IEnumerable<Curve> FreeStretches(Curve river, RoadNetwork roads)
    {
        float from = 0;
        for (float at = 0; at < river.Length; at += 4)
        {
            bool isBridged = roads.Index.Nearest(river.At(at), BridgeRoom) is not null;
            if (!isBridged && at - from < LongestRound)
                continue;
            if (at - from >= ShortestRound)
                yield return new Curve([river.At(from + 4), river.At((from + at) / 2), river.At(at - 4)]);
            // Moves on even if the stretch was too short to use, so under a bridge the start
            // follows along and the next stretch begins at the last bridged step.
            from = at;
        }
    }

    private Vector3 OnRound(Curve stretch, float angle)
    {
        // Sine runs along the stretch and cosine across it: angle 0 is half way along and 15 to
        // the side, a quarter turn later the boat is at the far end in midstream.
        var (sin, cos) = MathF.SinCos(angle);
        var across = Vector3.Cross(Vector3.UnitY, stretch.DirectionAt(stretch.Length / 2));
        return (stretch.At(stretch.Length * (1 + sin) / 2) + across * cos * HalfWidth) with { Y = _waterLevel + .1f };
    }

    private static Matrix4x4 Rocking(float time) =>
        Matrix4x4.CreateFromYawPitchRoll(MathF.Sin(time * .3f) * .04f, MathF.Sin(time * .9f) * .02f, MathF.Sin(time * 1.3f) * .05f)
        * Matrix4x4.CreateTranslation(0, MathF.Sin(time * 1.1f) * .06f, 0);
}
