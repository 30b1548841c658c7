using static Movaria.Rendering.Easing;

namespace Movaria.Rendering.Lighting;

/// <summary>Time and weather. Set the few public values; light, exposure and night follow from them.</summary>
public sealed class LightingEnvironment
{
    /// <summary>Hours, 0 to 24. The sun rises in the east (+X) and stands highest in the south (-Z).</summary>
    public float TimeOfDay { get; set; } = 14;
    public float CloudCover { get; set; } = .42f;

    /// <summary>0 dry to 1 pouring: thickens the air and ruffles the puddles.</summary>
    public float Rain { get; set; }

    /// <summary>How far it ruffles them, 0 to 1: under a roof the air is as thick, but the puddles are calm.</summary>
    public float Ripples { get; set; } = 1;

    /// <summary>How many fall around the camera; 5,000 are a downpour.</summary>
    public int RainDrops { get; set; }

    /// <summary>A flash that lights clouds and streets, 0 to 1.</summary>
    public float Flash { get; set; }

    /// <summary>Where a bolt stands in the sky, in degrees from Z towards X.</summary>
    public float? BoltBearing { get; set; }
    public GroundFinish Ground { get; set; } = new();

    /// <summary>A factor on what the sky sheds into the shade.</summary>
    public float SkyLight { get; set; } = 1;

    /// <summary>Light from the camera that only falls on paint near by, so that a car keeps its colour in the dark.</summary>
    public float PaintLight { get; set; }

    /// <summary>How far lamps and windows are lit before it is night, 0 to 1.</summary>
    public float EarlyLamps { get; set; }

    /// <summary>0 dry to 1 soaked; outlasts the rain.</summary>
    public float Wetness { get; set; }
    public float FogDensity { get; set; } = .00045f;

    /// <summary>Metres at which a fog in <see cref="FogColour"/> hides all; 0 for none.</summary>
    public float FogEnd { get; set; }

    /// <summary>How thick the mist on the ground is: from about 0.3 on it hides the floor.</summary>
    public float Mist { get; set; }

    public Vector3 FogColour { get; set; } = new(.5f);

    /// <summary>A factor on the light of a <see cref="Room"/>, but for its spots.</summary>
    public Vector3 RoomTint { get; set; } = Vector3.One;
    public float Exposure { get; set; } = 1;
    public float Saturation { get; set; } = 1.08f;

    /// <summary>Warms or cools the light of the sun.</summary>
    public Vector3 SunTint { get; set; } = Vector3.One;

    /// <summary>Hot air that trembles over far ground and mirrors the sky, 0 to 1.</summary>
    public float Heat { get; set; }

    /// <summary>Hills beyond all land: how high they are, and how flat on top, 0 to 1; then the way (x, z) to an open sea, where there are none.</summary>
    public Vector4 Ridges { get; set; }

    /// <summary>Runs waves, clouds, rain and leaves.</summary>
    public float Seconds { get; set; }

    /// <summary>Set while the camera is in a closed room, such as the showroom.</summary>
    public RoomLight? Room { get; set; }

    internal Vector3 SunDirection
    {
        get
        {
            var angle = (TimeOfDay - 12) / 12 * MathF.PI;
            const float tilt = 33 * MathF.PI / 180;
            float up = MathF.Cos(angle),
                east = -MathF.Sin(angle);
            return Vector3.Normalize(new Vector3(east, up * MathF.Cos(tilt) + .06f, -up * MathF.Sin(tilt) - .12f));
        }
    }

    /// <summary>0 by day, 1 when the street lamps are the light.</summary>
    public float Night => Room != null ? 0 : 1 - Smooth(-.10f, .06f, SunDirection.Y);

    /// <summary>The share that a car's lamps lose at night: what stands out in the sun would lose its colour to an eye that is used to the dark.</summary>
    public float LampDimming => .72f * Night;

    internal float LampsLit => MathF.Max(Night, EarlyLamps);

    internal bool SunIsUp => SunDirection.Y > -.02f;

    /// <summary>Towards the sun, or at night the moon.</summary>
    public Vector3 LightDirection => SunIsUp ? SunDirection : Vector3.Normalize(new Vector3(.45f, .75f, -.5f));

    internal Vector3 LightColour
    {
        get
        {
            var overcast = 1 - .93f * Smooth(.5f, .95f, CloudCover);
            if (!SunIsUp)
                return new Vector3(.075f, .115f, .21f) * overcast * Smooth(-.02f, -.10f, SunDirection.Y);
            return 12 * SunTint * overcast * Smooth(-.02f, .05f, SunDirection.Y) * Transmittance(SunDirection);
        }
    }

    /// <summary>What all light is multiplied by; a display divides by it to look as bright by day as by night.</summary>
    public float SceneExposure
    {
        get
        {
            if (Room != null)
                return Exposure;
            var day = Blend(.55f, .9f, 1 - Smooth(.02f, .45f, SunDirection.Y));
            var gloom = 1 + .9f * Smooth(.5f, .95f, CloudCover);
            return Exposure * Blend(day * gloom, 2.6f, Night);
        }
    }

    private static float Blend(float a, float b, float t) => a * MathF.Pow(b / a, t);

    /// <summary>How much of each colour reaches the ground; the same air as in the sky shader.</summary>
    private static Vector3 Transmittance(Vector3 sun)
    {
        const float planet = 6360e3f,
            air = 6420e3f;
        var origin = new Vector3(0, planet + 300, 0);
        sun = Vector3.Normalize(new Vector3(sun.X, MathF.Max(sun.Y, .012f), sun.Z));
        double b = Vector3.Dot(origin, sun),
            length = -b + Math.Sqrt(b * b - ((double)origin.Y * origin.Y - (double)air * air)),
            step = length / 32;
        double rayleigh = 0,
            mie = 0;
        for (var i = 0; i < 32; i++)
        {
            var d = (i + .5) * step;
            var height = Math.Sqrt(sun.X * d * (sun.X * d) + (origin.Y + sun.Y * d) * (origin.Y + sun.Y * d) + sun.Z * d * (sun.Z * d)) - planet;
            rayleigh += Math.Exp(-height / 8000) * step;
            mie += Math.Exp(-height / 1200) * step;
        }
        float Through(double scatter, double ozone) => (float)Math.Exp(-(scatter * rayleigh + ozone * rayleigh * .6 + 5e-6 * 1.1 * mie));
        return new Vector3(Through(5.8e-6, .65e-6), Through(13.5e-6, 1.881e-6), Through(33.1e-6, .085e-6));
    }
}
