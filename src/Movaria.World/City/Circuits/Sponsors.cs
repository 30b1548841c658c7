using Movaria.City.Plan;
using Movaria.City.Signs;
using Movaria.Roads.Description;

namespace Movaria.City.Circuits;

/// <summary>Advertisement boards on the rails before the stands, with the names of the game's own car makers.</summary>
internal static class Sponsors
{
    public static readonly string[] Names = ["MOVARIA", "TALISK", "OSUNA", "NORVANE", "BRIGANT", "VELARRO", "NOXA"];

    private const float Length = 6,
        Foot = .12f,
        High = .75f;

    public static void Dress(CityChunk chunk, RoadShape road, float from, float to, RaceTrack track, SignAtlas signs)
    {
        foreach (var stand in track.Stands)
            if (stand.Road == road.Road.Id)
                for (var i = 0; i < SpectatorStand.Width / Length; i++)
                    if (stand.Along - SpectatorStand.Width / 2 + i * Length is var s && s >= from && s < to)
                        Board(chunk.SolidBuilder, road, s, stand.Side == Side.Right ? 1 : -1, signs.Find(Names[(int)(s / Length) % Names.Length]));
    }

    private static void Board(MeshBuilder m, RoadShape road, float s, int side, Vector4 name)
    {
        // In front of the rails, or on the wall.
        var right = road.Kerb(side) + side * (road.Kind.RunOff > 0 ? road.Kind.RunOff + .6f : -.04f);
        Vector3 near = road.Place(s + .05f, right) + new Vector3(0, Foot, 0),
            far = road.Place(s + Length - .05f, right) + new Vector3(0, Foot, 0),
            up = new(0, High, 0);
        var (left, end) = side > 0 ? (far, near) : (near, far);
        m.Text("ShopSign", left, end, High, name);
        m.Tint = new Vector3(.3f);
        m.Quad("PaintedMetal", end, end + up, left + up, left);
        m.Tint = Vector3.One;
    }
}
