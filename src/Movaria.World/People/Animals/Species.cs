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

    public required Func<CoatPlace, Vector3> Coat { get; init; }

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
        Coat = at =>
        {
            var p = at.Place;
            var bare = MathF.Max(Smooth(.36f, .28f, p.Y), Smooth(.66f, .72f, p.Z) * Smooth(.78f, .84f, p.Y));
            return Vector3.Lerp(new(.74f, .70f, .61f), new(.075f, .06f, .05f), bare);
        },
    };

    public static readonly Species Deer = new("Deer", .98f)
    {
        Length = .9f,
        Depth = .215f,
        Width = .150f,
        Leg = .028f,
        Neck = new(.21f, .33f),
        NeckThick = .086f,
        Head = .094f,
        Muzzle = .135f,
        Ear = .165f,
        Tail = .13f,
        TailThick = .035f,
        Hooves = true,
        Antlers = true,
        Coat = DeerCoat,
    };

    public static readonly Species Cow = new("Cow", 1.38f)
    {
        Length = 1.14f,
        Depth = .36f,
        Width = .25f,
        Leg = .052f,
        Neck = new(.265f, .045f),
        NeckThick = .145f,
        Head = .118f,
        Muzzle = .19f,
        Ear = .115f,
        Tail = .55f,
        TailThick = .016f,
        Hooves = true,
        Horns = true,
        Coat = at =>
        {
            var p = at.Place;
            // Large patches with wavy edges.
            var patch =
                MathF.Sin(p.X * 9 + 1.3f * MathF.Sin(p.Z * 6 + 1))
                + MathF.Sin(p.Z * 7.5f + 1.4f * MathF.Sin(p.Y * 7))
                + MathF.Sin(p.Y * 8 + p.Z * 3 + 2);
            // A blaze between the eyes.
            float blaze = at.Face > -.2f ? Smooth(.035f, .02f, MathF.Abs(p.X)) * Smooth(.1f, .5f, at.Facing.Y) : 0;
            return Vector3.Lerp(new(.86f, .83f, .77f), new(.055f, .045f, .040f), Smooth(.18f, .30f, patch) * Smooth(.30f, .42f, p.Y) * (1 - blaze));
        },
    };

    /// <summary>Red-brown with a dark back and grey-brown legs; belly, throat, chin and the mirror under the tail are cream.</summary>
    private static Vector3 DeerCoat(CoatPlace at)
    {
        Vector3 red = new(.265f, .135f, .066f),
            dark = new(.095f, .056f, .034f),
            grey = new(.185f, .122f, .08f),
            cream = new(.70f, .61f, .48f);
        var (p, n) = (at.Place, at.Facing);
        if (at.Ear > 0)
            return Vector3.Lerp(cream, red, .15f);

        // Winter and summer hair lie in blotches over each other.
        float blotches = MathF.Sin(p.Z * 23 + 2 * MathF.Sin(p.Y * 17)) * MathF.Sin(p.Y * 29 + 2 * MathF.Sin(p.Z * 13 + p.X * 9)),
            isTrunk = Smooth(.5f, .6f, p.Y);
        var coat = red * (1 + .13f * blotches);
        coat = Vector3.Lerp(coat, dark, .75f * Smooth(.55f, .98f, n.Y) * isTrunk * Smooth(.075f, .02f, MathF.Abs(p.X)));
        coat = Vector3.Lerp(grey * (1 + .1f * blotches), coat, Smooth(.34f, .62f, p.Y));
        float belly = Smooth(-.25f, -.8f, n.Y) * Smooth(.46f, .54f, p.Y) * Smooth(.78f, .72f, p.Y),
            mirror = Smooth(1.25f, .75f, new Vector2(p.X / .08f, (p.Y - .68f) / .13f).Length()) * Smooth(-.2f, -.6f, n.Z) * Smooth(-.3f, -.4f, p.Z),
            throat = Smooth(.35f, .8f, n.Z) * Smooth(.98f, 1.06f, p.Y) * .8f;
        bool isTail = p.Z < -.515f && MathF.Abs(p.X) < .034f;
        coat = Vector3.Lerp(coat, isTail ? red : cream, Math.Clamp(belly + mirror + (at.Face < -.2f ? throat : 0), 0, 1));
        if (at.Face < -.2f)
            return coat;

        // A dark ridge down the nose, a pale ring before the mouth, and a white chin.
        coat = Vector3.Lerp(coat, dark, .6f * Smooth(.2f, .8f, n.Y) * Smooth(.15f, .6f, at.Face));
        coat = Vector3.Lerp(coat, cream, .8f * Smooth(.8f, .9f, at.Face) * Smooth(.75f, .35f, n.Y));
        return Vector3.Lerp(coat, cream, Smooth(-.2f, -.7f, n.Y) * Smooth(.1f, .4f, at.Face));
    }

    /// <summary>By the name that maps use.</summary>
    public static IReadOnlyDictionary<string, Species> All { get; } = new[] { Cow, Sheep, Deer }.ToDictionary(kind => kind.Name.ToLowerInvariant());
}

/// <summary>A point of an animal's skin.</summary>
/// <param name="Place">In shares of the animal's height.</param>
/// <param name="Facing">The way the skin faces there.</param>
public readonly record struct CoatPlace(Vector3 Place, Vector3 Facing)
{
    /// <summary>How far it is from the skull (0) to the nose (1); -1 elsewhere.</summary>
    public float Face { get; init; }

    /// <summary>1 on the inside of an ear.</summary>
    public float Ear { get; init; }
}
