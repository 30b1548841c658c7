using Movaria.Cars.Design;

namespace Movaria.Cars.Body;

/// <summary>How finely the skin is meshed: columns along the car, across its ends, rows up to the roof edge.</summary>
public readonly record struct SkinDensity(int Along, int Across, int Sill, int Flank, int Shoulder)
{
    /// <summary>Buses and lorries are plain boxes: few columns are enough from afar.</summary>
    public static SkinDensity For(CarDesign car, Detail detail) =>
        (detail, car.Side.Cabin) switch
        {
            (Detail.Full, _) => new(96, 14, 13, 7, 12),
            (Detail.Near, true) => new(60, 10, 7, 4, 9),
            (Detail.Near, false) => new(30, 7, 4, 2, 7),
            (Detail.Traffic, true) => new(34, 5, 3, 2, 6),
            (Detail.Traffic, false) => new(20, 4, 2, 1, 4),
            (_, true) => new(10, 1, 1, 1, 2),
            _ => new(6, 1, 1, 1, 2),
        };

    public int Rows => Sill + Flank + Shoulder;
}

/// <summary>
/// Wraps a box-shaped grid around the surface: rays run from a line inside the car through the grid and stop
/// at the skin. Rows follow the crease and the shoulder, so sharp features lie along mesh lines.
/// </summary>
public sealed class SkinBuilder(CarDesign car, BodySurface surface, Detail detail)
{
    private const float Crowding = 1.45f;
    private readonly SkinDensity _density = SkinDensity.For(car, detail);
    private readonly float _front = car.Size.NoseZ;
    private readonly float _rear = car.Size.TailZ;

    public Skin Build()
    {
        var skin = new Skin(surface, usesAllCores: detail == Detail.Full);
        int along = _density.Along,
            across = _density.Across,
            rows = _density.Rows;
        int columns = along + 2 * across;
        var targets = new List<(Vector3 Target, float OriginY, bool Centre)>();
        var stations = new Station[along + 1];
        for (int i = 0; i <= along; i++)
            stations[i] = Measure(StationZ(i / (float)along));

        int Wall(int column, int row) => column * (rows + 1) + row;
        for (int c = 0; c <= columns; c++)
        {
            for (int r = 0; r <= rows; r++)
            {
                var (station, share) =
                    c < across ? (stations[0], c / (float)across)
                    : c > across + along ? (stations[along], (columns - c) / (float)across)
                    : (stations[c - across], 1f);
                var side = SideTarget(station, r);
                targets.Add((new Vector3(side.X * share, side.Y, station.Z), OriginY(station, r, side.Y), share == 0f));
            }
        }

        int offset = targets.Count;
        int Top(int i, int j) =>
            j == 0 ? Wall(across + i, rows)
            : i == 0 ? Wall(across - j, rows)
            : i == along ? Wall(across + along + j, rows)
            : offset + (i - 1) * across + j - 1;
        for (int i = 1; i < along; i++)
        {
            var edge = SideTarget(stations[i], rows);
            for (int j = 1; j <= across; j++)
                targets.Add((new Vector3(edge.X * (1f - j / (float)across), edge.Y, stations[i].Z), Axis(Inside(stations[i].Z)), j == across));
        }

        var positions = new Vector3[targets.Count];
        var normals = new Vector3[targets.Count];
        skin.ForEach(targets.Count, lot: 128, i =>
        {
            var (target, originY, centre) = targets[i];
            var origin = new Vector3(0f, originY, Inside(target.Z));
            positions[i] = surface.Leave(origin, Vector3.Normalize(target - origin));
            if (centre)
                positions[i].X = 0f;

            normals[i] = surface.Normal(positions[i]);
        });
        // The cuts will about double it.
        skin.Positions.Capacity = skin.Normals.Capacity = positions.Length * 3;
        skin.Facets.Capacity = positions.Length * 5;
        skin.Positions.AddRange(positions);
        skin.Normals.AddRange(normals);

        for (int c = 0; c < columns; c++)
        {
            var region =
                c < across ? UvRegion.Front
                : c < across + along ? UvRegion.Side
                : UvRegion.Back;
            for (int r = 0; r < rows; r++)
                Quad(skin, Wall(c, r), Wall(c + 1, r), Wall(c + 1, r + 1), Wall(c, r + 1), region);
        }

        for (int i = 0; i < along; i++)
        {
            for (int j = 0; j < across; j++)
                Quad(skin, Top(i, j), Top(i + 1, j), Top(i + 1, j + 1), Top(i, j + 1), UvRegion.Top);
        }

        return skin;
    }

