/*
 * Builds the ground, the water and the wild trees round a town from its plan; Make runs the
 * constructor, then cuts the finished mesh into tiles and returns the trees with them. Land
 * samples Height on a grid that Spread makes finer near the town, leaves out cells under the
 * streets, plants trees and then recolours and smooths all vertices made so far. The town's edge
 * and the water are added after that, because they must keep their own colours and normals. Height
 * and Noise depend only on the place and the plan, which lets the grid be filled in parallel.
 */
using Movaria.City.Blocks;
using Movaria.City.Plan;
using Movaria.City.Surfaces;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;
using static Movaria.Rendering.Easing;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landscape;

/// <summary>Everything outside the streets of a flat town: meadows inside the beltway, wooded hills round it, the sea, the river through all.</summary>
internal sealed class Countryside
{
    private const int Cells = 150;
    private const float TileSize = 1400,
        SeaBed = -7,
        Below = -1.2f; // under the streets the land only has to stay out of sight

    /// <summary>Metres from the river at which there is no room left for a grassy slope.</summary>
    private const float SteepBank = 5;
    /// <summary>
    /// A place is outside by its distance to a square of half-width 640, less 150: (900, 0) gives
    /// 260 - 150 = 110, and corners come out rounded.
    /// </summary>
    private const float TownHalf = 640,
        TownRound = 150;

    private readonly CityPlan _plan;
    private readonly List<Vector2> _limit;
    private readonly Trace[] _tunnels;

    private MeshData Mesh { get; }
    private List<PropPlacement> Trees { get; } = [];

    public static (List<LandTile> Tiles, List<PropPlacement> Plants) Make(CityPlan plan)
    {
        var made = new Countryside(plan);
        return (LandTile.Split(made.Mesh, TileSize), made.Trees);
    }

    private Countryside(CityPlan plan)
    {
        _plan = plan;
        _limit = plan.Towns[0].Outline;
        // A tunnel is given as two shares of its road's length, turned into metres here. Tree
        // reads these traces, so they must be ready before Land runs.
        _tunnels =
        [
            .. plan
                .Roads.Where(road => road.Road.Tunnel is not null)
                .Select(road => new Trace(road.Axis, road.Road.Tunnel![0] * road.Length, road.Road.Tunnel[1] * road.Length)),
        ];
        var mesh = new MeshBuilder();
        // Land recolours and smooths everything in the mesh, so Verge and the water have to follow
        // it.
        Land(mesh);
        Verge(mesh);
        const float far = 4200; // the sea also lies under the town, out of sight
        // The half-width of 4200 reaches past the land grid, which ends at 3750, so no edge of the
        // water shows before the land's.
        mesh.Quad(
            "Water",
            new(-far, BlockGround.WaterLevel, -far),
            new(-far, BlockGround.WaterLevel, far),
            new(far, BlockGround.WaterLevel, far),
            new(far, BlockGround.WaterLevel, -far)
        );
        Mesh = mesh.Mesh;
    }

    private float Height(Vector2 p)
    {
        // Flat as far as the beltway and its interchanges reach, then hills.
        var outside = new Vector2(MathF.Max(MathF.Abs(p.X) - TownHalf, 0), MathF.Max(MathF.Abs(p.Y) - TownHalf, 0)).Length() - TownRound;
        // Without a sea every place counts as far inland, so the sea pulls nothing down.
        var inland = _plan.Map.Sea?.Inland(p) ?? float.MaxValue;
        var land = Smooth(-12, 26, inland);
        // The three weights add up to 1, so the sum keeps the range of a single Noise.
        var rolling = Noise(p / 260) * .6f + Noise(p / 95) * .28f + Noise(p / 38) * .12f;
        var rise = Smooth(46, 600, outside) * Smooth(0, 420, inland);
        // With the rise and land at 1 and rolling at .5 this gives -.3 + 96 + 2.5 = 98.2.
        var height = -.3f + rise * (26 + 140 * rolling) + Smooth(38, 120, outside) * rolling * 5 * land;
        // Beyond x = 700 the hills give way to race tracks: up to 9 m away the land stays at or
        // below -.2, and by 60 m it is back at its own height.
        foreach (var track in _plan.Tracks)
            if (p.X > 700 && track.Distance(p, 60) is var side && side < 60)
                height = float.Lerp(MathF.Min(height, -.2f), height, Smooth(9, 60, side));
        height = float.Lerp(SeaBed, height, land);
        // The river comes last so that it cuts through hills and coast alike. Its banks widen away
        // from the town: the slope ends 9 m from the river there, but 69 m from it where outside
        // is 300.
        return float.Lerp(SeaBed, height, Smooth(-7, 9 + MathF.Max(outside, 0) * .2f, _plan.ToRiver(p)));
    }

