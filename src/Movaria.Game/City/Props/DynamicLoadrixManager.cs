using System.Runtime.InteropServices;
using Movaria.City.Drawing;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Physics;

namespace Movaria.Game.City.Props;

/// <summary>
/// Gives bodies to the props around the player, by distance alone, and says how far the small ones are seen. Of a
/// map's thirty thousand props a few dozen are solid at a time.
/// </summary>
public sealed class DynamicLoadrixManager : Manager<DynamicLoadrixManager>
{
    private const float Reach = 32,
        Slack = 6,
        StepLength = 2,
        CellSize = 32;

    [Inject]
    private PhysicsModule _physics;
    private readonly Dictionary<(int X, int Z), List<PlacedProp>> _cells = [];
    private readonly Dictionary<PlacedProp, DynamicObject> _solid = new(512);
    private readonly HashSet<PlacedProp> _cleared = [],
        _drivenOff = new(64);
    private DynamicObjectsPooling _pool = null!;
    private CityMap _map = null!;
    private Vector3 _lastFocus = Vector3.PositiveInfinity;
    private int? _quality;

    /// <summary>One step lower in a shared city, where there are more cars to draw.</summary>
    private static int Quality => Math.Max(0, LevelDetail.Current.Quality - (GameStateManager.Mode?.ID == GameStateID.Multiplayer ? 1 : 0));

    /// <summary>Only what is lower than a person ends early; trees, lamps and cars stay until they are too small to see.</summary>
    public void PrepareForScene()
    {
        _quality = Quality;
        float distance = new LevelDetail(_quality.Value).SmallProps;
        foreach (var prop in _map.Scene.Props)
        {
            if (prop.IsSmall)
                prop.Shown.DrawDistance = distance;
        }
    }

    /// <summary>Frees the kerbs around a place until <see cref="PutEverythingBack"/>.</summary>
    public void ClearParkedCars(Vector3 centre, float radius)
    {
        foreach (var car in _map.Scene.Props.Where(prop => prop.IsCar && Vector3.Distance(prop.Home.Translation, centre) < radius))
        {
            if (_solid.Remove(car, out var body))
                _pool.PutBack(body);
            car.Shown.Visible = false;
            _cleared.Add(car);
        }
    }

    /// <summary>Stands up what was knocked over, for a new attempt. Kerbs that were cleared stay so unless asked.</summary>
    public void PutEverythingBack(bool alsoClearedCars = false)
    {
        foreach (var body in _solid.Values)
            _pool.PutBack(body);
        _solid.Clear();
        _lastFocus = Vector3.PositiveInfinity;
        if (!alsoClearedCars)
            return;

        foreach (var car in _cleared)
            car.Shown.Visible = !_drivenOff.Contains(car);
        _cleared.Clear();
    }

    /// <summary>Stands in its place, and has no body.</summary>
    internal bool IsUntouched(PlacedProp prop) => prop.Shown.Visible && !_solid.ContainsKey(prop);

    internal void TakeAway(PlacedProp car)
    {
        _drivenOff.Add(car);
        car.Shown.Visible = false;
    }

    internal void BringBack(PlacedProp car)
    {
        _drivenOff.Remove(car);
        car.Shown.Visible = !_cleared.Contains(car);
    }

    protected override void OnCreated()
    {
        _map = CityMap.Instance;
        _pool = new DynamicObjectsPooling(Object, _map);
        foreach (var prop in _map.Scene.Props)
        {
            if (!_pool.IsSolid(prop))
                continue;

            var cell = CellOf(prop.Home.Translation);
            if (!_cells.TryGetValue(cell, out var props))
                _cells[cell] = props = [];
            props.Add(prop);
        }

        StockBodies();
        Log.Info("Dynamic Objects Pooling initialized");
        Rehearsal.Run(_physics.World);
    }

    protected override void OnFixedStep()
    {
        // A change made in the pause menu is taken when the game goes on.
        if (_quality != Quality)
            PrepareForScene();

        var (focus, eye) = (_map.Focus, _map.Eye);
        if (Vector3.DistanceSquared(focus, _lastFocus) >= StepLength * StepLength)
        {
            _lastFocus = focus;
            ReleaseFarOnes(focus);
            GiveBodies(focus);
        }

        float speed = _map.Player?.Velocity.Length() ?? 0;
        foreach (var body in _solid.Values)
        {
            body.Expect(speed);
            body.Age(Time.Delta, eye);
        }
    }

    private static (int X, int Z) CellOf(Vector3 point) => ((int)MathF.Floor(point.X / CellSize), (int)MathF.Floor(point.Z / CellSize));

    /// <summary>Makes as many bodies of each model as there are at most in three by three cells. No more are ever in reach at once.</summary>
    private void StockBodies()
    {
        var counts = new Dictionary<string, int>();
        foreach (var (x, z) in _cells.Keys)
        {
            counts.Clear();
            for (int i = 0; i < 9; i++)
            {
                if (!_cells.TryGetValue((x - 1 + i % 3, z - 1 + i / 3), out var props))
                    continue;

                foreach (var prop in props)
                    _pool.StockFor(prop, ++CollectionsMarshal.GetValueRefOrAddDefault(counts, prop.Model, out _));
            }
        }
    }

    private void ReleaseFarOnes(Vector3 focus)
    {
        foreach (var (prop, body) in _solid)
        {
            var home = prop.Home.Translation;
            // What lies about is stood up again only where nobody sees it.
            if (Vector3.Distance(home, focus) < Reach + Slack || body.IsLoose && _map.IsInSight(home))
                continue;

            _solid.Remove(prop);
            _pool.PutBack(body);
        }
    }

    private void GiveBodies(Vector3 focus)
    {
        var (low, high) = (CellOf(focus - new Vector3(Reach)), CellOf(focus + new Vector3(Reach)));
        for (int x = low.X; x <= high.X; x++)
        for (int z = low.Z; z <= high.Z; z++)
        {
            if (!_cells.TryGetValue((x, z), out var props))
                continue;

            foreach (var prop in props)
            {
                if (Vector3.Distance(prop.Home.Translation, focus) < Reach && IsUntouched(prop))
                    _solid[prop] = _pool.Take(prop);
            }
        }
    }
}
