using System.Globalization;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;
using Movaria.Roads.Description;

namespace Movaria.City.Drawing;

/// <summary>
/// A generated city in the renderer. All of it is there all the time: the renderer picks the detail by distance and
/// dissolves what gets too small, so nothing has to be fetched while driving.
/// </summary>
public sealed class CityScene(Renderer renderer, GeneratedCity city, CityModels models) : IDisposable
{
    private const int PropsAtOnce = 1000;
    private static readonly string[] SpeedSigns = ["SignLimit", "FrenchLimit", "RoundLimit"];

    /// <summary>Metres. From farther off, a street's markings, wear and fallen leaves are thinner than a pixel, and mostly behind something.</summary>
    private const float MarkingsInSight = 500;

    /// <summary>The same where there are no houses: on an open road one sees the lines far ahead.</summary>
    private const float OpenMarkingsInSight = 1200;

    /// <summary>From farther off the banks hide the water.</summary>
    private const float RiverInSight = 70;

    private readonly List<DrawnObject> _surfaces = [];
    private readonly List<(DrawnObject Near, DrawnObject? Far)> _land = [];
    private readonly List<PlacedProp> _props = [];
    private readonly List<LocalLight> _lamps = [];
    private Occluder[] _houses = [];

    /// <summary>Street furniture, trees and parked cars.</summary>
    public IReadOnlyList<PlacedProp> Props => _props;

    /// <summary>How many of the parked cars stand there, 0 to 1. Set it before the upload.</summary>
    public float ParkedCarShare { get; init; } = 1;

    public SignalLamps Signals { get; } = new(renderer);

    /// <summary>Hands the city to the renderer in pieces of a few milliseconds, and tells the share that is done.</summary>
    public IEnumerable<float> Upload()
    {
        foreach (var _ in models.Upload())
            yield return 0;
        renderer.Environment.Ridges = RidgesOf(city.Plan.Map);
        renderer.Add(_houses = [.. city.Chunks.SelectMany(chunk => chunk.Occluders).Select(OccluderOf)]);
        foreach (var tile in city.Land)
            _land.Add((Show(castsShadow: false, 0, tile.Surface)!, Show(castsShadow: false, 0, tile.Coarse)));
        for (var i = 0; i < _land.Count; i++)
            ShowLand(i, isNear: true);
        foreach (var trees in ByNeighbourhood(city.CountryTrees, 256).Chunk(PropsAtOnce))
        {
            yield return 0;
            foreach (var tree in trees)
                Add(tree);
        }
        for (var i = 0; i < city.Chunks.Count; i++)
        {
            var (chunk, done) = (city.Chunks[i], i / (float)city.Chunks.Count);
            Show(castsShadow: false, 0, chunk.Ground);
            if (Show(castsShadow: false, 0, chunk.Markings) is { } markings)
                markings.DrawDistance = chunk.Colliders.Count > 0 ? MarkingsInSight : OpenMarkingsInSight;
            Show(castsShadow: true, 0, chunk.Structures);
            Show(castsShadow: true, new Dice((int)chunk.Centre.X * 3 + (int)chunk.Centre.Y).Next(), chunk.Buildings);
            Furnish(chunk);
            yield return done;
        }
    }

    /// <summary>For things that move about and have no place of their own.</summary>
    public Model ModelOf(string prop) => models.PropOf(prop);

    /// <summary>Draws a tile of the land in all its detail, or as it looks from afar.</summary>
    public void ShowLand(int tile, bool isNear)
    {
        // The scene may have ended, and squares far from all roads have one form only.
        if (tile < _land.Count && _land[tile] is (var near, { } far))
            (near.Visible, far.Visible) = (isNear, !isNear);
    }

    public bool ShowsLandInDetail(int tile) => _land[tile].Near.Visible;

    /// <summary>Wet roads and water mirror at the height of what lies below the camera.</summary>
    public void MirrorUnder(Vector3 eye)
    {
        // There is one mirror: a wet road needs it more than the river.
        var isWet = renderer.Environment.Wetness > .05f;
        renderer.MirrorShare = isWet ? 0 : Easing.Smooth(RiverInSight, RiverInSight * .6f, city.Plan.ToRiver(new Vector2(eye.X, eye.Z)));
        renderer.MirrorHeight =
            !isWet ? city.Plan.WaterLevel
            : city.Plan.Network.Index.Nearest(eye - new Vector3(0, 1.5f, 0), 25) is { } road ? road.Lane.Curve.At(road.Along).Y
            : 0;
    }

    /// <summary>Street lamps only cost anything while they are on. Those in tunnels always are.</summary>
    public void SwitchLamps(bool areOn)
    {
        foreach (var lamp in _lamps)
            lamp.On = areOn || lamp.IsUnderRoof;
        Signals.SwitchHalos(areOn);
        renderer.ShowFromAfar(areOn ? _lamps.FindAll(lamp => !lamp.IsUnderRoof) : []);
    }

