using System.Text.Json.Serialization;

namespace Movaria.Cars.Design;

/// <summary>
/// Everything that makes one car different from another; metres and degrees.
/// Positions along the car count from an axle, so the wheelbase can change without breaking the shape.
/// </summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record CarDesign
{
    public string Id { get; init; } = "";
    public string Make { get; init; } = "";
    public string Name { get; init; } = "";
    public string Category { get; init; } = "sedan";
    public string? SoldAs { get; init; } // the garage's category, where the kind of body doesn't tell it
    public bool Special { get; init; } // a collector's piece
    public bool SingleSeater { get; init; } // built for the track, without the equipment of the road
    public bool Starter { get; init; } // the car that a new player owns
    public bool Hidden { get; init; } // in the garage only for those who own it
    public int Year { get; init; } = 2024;
    public Specification Data { get; init; } = new();
    public PaintChoice[] Colours { get; init; } = [new()];
    public string Upholstery { get; init; } = "#523a2a"; // seats, door trims, the band across the dashboard

    /// <summary>Which parts carry the second colour: none, roof, lower, upper, third.</summary>
    public string TwoTone { get; init; } = "none";
    public Proportions Size { get; init; } = new();
    public Silhouette Side { get; init; } = new();
    public Section Body { get; init; } = new();
    public WindowStyle Windows { get; init; } = new();
    public FrontStyle Front { get; init; } = new();
    public RearStyle Rear { get; init; } = new();
    public PartChoice Parts { get; init; } = new();
    public BodyKit[] Kits { get; init; } = [];

    public string FullName => $"{Make} {Name}";

    public bool HasSecondColour => TwoTone != "none" || Category == "bus" || Parts.Cargo == "box";

    /// <summary>Where all of it ends: a lorry's measures are those of its cab, and its frame and load reach further.</summary>
    public float RearEnd => Category == "truck" && Parts.Cargo == "none" ? Size.RearAxle - 0.95f : FurthestRearEnd;

    /// <summary>The same with any load.</summary>
    internal float FurthestRearEnd => Category == "truck" ? Size.RearAxle - 1.5f : Size.TailZ;

    /// <summary>Along the car: the front edge of the first door, the post behind it, the end of the last door.</summary>
    public (float Front, float Post, float Rear) Doors
    {
        get
        {
            float front = Size.FrontAxle - Windows.FrontDoorFrom,
                post = front - Windows.FrontDoorLength;
            return (front, post, Windows.Doors == 4 ? post - Windows.RearDoorLength : post);
        }
    }

    /// <summary>A larger rim takes at most two fifths of the tyre's wall.</summary>
    public float FittedRimRadius => Size.RimRadius + Parts.RimSize * MathF.Min(0.045f, 0.4f * (Size.WheelRadius - Size.RimRadius));
}

/// <summary>What the garage tells the buyer and the physics drive with.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Specification
{
    public float Power { get; init; } = 110f; // kW
    public float Torque { get; init; } = 230f; // Nm
    public float Weight { get; init; } = 1400f; // kg, ready to drive
    public string Drive { get; init; } = "front"; // front, rear, all
    public float ZeroToHundred { get; init; } = 9f; // s
    public float TopSpeed { get; init; } = 205f; // km/h
}

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record PaintChoice
{
    public string Name { get; init; } = "Graphite";
    public string Hex { get; init; } = "#3a3f45";
    public string Finish { get; init; } = "metallic"; // solid, metallic, pearl, matte
    public string Second { get; init; } = "#0b0c0d"; // roof or lower body, if the design has two tones
}

/// <summary>A set of parts bought together; it needs no new body, so it fits at once.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record BodyKit
{
    public string Name { get; init; } = "";
    public float Lower { get; init; } // metres the body comes down
    public PartChoice Parts { get; init; } = new();
}

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Proportions
{
    public float Length { get; init; } = 4.70f;
    public float Width { get; init; } = 1.84f;
    public float Height { get; init; } = 1.45f;
    public float Wheelbase { get; init; } = 2.84f;
    public float FrontOverhang { get; init; } = 0.85f;
    public float Clearance { get; init; } = 0.19f;
    public float WheelRadius { get; init; } = 0.35f;
    public float RimRadius { get; init; } = 0.253f;
    public float TyreWidth { get; init; } = 0.262f;
    public float RearTyreWidth { get; init; } // 0: as in front

    public float FrontAxle => Wheelbase / 2f;
    public float RearAxle => -Wheelbase / 2f;
    public float NoseZ => FrontAxle + FrontOverhang;
    public float TailZ => NoseZ - Length;
}

