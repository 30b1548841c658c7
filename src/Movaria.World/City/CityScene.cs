/*
 * Keeps the part of a generated city around the camera in the renderer. The constructor adds the
 * countryside and its trees, which stay, while Follow loads and drops chunks as the eye moves.
 * Each loaded chunk has a Loaded record of what it added, from which Unload removes exactly that.
 * ShowSignals copies the traffic's state to lights and barriers, and FollowDaylight switches the
 * lamps. Both remember the last state in a field, so that a chunk loaded later starts out matching
 * the others.
 */
using Movaria.City.Blocks;
using Movaria.City.Props;
using Movaria.City.Signs;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Junctions;

namespace Movaria.City;

/// <summary>Makes the drawn object of a parked car; answers null if no car shall stand there.</summary>
public delegate DrawnObject? CarMaker(ParkedCar car);

/// <summary>Puts a generated city into the renderer.</summary>
public sealed class CityScene
{
    private static readonly Vector3 Red = new(1, .05f, .025f),
        Amber = new(1, .42f, .03f),
        Green = new(.03f, .85f, .38f);

    /// <summary>
    /// What one chunk has put into the renderer. Models holds only the chunk's own meshes; prop
    /// models are shared through _models and must outlive it. Signals and Barriers point at objects
    /// that are also in Objects, so they need no removal of their own.
    /// </summary>
    private sealed record Loaded(
        List<DrawnObject> Objects,
        List<Model> Models,
        List<LocalLight> Lamps,
        List<Signal> Signals,
        List<(DrawnObject Shown, bool IsClosed)> Barriers
    );

    /// <summary>
    /// Left is a lane turning left from this arm, or null where there is none.
    /// </summary>
    private sealed record Signal(DrawnObject Shown, Junction Junction, Arm Arm, TurnLane? Left)
    {
        /// <summary>
        /// Null until first shown, so a newly loaded signal is always coloured by the next
        /// ShowSignals that finds a state for its junction.
        /// </summary>
        public (SignalColour Main, SignalColour Left)? Colours { get; set; }
    }

    private readonly Renderer _renderer;
    private readonly GeneratedCity _city;
    private readonly CarMaker? _makeCar;
    private readonly Dictionary<string, Model> _models;
    private readonly GpuTexture _lettering;
    private readonly Dictionary<CityChunk, Loaded> _loaded = [];
    private bool _lampsOn,
        _trainPasses;

    public CityScene(Renderer renderer, GeneratedCity city, CarMaker? makeCar = null)
    {
        (_renderer, _city, _makeCar) = (renderer, city, makeCar);
        _lettering = renderer.CreateTexture(SignAtlas.Size, SignAtlas.Size, city.Signs.Pixels);
        // Trees with three meshes get the two limits between their levels, 10 and 38; other props
        // get none.
        _models = PropModels
            .All()
            .ToDictionary(m => m.Key, m => renderer.AddModel(m.Value, m.Key.StartsWith("Tree") && m.Value.Length == 3 ? [10, 38] : []));
        renderer.Add(renderer.AddModel(city.Countryside), Matrix4x4.Identity).CastsShadow = false;
        // The returned objects are not kept, since country trees belong to no chunk and are not
        // unloaded.
        foreach (var tree in city.CountryTrees)
            AddProp(tree);
    }

    public int LoadedChunks => _loaded.Count;

    /// <summary>Loads chunks within the radius and drops those well outside it, at most a few a call so that no frame stalls.</summary>
    public void Follow(Vector3 eye, float radius, int mostAtOnce = 1)
    {
        var at = new Vector2(eye.X, eye.Z);
        // Copied to an array because Unload takes keys out of _loaded during the loop. The margin
        // of one chunk keeps a chunk at the edge from coming and going: with radius 500 it loads
        // below 500 and is dropped beyond 692.
        foreach (var chunk in _loaded.Keys.Where(c => Vector2.Distance(c.Centre, at) > radius + CityGenerator.ChunkSize).ToArray())
            Unload(chunk);
        // Nearest first, so when mostAtOnce holds some back, the gaps are farthest from the eye.
        // The limit is on loading alone.
        foreach (
            var chunk in _city
                .Chunks.Where(c => !_loaded.ContainsKey(c) && Vector2.Distance(c.Centre, at) < radius)
                .OrderBy(c => Vector2.Distance(c.Centre, at))
                .Take(mostAtOnce)
        )
            Load(chunk);
        _renderer.MirrorHeight = SurfaceUnder(eye);
    }

    /// <summary>Wet roads and water mirror at the height of what lies below the camera.</summary>
    private float SurfaceUnder(Vector3 eye)
    {
        var river = _city.Plan.ToRiver(new Vector2(eye.X, eye.Z));
        // Looks from a little below the eye, nearer to the road surface. A road found here wins
        // over the river, so on a bridge the mirror lies at the deck.
        var road = _city.Plan.Network.Index.Nearest(eye - new Vector3(0, 1.5f, 0), 25);
        if (road is { } near)
            return near.Lane.Curve.At(near.Along).Y;
        // With no road near, the water's height counts only within 40 of the river and while it is
        // nearly dry; otherwise the mirror lies at 0.
        return river < 40 && _renderer.Environment.Wetness < .05f ? BlockGround.WaterLevel : 0;
    }