    private void Land(MeshBuilder mesh)
    {
        var grid = new Vector3[Cells + 1, Cells + 1];
        var isTown = new bool[Cells + 1, Cells + 1];
        // Each i writes only its own row of both arrays, so the threads need no lock. Dice are
        // drawn only afterwards, in a fixed order, which keeps the trees the same on every run.
        Parallel.For(0, Cells + 1, i =>
        {
            for (var j = 0; j <= Cells; j++)
            {
                var p = new Vector2(Spread(i), Spread(j));
                // The two cheap comparisons spare distant points the polygon test, so town land
                // must stay within 850 on both axes.
                isTown[i, j] = MathF.Abs(p.X) < 850 && MathF.Abs(p.Y) < 850 && Polygon.Contains(_limit, p);
                var height = Height(p);
                grid[i, j] = Up(p, isTown[i, j] && height > Below ? Below : height);
            }
        });
        var dice = new Dice(4);
        for (var i = 0; i < Cells; i++)
        for (var j = 0; j < Cells; j++)
        {
            Vector3 a = grid[i, j],
                b = grid[i, j + 1],
                c = grid[i + 1, j + 1],
                d = grid[i + 1, j];
            // A cell is left out only if all four corners are in town or all are near the sea bed.
            // Cells across the town's edge are still drawn, so no gap opens there.
            if (
                isTown[i, j] && isTown[i, j + 1] && isTown[i + 1, j + 1] && isTown[i + 1, j]
                || MathF.Max(MathF.Max(a.Y, b.Y), MathF.Max(c.Y, d.Y)) < SeaBed + .5f
            )
                continue;
            mesh.Quad("Grass", a, b, c, d);
            var middle = (a + b + c + d) / 4;
            // Cells far out along x are too wide to plant, and low ground by the water stays bare.
            if (Vector3.Distance(a, d) > 60 || middle.Y < -.9f)
                continue;
            // Higher ground needs less noise to count as wooded, so the hills carry more forest
            // than the plain.
            var isWooded = Noise(new Vector2(middle.X, middle.Z) / 130) > (middle.Y > 2 ? .42f : .58f);
            for (var k = isWooded ? 5 : dice.Whole(0, 1); k > 0; k--)
                Tree(Vector3.Lerp(Vector3.Lerp(a, b, dice.Next()), Vector3.Lerp(d, c, dice.Next()), dice.Next()), ref dice);
        }
        // The ramp banks join the mesh before the loop below, so they get the same colours and
        // soft normals as the land.
        RampBanks.Build(mesh, _plan, _limit);
        for (var i = 0; i < mesh.Mesh.Positions.Count; i++)
        {
            var p = mesh.Mesh.Positions[i];
            // This is the same noise that decides where trees stand, with a fade centred on their
            // hill threshold of .42, so the ground darkens under the woods.
            var wood = Smooth(.34f, .50f, Noise(new Vector2(p.X, p.Z) / 130)) * Smooth(0, 4, p.Y);
            var meadow = Vector3.Lerp(
                new Vector3(.95f, .92f, .80f),
                new Vector3(.72f, .88f, .62f),
                Smooth(.3f, .7f, Noise(new Vector2(p.X + 500, p.Z) / 70))
            );
            mesh.Mesh.Colors[i] = new Vector4(Vector3.Lerp(meadow, new Vector3(.36f, .44f, .36f), wood), 1);
        }
        Smoothen(mesh.Mesh);
        OnTunnels(ref dice);
    }

    /// <summary>
    /// Adds a tree unless the place is taken by the town, a motorway, a track, a strip, a service
    /// lot or a tunnel bank. A rejected place draws no further dice.
    /// </summary>
    private void Tree(Vector3 at, ref Dice dice)
    {
        var p = Flat(at);
        if (MathF.Abs(at.X) < 850 && MathF.Abs(at.Z) < 850)
        {
            if (Polygon.Contains(_limit, p) || Polygon.Distance(_limit, p) < 7 || _plan.IsByMotorway(p, margin: 8))
                return;
        }
        if (_plan.IsByTrack(p, 9))
            return;
        foreach (var strip in _plan.Strips)
            if (strip.Contains(p, 6))
                return;
        foreach (var lot in _plan.Services)
            if (lot.Contains(p, 6))
                return;
        // The tunnels' banks have trees of their own.
        foreach (var tunnel in _tunnels)
            if (tunnel.Distance(p, 48) < 48)
                return;
        var scale = dice.Between(.9f, 1.7f);
        Trees.Add(
            new PropPlacement(
                "Tree" + (dice.Chance(.05f) ? (int)TreeKind.Cherry : dice.Whole(0, 2)),
                Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(at - new Vector3(0, .3f, 0)),
                dice.Next()
            )
        );
    }