/// <summary>The car seen from the side.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Silhouette
{
    public float Nose { get; init; } = 0.755f; // height of the bonnet's front edge
    public float Bonnet { get; init; } = 0.905f; // bonnet height half way to the windscreen
    public float Cowl { get; init; } = 1.0f; // foot of the windscreen
    public float CowlBehindAxle { get; init; } = 0.28f;
    public float RoofFrontBehindAxle { get; init; } = 1.32f;
    public float RoofPeakBehindAxle { get; init; } = 1.75f;
    public float RoofFrontDrop { get; init; } = 0.03f;
    public float RoofRearDrop { get; init; } = 0.06f;
    public float RoofRearAheadAxle { get; init; } = 0.2f;
    public float ScreenFootBehindAxle { get; init; } = 0.42f;
    public float BeltFront { get; init; } = 0.945f;
    public float BeltRear { get; init; } = 1.0f;
    public float BeltArc { get; init; } // lifts the window line in its middle
    public float Deck { get; init; } = 1.05f; // boot lid at the foot of the rear window
    public float Tail { get; init; } = 1.03f; // boot lid at its rear edge
    public bool Cabin { get; init; } = true; // false: one box, as for a bus
    public bool Open { get; init; } // no roof
    public float Bed { get; init; } // depth of a pick-up's load bed
    public float Hold { get; init; } // height of a coach's luggage hold; the passengers sit on top of it
}

/// <summary>The car seen from the front and from above.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Section
{
    public float Shelf { get; init; } = 0.05f; // how far the glass stands in from the shoulder
    public float Tumblehome { get; init; } = 24f; // lean of the side windows
    public float SideBow { get; init; } = 0.16f; // curvature of the side windows
    public float RoofCrown { get; init; } = 0.05f;
    public float CantRadius { get; init; } = 0.2f;
    public float BonnetCrown { get; init; } = 0.05f;
    public float BonnetDome { get; init; } // a raised middle, as over a large engine
    public float ShoulderRadius { get; init; } = 0.085f;
    public float CreaseFront { get; init; } = 0.80f;
    public float CreaseRear { get; init; } = 0.87f;
    public float CreaseLean { get; init; } = 0.30f;
    public float CreaseSharpness { get; init; } = 0.014f; // width of the rounding
    public float Scoop { get; init; } = 0.03f; // hollow that catches light low on the doors
    public float SillTuck { get; init; } = 0.38f;
    public float Barrel { get; init; } = 0.13f; // curvature of the flanks from top to bottom
    public float Waist { get; init; } = 0.022f;
    public float FrontTaper { get; init; } = 0.07f;
    public float RearTaper { get; init; } = 0.06f;
    public float FrontBow { get; init; } = 0.16f;
    public float RearBow { get; init; } = 0.10f;
    public float FrontCorner { get; init; } = 0.62f;
    public float RearCorner { get; init; } = 0.45f;
    public float FrontRake { get; init; } = 0.22f;
    public float RearRake { get; init; } = 0.15f;
    public float NoseRadius { get; init; } = 0.2f;
    public float TailRadius { get; init; } = 0.045f;
    public float NoseHollow { get; init; } // dishes the face between lamps and mouth
    public float TailHollow { get; init; } // the same at the back
    public float Flare { get; init; } = 0.018f;
    public float Haunch { get; init; } = 0.0f; // rear wings that swell outwards
    public float FrontCrest { get; init; } = 0.0f; // wings that rise above the bonnet
    public float RearCrest { get; init; } = 0.0f;
    public float PillarBlend { get; init; } = 0.07f; // how softly the rear pillar grows out of the wing
    public float ArchGap { get; init; } = 0.028f;
    public float ArchSquare { get; init; } // 0 round, 1 nearly square
    public bool Cladding { get; init; } // unpainted plastic around the wheels
    public string SideIntake { get; init; } = "none"; // none, tall, blade
    public string WingVent { get; init; } = "none"; // behind the front wheel: none, slot, gills
}