    /// <summary>Lets traffic lights and level crossings show what the traffic obeys.</summary>
    public void ShowSignals(TrafficWorld traffic)
    {
        // Barriers are touched only when the state flips; chunks loaded in between set theirs in
        // Load. Open and closed barriers are separate props, and the one that does not fit the
        // state is hidden.
        if (_trainPasses != traffic.TrainPasses)
        {
            _trainPasses = traffic.TrainPasses;
            foreach (var part in _loaded.Values)
            foreach (var (shown, isClosed) in part.Barriers)
                shown.Visible = isClosed == _trainPasses;
        }
        foreach (var part in _loaded.Values)
        foreach (var signal in part.Signals)
        {
            // Without a state for the junction, the signal keeps what it shows.
            if (traffic.SignalsAt(signal.Junction) is not { } state)
                continue;
            // Where there is no left lane, the arrow counts as red.
            var now = (state.ColourOf(signal.Arm), signal.Left is null ? SignalColour.Red : state.ColourOf(signal.Left));
            // Spares six material changes per signal in the calls where nothing has switched.
            if (signal.Colours == now)
                continue;
            signal.Colours = now;
            Light(signal.Shown, "Signal", now.Item1, true);
            // The arrow matters only while the main light is red.
            Light(signal.Shown, "Arrow", now.Item2, now.Item1 == SignalColour.Red);
        }
    }

    /// <summary>
    /// Sets three materials whose names are joined from slots and lamp, such as SignalRed or
    /// ArrowGreen. The lamp that matches glows at six times its tint; the others keep .07 of
    /// theirs, and with isLit false all three are dark.
    /// </summary>
    private static void Light(DrawnObject signal, string slots, SignalColour colour, bool isLit)
    {
        void Lamp(string lamp, SignalColour shows, Vector3 tint) =>
            signal.Change(slots + lamp, m =>
                m with
                {
                    Albedo = tint * (isLit && colour == shows ? .8f : .07f),
                    Emission = isLit && colour == shows ? tint * 6 : Vector3.Zero,
                }
            );
        Lamp("Red", SignalColour.Red, Red);
        Lamp("Amber", SignalColour.Yellow, Amber);
        Lamp("Green", SignalColour.Green, Green);
    }

    /// <summary>Street lamps only cost anything after dusk.</summary>
    public void FollowDaylight()
    {
        _lampsOn = _renderer.Environment.Night > .25f;
        foreach (var lamp in _loaded.Values.SelectMany(l => l.Lamps))
            lamp.On = _lampsOn;
    }

    /// <summary>
    /// The chunk must not be loaded yet: a second record would replace the first, whose objects
    /// could then no longer be removed.
    /// </summary>
    private void Load(CityChunk chunk)
    {
        var part = new Loaded([], [], [], [], []);
        _loaded[chunk] = part;
        Show(part, castsShadow: false, 0, chunk.Ground);
        Show(part, castsShadow: false, 0, chunk.Markings);
        Show(part, castsShadow: true, 0, chunk.Structures);
        // The seed comes from the centre, so a chunk looks the same on each return: (96, -96)
        // gives 96 * 3 - 96 = 192.
        Show(part, castsShadow: true, new Buildings.Dice((int)chunk.Centre.X * 3 + (int)chunk.Centre.Y).Next(), chunk.Buildings, chunk.BuildingsFar);
        foreach (var prop in chunk.Props)
        {
            var shown = AddProp(prop);
            part.Objects.Add(shown);
            if (prop.Model.StartsWith("Barrier"))
            {
                part.Barriers.Add((shown, prop.Model == "BarrierClosed"));
                // ShowSignals acts only on a change, so the present state has to be applied here.
                shown.Visible = part.Barriers[^1].IsClosed == _trainPasses;
            }
            if (prop.Signal is not { } signal)
                continue;
            var left = signal.Junction.Turns.Find(turn => turn.FromArm == signal.Arm && turn.Direction == TurnDirection.Left);
            part.Signals.Add(new Signal(shown, signal.Junction, signal.Arm, left));
        }
        // Nothing is added when there is no maker or when it answers null.
        foreach (var car in chunk.ParkedCars)
            if (_makeCar?.Invoke(car) is { } shown)
                part.Objects.Add(shown);
        // Lamps above 6 with a range under 30 shine in a cone of 150 degrees, the others all
        // round.
        part.Lamps.AddRange(
            chunk.Lamps.Select(lamp =>
                _renderer.Add(
                    new LocalLight
                    {
                        Position = lamp.Position,
                        Colour = lamp.Colour,
                        Range = lamp.Range,
                        ConeAngle = lamp.Position.Y > 6 && lamp.Range < 30 ? 150 : 360,
                        On = _lampsOn,
                    }
                )
            )
        );
    }

    private void Unload(CityChunk chunk)
    {
        if (!_loaded.Remove(chunk, out var part))
            return;
        // Objects go before the models they are drawn from.
        foreach (var shown in part.Objects)
            shown.Remove();
        foreach (var model in part.Models)
            _renderer.Remove(model);
        foreach (var lamp in part.Lamps)
            _renderer.Remove(lamp);
    }

    /// <summary>
    /// The first level decides: if it is empty, nothing is added, whatever the others hold. A
    /// second level takes over at the limit 2.3.
    /// </summary>
    private void Show(Loaded part, bool castsShadow, float seed, params MeshData[] levels)
    {
        if (levels[0].Positions.Count == 0)
            return;
        var model = _renderer.AddModel(levels, levels.Length > 1 ? [2.3f] : []);
        part.Models.Add(model);
        var shown = _renderer.Add(model, Matrix4x4.Identity, seed);
        shown.CastsShadow = castsShadow;
        // Only meshes with such a slot get the lettering, which all chunks share.
        foreach (var slot in new[] { "ShopSign", "RoadSign" })
            if (model.Slots.Contains(slot))
                shown.SetTexture(slot, _lettering);
        part.Objects.Add(shown);
    }

    private DrawnObject AddProp(PropPlacement prop) => _renderer.Add(_models[prop.Model], prop.Transform, prop.Seed);
}
