using System.Text.Json.Serialization;

namespace Movaria.Cars.Design;

/// <summary>The glass, measured as widths of the frame around it.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record WindowStyle
{
    public float FrontPillar { get; init; } = 0.05f; // windscreen to side window
    public float Cant { get; init; } = 0.055f; // roof to side window
    public float RearPillar { get; init; } = 0.16f; // side window to rear window
    public float RearSlant { get; init; } = 0f; // cuts the last window's lower corner, in metres
    public int Doors { get; init; } = 4;
    public float FrontDoorFrom { get; init; } = 0.62f; // behind the front axle
    public float FrontDoorLength { get; init; } = 1.03f;
    public float RearDoorLength { get; init; } = 0.92f;
    public string Trim { get; init; } = "PlasticGloss";
    public bool RearGlass { get; init; } = true; // false: an engine cover with louvres
    public bool Panelled { get; init; } // a delivery van: no glass behind the driver
}

/// <summary>A lamp drawn on the front or rear face; heights count down from the bonnet or boot edge.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record LampStyle
{
    public string Kind { get; init; } = "slim"; // slim, round
    public string Light { get; init; } = "edge"; // what glows in it: edge, blade, bars, squares, none
    public int Count { get; init; } = 1; // round lamps side by side
    public float Inner { get; init; } = 0.44f; // distance from the centre line
    public float Outer { get; init; } // where it ends; 0: it runs round the corner
    public float Below { get; init; } = 0.05f;
    public float Height { get; init; } = 0.085f;
    public float Rise { get; init; } = 0.12f; // climbs towards the flank
    public float Taper { get; init; } = 0.04f; // opens (+) or closes (-) towards the flank
    public float Slant { get; init; } = 0.5f; // lean of the inner end
    public float Wrap { get; init; } = 0.36f; // how far it reaches round the corner
    public bool Bar { get; init; } // joined across the car by a light strip

    /// <summary>A standing blade with a single light guide.</summary>
    public bool Upright => Kind != "round" && Outer > 0f && Height > 2f * (Outer - Inner);

    /// <summary>Too low for an outline of light and for lenses. From a few metres they would be a heap of bright dots.</summary>
    public bool IsLine => Kind != "round" && Light == "edge" && Height < 0.05f;

    /// <summary>Smaller than the triangles of a traffic car.</summary>
    public bool IsSmall(bool cabin) => !cabin || Kind == "round" || Outer > 0f;

    public float MiddleAt(float x, float edge) => edge - Below - Height / 2f + Rise * (x - Inner);
}

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record GrilleStyle
{
    public string Shape { get; init; } = "trapezium"; // trapezium, hex, oval
    public string Fill { get; init; } = "bars"; // bars, teeth, mesh, none
    public float Below { get; init; } = 0.06f;
    public float Height { get; init; } = 0.2f;
    public float TopHalf { get; init; } = 0.4f;
    public float BottomHalf { get; init; } = 0.3f;
    public float Radius { get; init; } = 0.03f;
    public int Slats { get; init; } = 5;
    public string Frame { get; init; } = "PlasticGloss";
}

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record FrontStyle
{
    public LampStyle Lamp { get; init; } = new();
    public LampStyle? Low { get; init; } // a second lamp, further down
    public GrilleStyle? Grille { get; init; } = new();
    public float Band { get; init; } // height of a dark band that joins the lamps
    public string Badge { get; init; } = "strokes"; // strokes, dot, bolt, wing, slit, bars
}

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record RearStyle
{
    public LampStyle Lamp { get; init; } =
        new()
        {
            Inner = 0.4f,
            Below = 0.11f,
            Height = 0.1f,
            Rise = 0.05f,
            Taper = 0f,
            Slant = -0.35f,
            Wrap = 0.3f,
        };
    public bool Tailgate { get; init; } // the lid takes the rear window along
    public bool LowPlate { get; init; } // number plate in the bumper
    public float Bumper { get; init; } = 0.3f; // from the boot's edge down to the bumper
    public float Band { get; init; }
    public bool Lettering { get; init; } // the make in single letters instead of its badge
}

/// <summary>Parts the player can swap; each name picks a variant, see <see cref="Parts.PartCatalog"/>.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record PartChoice
{
    public string FrontBumper { get; init; } = "standard";
    public string RearBumper { get; init; } = "standard";
    public string Skirts { get; init; } = "standard";
    public string Bonnet { get; init; } = "standard";
    public string Spoiler { get; init; } = "none";
    public string Exhaust { get; init; } = "twin";
    public string Mirrors { get; init; } = "standard";
    public string Roof { get; init; } = "standard";
    public string Fenders { get; init; } = "none";
    public string Cargo { get; init; } = "none";
    public string Rims { get; init; } = "five";
    public string Tyres { get; init; } = "road";
    public string BobbleHead { get; init; } = "none";
    public string HangingObject { get; init; } = "none";

    /// <summary>From -1, a small rim in a tall tyre, to 1, a large one in a flat tyre. The wheel as a whole keeps its size.</summary>
    public float RimSize { get; init; }

    /// <summary>The parts that are bare carbon instead of painted.</summary>
    public Slot[] InCarbon { get; init; } = [];

    public bool HasWheelsOf(PartChoice other) => (Rims, Tyres, RimSize) == (other.Rims, other.Tyres, other.RimSize);
}
