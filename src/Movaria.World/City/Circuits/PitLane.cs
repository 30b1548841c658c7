using Movaria.City.Plan;
using Movaria.City.Signs;
using Movaria.Rendering.Materials;
using Movaria.Roads.Description;

namespace Movaria.City.Circuits;

/// <summary>The teams' garages, opposite the stands at the start.</summary>
internal sealed class PitLane
{
    private const float Wide = 6,
        Deep = 8,
        Recess = 5,
        Door = 3.3f,
        Roof = 6.7f,
        BesideLane = .4f,
        BehindWall = 3,
        Slip = 30,
        // The floor slopes with the lane, so all that stands on it begins a little below.
        Foot = -.3f;

    private static readonly Vector3[] Teams = [.. new[] { 0xB3261E, 0x1F4E8C, 0xD9A21B, 0x2F6A4A, 0x2B2F36, 0xD4622A, 0x3E8FA8 }.Select(Colour.Hex)];

    private readonly string _road;
    private readonly float _from,
        _to;

    private readonly int _garages;

    private PitLane(string road, int side, float from, float to)
    {
        (_road, Side, _from, _garages) = (road, side, from, (int)((to - from) / Wide));
        _to = from + _garages * Wide;
    }

    /// <summary>1 for the right one.</summary>
    public int Side { get; }

    /// <summary>None on a map without a race track, and where nobody watches the start.</summary>
    public static PitLane? Of(MapDescription map)
    {
        if (map.Track is not { } track || track.Stands.FindAll(stand => stand.Road == track.Road) is not { Count: > 0 } stands)
            return null;
        const float half = SpectatorStand.Width / 2;
        return new PitLane(
            track.Road,
            stands[0].Side == Roads.Description.Side.Right ? -1 : 1,
            stands.Min(stand => stand.Along) - half,
            stands.Max(stand => stand.Along) + half
        );
    }

    /// <summary>The lane's share of its full width: before and behind the garages it runs together with the track.</summary>
    public float ShareAt(RoadShape road, float along) =>
        road.Road.Id == _road ? Math.Clamp(1 + MathF.Min(along - _from, _to - along) / Slip, 0, 1) : 0;

    /// <summary>What is left of a piece of the rails, which end at the garages so that cars can drive in.</summary>
    public (float From, float To) Clip(RoadShape road, int side, (float From, float To) rails) =>
        road.Road.Id != _road || side != Side ? rails
        : rails.From < _from ? (rails.From, MathF.Min(rails.To, _from))
        : (MathF.Max(rails.From, _to), rails.To);

    public void Build(CityChunk chunk, RoadShape road, float from, float to, SignAtlas signs)
    {
        if (road.Road.Id != _road)
            return;
        var aside = road.Kind.RunOff + (road.Kind.Edge == RoadEdge.Wall ? BehindWall : BesideLane);
        for (var i = 0; i < _garages; i++)
        {
            var s = _from + (i + .5f) * Wide;
            if (s < from || s >= to)
                continue;
            var way = road.Direction(s);
            Garage(chunk.SolidBuilder, new Frame(At(s, aside), new Vector2(-way.Y, way.X) * Side), i, signs);
            float a = s - Wide / 2,
                b = s + Wide / 2;
            var (near, far) = Side > 0 ? (aside - BesideLane, aside + Deep) : (aside + Deep, aside - BesideLane);
            chunk.SolidBuilder.Quad("Concrete", At(a, near), At(b, near), At(b, far), At(a, far));
        }

        Vector3 At(float along, float outwards) => road.Place(along, road.Kerb(Side) + Side * outwards) + new Vector3(0, .04f, 0);
    }

    /// <summary>Opens towards +Z.</summary>
    private static void Garage(MeshBuilder m, Frame f, int number, SignAtlas signs)
    {
        const float half = Wide / 2 + .01f;
        var dice = new Dice(number * 31 + 5);
        var team = Teams[number / 2 % Teams.Length];
        m.Tint = new Vector3(.82f);
        m.Box("Concrete", f, new(-half, -3, -Deep), new(half, Foot, 0));
        m.Tint = new Vector3(.42f);
        m.Box("Plaster", f, new(-half, Foot, -Deep), new(half, Door, -Recess));
        foreach (var x in new[] { -half, half - .25f })
        {
            m.Tint = new Vector3(.42f);
            m.Box("Plaster", f, new(x, Foot, -Recess), new(x + .25f, Door, -.05f));
            m.Tint = new Vector3(.9f);
            m.Box("Plaster", f, new(x, Foot, -.05f), new(x + .25f, Door, 0));
        }
        m.Box("Plaster", f, new(-half, Door, -Deep), new(half, Roof, 0), bottom: true);
        m.Tint = team;
        m.Box("PaintedMetal", f, new(-half, Door, 0), new(half, Door + .75f, .12f), bottom: true);
        m.Tint = Vector3.One;
        m.Box("WindowGlass", f, new(-half, Door + 1.1f, 0), new(half, Roof - .45f, .05f));
        m.Tint = new Vector3(.3f);
        for (var x = -half; x < half; x += Wide / 4)
            m.Box("PaintedMetal", f, new(x, Door + 1.1f, 0), new(x + .07f, Roof - .45f, .1f));
        m.Tint = new Vector3(.88f);
        m.Box("PaintedMetal", f, new(-half, Roof, -Deep - .4f), new(half, Roof + .22f, 1.7f), bottom: true);
        if (dice.Chance(.3f))
        {
            m.Tint = new Vector3(.72f);
            m.Box("Corrugated", f, new(-half + .25f, Foot, -.3f), new(half - .25f, Door, -.2f));
        }
        else
            Furnish(m, f, team, ref dice);
        m.Tint = Vector3.One;
        if (number % 2 == 0)
            m.Text(
                "ShopSign",
                f.At(2.4f, Door + .07f, .14f),
                f.At(-2.4f, Door + .07f, .14f),
                .6f,
                signs.Find(Sponsors.Names[number / 2 % Sponsors.Names.Length])
            );
    }

    /// <summary>Tool chests in the team's colour, and tyres.</summary>
    private static void Furnish(MeshBuilder m, Frame f, Vector3 team, ref Dice dice)
    {
        m.Tint = team * .8f;
        for (var i = 0; i < 3; i++)
            m.Box("PaintedMetal", f, new(-2.4f + i * 1.7f, Foot, -Recess), new(-1.2f + i * 1.7f, dice.Between(.9f, 1.9f), -Recess + .7f));
        foreach (var x in new[] { -2.75f, 2.15f })
            m.Box("PaintedMetal", f, new(x, Foot, -3.6f), new(x + .6f, dice.Between(.9f, 1.3f), -2));
        m.Tint = new Vector3(.04f);
        foreach (var x in new[] { -2.35f, 2.35f })
            m.Tube("Fabric", f.At(x, Foot, -1.2f), f.At(x, dice.Whole(1, 5) * .26f, -1.2f), .34f, .34f, 9);
        m.Tint = new Vector3(.95f);
        m.Box("TunnelLamp", f, new(-1.6f, Door - .06f, -2.6f), new(1.6f, Door - .01f, -2.4f), bottom: true);
    }
}