    /// <param name="figureFor">What a sign shows for a limit in km/h.</param>
    public void LetterSpeedSigns(Func<int, int> figureFor)
    {
        foreach (var kind in SpeedSigns)
        foreach (var sign in _props.Where(prop => prop.Model.StartsWith(kind, StringComparison.Ordinal)))
        {
            // The end of all limits has no figure.
            if (
                int.TryParse(sign.Model.AsSpan(kind.Length), CultureInfo.InvariantCulture, out var limit)
                && kind + figureFor(limit) is var other
                && city.PropModels.ContainsKey(other)
                && models.PropOf(other) is var model
                && model != sign.Shown.Model
            )
                sign.ShowAs(renderer.Add(model, sign.Home));
        }
    }

    public void Dispose()
    {
        renderer.Remove(_houses);
        _surfaces.ForEach(surface => surface.Remove());
        _props.ForEach(prop => prop.Shown.Remove());
        // Not a second time: by then the far lamps may be those of the next visit.
        if (_lamps.Count > 0)
            SwitchLamps(areOn: false);
        _lamps.ForEach(renderer.Remove);
        _surfaces.Clear();
        _land.Clear();
        _props.Clear();
        _lamps.Clear();
    }

    private static Occluder OccluderOf(BuildingCollider house) =>
        new(house.Footprint.A, house.Footprint.B, house.Footprint.C, house.Footprint.D, house.Foot, house.Height);

    private static Vector4 RidgesOf(MapDescription map)
    {
        var (sin, cos) = map.Sea is { } sea ? MathF.SinCos(float.DegreesToRadians(sea.Towards)) : default;
        return map.Land?.Cover switch
        {
            LandCover.Alpine => new(2.2f, 0, sin, cos),
            LandCover.Desert => new(.8f, 1, sin, cos),
            LandCover.Prairie => new(.4f, 0, sin, cos),
            _ => new(1.3f, 0, sin, cos),
        };
    }

    /// <summary>Square by square, row after row: the renderer rules out together what was added together.</summary>
    private static IEnumerable<PropPlacement> ByNeighbourhood(IEnumerable<PropPlacement> props, float metres) =>
        props.OrderBy(prop => (int)MathF.Floor(prop.Transform.M43 / metres) * 1024 + (int)MathF.Floor(prop.Transform.M41 / metres));

    private void Furnish(CityChunk chunk)
    {
        var firstLamp = _lamps.Count;
        foreach (var lamp in chunk.Lamps)
            _lamps.Add(
                renderer.Add(
                    new LocalLight
                    {
                        Position = lamp.Position,
                        Colour = lamp.Colour,
                        Range = lamp.Range,
                        ConeAngle = lamp.ConeAngle,
                        Halo = lamp.Halo,
                        IsUnderRoof = lamp.IsInTunnel,
                        On = lamp.IsInTunnel,
                    }
                )
            );
        foreach (var placement in ByNeighbourhood(chunk.Props, 48))
        {
            var prop = Add(placement);
            Signals.Add(placement, prop.Shown);
            if (placement.Model is "Lamp" or "Lantern")
                prop.Light = LampOver(placement.Transform.Translation, firstLamp);
        }
        foreach (var car in chunk.ParkedCars)
        {
            // The seed gives the car its colour, too: by itself it would leave out whole colours.
            if (!car.IsLorry && car.Seed * 7919 % 1 >= ParkedCarShare)
                continue;
            var (model, shown) = models.Fleet.Park(car);
            _props.Add(new PlacedProp(model, shown) { IsCar = true });
        }
    }

    private LocalLight? LampOver(Vector3 foot, int first)
    {
        var index = _lamps.FindIndex(first, lamp => lamp.Halo > 0 && Vector3.DistanceSquared(lamp.Position with { Y = foot.Y }, foot) < 10);
        return index < 0 ? null : _lamps[index];
    }

    private PlacedProp Add(PropPlacement placement)
    {
        _props.Add(new PlacedProp(placement.Model, renderer.Add(models.PropOf(placement.Model), placement.Transform, placement.Seed)));
        return _props[^1];
    }

    private DrawnObject? Show(bool castsShadow, float seed, PackedModel packed)
    {
        if (models.Of(packed) is not { } model)
            return null;
        var shown = renderer.Add(model, Matrix4x4.Identity, seed);
        shown.CastsShadow = castsShadow;
        shown.SetTexture("ShopSign", models.Lettering);
        shown.SetTexture("RoadSign", models.Lettering);
        _surfaces.Add(shown);
        return shown;
    }
}
