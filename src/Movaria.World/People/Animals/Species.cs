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

    /// <summary>Colour of the coat by place (in shares of the height) and the way the skin faces.</summary>
    public required Func<Vector3, Vector3, Vector3> Coat { get; init; }

    public static readonly Species Dog = new("Dog", .56f)
    {
        Length = .98f,
        Depth = .225f,
        Width = .175f,
        Leg = .055f,
        Neck = new(.17f, .20f),
        NeckThick = .115f,
        Head = .165f,
        Muzzle = .150f,
        Ear = .20f,
        EarsHang = true,
        Tail = .58f,
        TailThick = .060f,
        Coat = (p, n) => Vector3.Lerp(new(.62f, .34f, .14f), new(.85f, .74f, .60f), Smooth(-.1f, -.8f, n.Y) * .8f + Smooth(.16f, .05f, p.Y) * .6f),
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
}
