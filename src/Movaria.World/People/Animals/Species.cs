using static Movaria.Rendering.Easing;

namespace Movaria.People.Animals;

/// <summary>Proportions of an animal on four legs. Lengths are shares of the height at the shoulder.</summary>
public sealed record Species(string Name, float Height)
{
    public float Length { get; init; } = 1;
    public float Depth { get; init; } = .24f;
    public float Width { get; init; } = .17f;
    public float Leg { get; init; } = .045f;

    /// <summary>From the shoulders to the head: forward and up.</summary>
    public Vector2 Neck { get; init; } = new(.26f, .30f);
    public float NeckThick { get; init; } = .11f;
    public float Head { get; init; } = .17f;
    public float Muzzle { get; init; } = .20f;
    public float Ear { get; init; } = .11f;
    public bool EarsHang { get; init; }
    public float Tail { get; init; } = .45f;
    public float TailThick { get; init; } = .03f;
    public bool Hooves { get; init; }
    public bool Antlers { get; init; }
    public bool Horns { get; init; }

    /// <summary>How far its fleece stands out in tufts.</summary>
    public float Wool { get; init; }

    /// <summary>Colour of the coat by place (in shares of the height) and the way the skin faces.</summary>
    public required Func<Vector3, Vector3, Vector3> Coat { get; init; }

    public static readonly Species Sheep = new("Sheep", .74f)
    {
        Length = 1.12f,
        Depth = .34f,
        Width = .27f,
        Leg = .048f,
        Neck = new(.17f, .13f),
        NeckThick = .15f,
        Head = .125f,
        Muzzle = .15f,
        Ear = .15f,
        Tail = .2f,
        TailThick = .05f,
        Hooves = true,
        Wool = .03f,
        Coat = (p, _) =>
        {
            var bare = MathF.Max(Smooth(.36f, .28f, p.Y), Smooth(.66f, .72f, p.Z) * Smooth(.78f, .84f, p.Y));
            return Vector3.Lerp(new(.74f, .70f, .61f), new(.075f, .06f, .05f), bare);
        },
    };

    public static readonly Species Deer = new("Deer", .98f)
    {
        Length = .96f,
        Depth = .205f,
        Width = .150f,
        Leg = .034f,
        Neck = new(.20f, .30f),
        NeckThick = .092f,
        Head = .098f,
        Muzzle = .130f,
        Ear = .15f,
        Tail = .13f,
        TailThick = .035f,
        Hooves = true,
        Antlers = true,
        Coat = (p, n) =>
            Vector3.Lerp(
                new(.40f, .21f, .10f),
                new(.82f, .74f, .62f),
                Math.Clamp(Smooth(-.35f, -.9f, n.Y) + Smooth(-.52f, -.60f, p.Z) * Smooth(.5f, .7f, p.Y), 0, 1)
            ),
    };

    public static readonly Species Cow = new("Cow", 1.38f)
    {
        Length = 1.12f,
        Depth = .27f,
        Width = .205f,
        Leg = .048f,
        Neck = new(.27f, .10f),
        NeckThick = .125f,
        Head = .100f,
        Muzzle = .175f,
        Ear = .09f,
        Tail = .55f,
        TailThick = .016f,
        Hooves = true,
        Horns = true,
        Coat = (p, _) =>
        {
            // Large patches with wavy edges.
            var patch =
                MathF.Sin(p.X * 9 + 1.3f * MathF.Sin(p.Z * 6 + 1))
                + MathF.Sin(p.Z * 7.5f + 1.4f * MathF.Sin(p.Y * 7))
                + MathF.Sin(p.Y * 8 + p.Z * 3 + 2);
            return Vector3.Lerp(new(.86f, .83f, .77f), new(.055f, .045f, .040f), Smooth(.18f, .30f, patch) * Smooth(.30f, .42f, p.Y));
        },
    };

    /// <summary>By the name that maps use.</summary>
    public static IReadOnlyDictionary<string, Species> All { get; } = new[] { Cow, Sheep, Deer }.ToDictionary(kind => kind.Name.ToLowerInvariant());
}