    /// <summary>
    /// Plants the banks over tunnels, which Tree keeps clear. It works along the road every 3.2 m
    /// and stops 8 m short of both mouths, so a tunnel of 16 m or less gets nothing.
    /// </summary>
    private void OnTunnels(ref Dice dice)
    {
        foreach (var road in _plan.Roads)
            if (road.Road.Tunnel is { } tunnel)
                for (var s = tunnel[0] * road.Length + 8; s < tunnel[1] * road.Length - 8; s += 3.2f)
                {
                    float x = dice.Between(0, road.Kerb(1) + 24),
                        beyond = x - road.Kerb(1) - .7f;
                    // Follows the bank's profile, flat at 7.4 over the tunnel and then falling in
                    // three slopes that meet: 7.4 - 7 * .17 is about 6.2, and 6.2 - 10 * .32 = 3.
                    var height =
                        beyond < 0 ? 7.4f
                        : beyond < 7 ? 7.4f - beyond * .17f
                        : beyond < 17 ? 6.2f - (beyond - 7) * .32f
                        : 3 - (beyond - 17) * .28f;
                    var scale = dice.Between(.7f, 1.4f);
                    Trees.Add(
                        new PropPlacement(
                            dice.Chance(.3f) ? "Bush" : "Tree" + dice.Whole(0, 3),
                            Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(road.Place(s, x) + new Vector3(0, height - .2f, 0)),
                            dice.Next()
                        )
                    );
                }
    }

    /// <summary>Hills are shaded as one soft surface: equal places share their normal.</summary>
    private static void Smoothen(MeshData mesh)
    {
        // Positions are matched exactly, which works because neighbouring cells copy their corners
        // from the same grid entry.
        var sums = new Dictionary<Vector3, Vector3>();
        for (var i = 0; i < mesh.Positions.Count; i++)
            sums[mesh.Positions[i]] = sums.GetValueOrDefault(mesh.Positions[i]) + mesh.Normals[i];
        for (var i = 0; i < mesh.Positions.Count; i++)
            mesh.Normals[i] = Vector3.Normalize(sums[mesh.Positions[i]]);
    }

    /// <summary>A grassy slope from the last pavement down to the open land; at the river a wall with a railing.</summary>
    private void Verge(MeshBuilder mesh)
    {
        // The negative inset moves the outline 5 m outwards. The quads below pair outer[i] with
        // _limit[i], so both lists must keep the same order.
        var outer = Polygon.Inset(_limit, -5);
        for (var i = 0; i < _limit.Count; i++)
        {
            var next = (i + 1) % _limit.Count;
            Vector2 a = _limit[i],
                b = _limit[next];
            if (_plan.Towns[0].OnBridge[i])
                continue;
            if (_plan.ToRiver((a + b) / 2) < SteepBank)
            {
                // The town lies to the left of its outline, so the water is to the left on the way back.
                BlockGround.QuayWall(mesh, Up(b, 0), Up(a, 0));
                StreetSurface.QuayRail(mesh, [Up(b, 0), Up(a, 0)], .3f, 1.15f);
                continue;
            }
            // The slope's foot at -1.1 is just above the -1.2 to which land under the town is
            // pressed.
            mesh.Quad("Grass", Up(outer[i], -1.1f), Top(a), Top(b), Up(outer[next], -1.1f));
        }

        // Where a ramp leaves the town, the grass has to stay under it.
        Vector3 Top(Vector2 p) =>
            Up(p, _plan.Network.Index.Near(Up(p, 0), 8).Any(near => near.Lane.Road is { Kind.IsMotorway: true }) ? -.02f : StreetSurface.KerbHeight);
    }

    /// <summary>Small cells near the town, large ones on the horizon.</summary>
    private static float Spread(int i)
    {
        var t = i * 2f / Cells - 1;
        return t * 1250 + t * t * t * t * t * 2500;
    }

    /// <summary>
    /// Blends four values set at whole coordinates. Each comes from dice seeded by its own
    /// coordinates, so a place gives the same result on any thread and in any order.
    /// </summary>
    private static float Noise(Vector2 p)
    {
        // Floor is needed for negative places: -.5 has to fall in cell -1, while a plain cast
        // would give 0.
        int x = (int)MathF.Floor(p.X),
            y = (int)MathF.Floor(p.Y);
        float fx = Smooth(0, 1, p.X - x),
            fy = Smooth(0, 1, p.Y - y);
        float At(int i, int j) => new Dice((x + i) * 7919 + (y + j) * 104729).Next();
        return (At(0, 0) * (1 - fx) + At(1, 0) * fx) * (1 - fy) + (At(0, 1) * (1 - fx) + At(1, 1) * fx) * fy;
    }
}