    private float Inside(float z) => Math.Clamp(z, _rear + 0.75f, _front - 0.75f);

    /// <summary>
    /// Up to the shoulder rays run level, so rows keep their height: the sill ends in one clean edge, and the crease
    /// lies on a mesh line along the whole car. Above, they fan out from the axis.
    /// </summary>
    private float OriginY(Station station, int row, float height)
    {
        float axis = Axis(Inside(station.Z));
        float t = (row - _density.Sill - _density.Flank) / (float)_density.Shoulder;
        return t <= 0f ? height : float.Lerp(station.Belt, axis, MathF.Min(1f, 2f * t));
    }

    private readonly record struct Station(float Z, float Crease, float Belt, float EdgeX, float EdgeY);

    /// <summary>Columns stand closer together at the rounded ends than along the doors.</summary>
    private float StationZ(float t) => float.Lerp(_front, _rear, t - 0.45f * MathF.Sin(MathF.Tau * t) / MathF.Tau);

    private float Axis(float z) => car.Side.Cabin ? float.Lerp(car.Size.Clearance, surface.Deck(z), 0.62f) : car.Size.Height * 0.5f;

    private Station Measure(float z)
    {
        float half = car.Size.Width / 2f;
        float inner = Math.Clamp(z, _rear + 0.25f, _front - 0.25f);
        float deck = surface.Deck(inner) - car.Body.BonnetCrown;
        if (!car.Side.Cabin)
            return new(z, surface.Crease(z), surface.Belt(z), half * 0.93f, surface.Deck(z));

        float low = Axis(inner);
        var roof = surface.Leave(new Vector3(0.3f, low, inner), Vector3.UnitY);
        float raised = Math.Clamp((roof.Y - deck) / (car.Size.Height - deck), 0f, 1f);
        float edge = float.Lerp(half * 0.86f, half - 0.3f, raised);
        float crease = MathF.Min(surface.Crease(z), deck - 0.09f);
        return new(z, crease, MathF.Max(deck - 0.045f, crease + 0.03f), edge, MathF.Max(roof.Y, deck));
    }

    private Vector2 SideTarget(Station s, int row)
    {
        float half = car.Size.Width / 2f;
        float floor = car.Size.Clearance;
        if (row <= _density.Sill)
        {
            // Rows crowd at the crease from both sides: its highlight is thinner than a plain row.
            return new(half, float.Lerp(floor, s.Crease, 1f - MathF.Pow(1f - row / (float)_density.Sill, Crowding)));
        }

        row -= _density.Sill;
        if (row <= _density.Flank)
            return new(half, float.Lerp(s.Crease, s.Belt, MathF.Pow(row / (float)_density.Flank, Crowding)));

        // Rows crowd at the window line, where the cabin grows out of the shoulder in a tight curve.
        float t = MathF.Pow((row - _density.Flank) / (float)_density.Shoulder, 1.45f);
        return Vector2.Lerp(new(half, s.Belt), new(s.EdgeX, s.EdgeY), t);
    }

    private static void Quad(Skin skin, int a, int b, int c, int d, UvRegion region)
    {
        var p = skin.Positions;
        bool flip = Vector3.DistanceSquared(p[a], p[c]) > Vector3.DistanceSquared(p[b], p[d]);
        var (first, second) = flip ? (new Facet(a, b, d), new Facet(b, c, d)) : (new Facet(a, b, c), new Facet(a, c, d));
        first.Region = second.Region = region;
        skin.Facets.Add(first);
        skin.Facets.Add(second);
    }
}
