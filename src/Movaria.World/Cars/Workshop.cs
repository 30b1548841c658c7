/*
 * Keeps the meshes of one car by slot and remakes only those that a new choice of parts touches.
 * The constructor cuts the skin, lets Shell divide it into panels, adds the fixed details and then
 * makes the chosen parts, which take their panels from the divided skin. Fit swaps parts, Model
 * gathers the meshes into a CarModel, and Clear drops them until Refill builds them again from the
 * current Design. Make and its helpers read Design, so it has to be up to date before they run.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Heavy;
using Movaria.Cars.Interior;
using Movaria.Cars.Parts;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars;

/// <summary>
/// One car being worked on. The costly skin is cut once and kept; fitting other parts makes only those anew,
/// in a few milliseconds.
/// </summary>
public sealed class Workshop
{
    /// <summary>Slots that hold a part the player can choose.</summary>
    private static readonly (Slot Slot, Func<PartChoice, string> Choice)[] Choices =
    [
        (Slot.FrontBumper, p => p.FrontBumper),
        (Slot.RearBumper, p => p.RearBumper),
        (Slot.Skirts, p => p.Skirts),
        (Slot.Bonnet, p => p.Bonnet),
        (Slot.Spoiler, p => p.Spoiler),
        (Slot.Exhaust, p => p.Exhaust),
        (Slot.MirrorLeft, p => p.Mirrors),
        (Slot.MirrorRight, p => p.Mirrors),
        (Slot.Roof, p => p.Roof),
        (Slot.Fenders, p => p.Fenders),
        (Slot.Cargo, p => p.Cargo),
        (Slot.BobbleHead, p => p.BobbleHead),
        (Slot.HangingObject, p => p.HangingObject),
    ];

    /// <summary>
    /// Made once from the car and kept through Fit and Clear, as Refill takes over only the meshes
    /// and the skin.
    /// </summary>
    private readonly BodySurface _surface;
    private readonly TailRise _tail;

    /// <summary>None on a bus or lorry, whose panels are not swapped.</summary>
    private Skin? _skin;
    private Dictionary<Slot, CarPart> _parts = [];
    /// <summary>
    /// Outlives Clear, since the points take little room. Model passes on this very dictionary, and
    /// Exhaust alters it in place.
    /// </summary>
    private readonly Dictionary<string, Vector3> _anchors = [];
    private MeshData _wheel,
        _rearWheel,
        _brake;
    /// <summary>
    /// Held while the geometry is dropped, made again or gathered for a model.
    /// </summary>
    private readonly Lock _filling = new();
    /// <summary>
    /// True from Clear until the next Refill; meanwhile the skin is null and the meshes are empty.
    /// </summary>
    private bool _isEmpty;

    public CarDesign Design { get; private set; }

    /// <summary>Where each painted place lies on the sheet of a livery, whatever parts are fitted.</summary>
    public LiveryMap Livery { get; }

    public Workshop(CarDesign car)
    {
        // Set first, because Shell, Details, Make and Brake read the property and not the
        // argument. Livery likewise has to exist before Shell.
        Design = car;
        (_surface, _tail) = (new BodySurface(car), new TailRise(car));
        Livery = new LiveryMap(car);
        _skin = car.Side.Cabin ? CarBuilder.CutSkin(car, _surface, Detail.Full) : null;
        Add(Slot.Shell, _skin is null ? CarBuilder.WholeBody(car, _surface, Detail.Full) : Shell(_skin));
        Details();
        foreach (var (slot, choice) in Choices)
            _parts[slot] = Make(slot, choice(car.Parts));

        (_wheel, _rearWheel) = CarBuilder.Wheels(car, Detail.Full);
        _brake = Brake();
    }

    public Seating Seating => Seating.For(Design, _surface);

    /// <summary>Any thread may ask for it, and should after <see cref="Clear"/>.</summary>
    public CarModel Model
    {
        get
        {
            lock (_filling)
            {
                Refill();
                return new()
                {
                    Parts = [.. _parts.Values.Where(p => p.Mesh.Positions.Count > 0)],
                    Mounts = CarBuilder.WheelMounts(Design),
                    Wheel = _wheel,
                    RearWheel = _rearWheel,
                    Brake = _brake,
                    Anchors = _anchors,
                };
            }
        }
    }

    /// <summary>Fits other parts and returns those that changed, empty ones included. Wheels are in <see cref="Model"/>.</summary>
    public IReadOnlyList<CarPart> Fit(PartChoice parts)
    {
        var before = Design.Parts;
        // A slot counts as changed if its choice differs or if it goes into or out of carbon. Both
        // mirrors read one choice, so new mirrors change two slots.
        var others = Array.FindAll(Choices, part =>
            part.Choice(before) != part.Choice(parts) || before.InCarbon.Contains(part.Slot) != parts.InCarbon.Contains(part.Slot)
        );
        bool hasOtherWheels = !before.HasWheelsOf(parts);
        // After Clear, Make would find no skin, so the geometry comes back first. If nothing
        // differs it stays away, and the next Model builds it from the new Design.
        if (others.Length > 0 || hasOtherWheels)
            lock (_filling)
                Refill();
        // Must come before the calls below, which take rims and carbon from Design.Parts.
        Design = Design with { Parts = parts };
        if (hasOtherWheels)
        {
            _brake = Brake();
            (_wheel, _rearWheel) = CarBuilder.Wheels(Design, Detail.Full);
        }

        // The assignment yields the new part, so each one is stored and returned at once, in the
        // order of Choices. Callers need the empty ones to know which part to take off.
        return Array.ConvertAll(others, part => _parts[part.Slot] = Make(part.Slot, part.Choice(parts)));
    }

    /// <summary>
    /// Gives up the geometry, some twenty megabytes. It is made again if somebody asks for it after all, which takes as
    /// long as the first time.
    /// </summary>
    public void Clear()
    {
        lock (_filling)
        {
            (_isEmpty, _skin, _parts) = (true, null, []);
            // One empty mesh stands in for the three, so that the fields are never null.
            _wheel = _rearWheel = _brake = new MeshData();
        }
    }

    private void Refill()
    {
        if (!_isEmpty)
            return;
        // A second workshop does the whole work and this one takes over its results. It starts
        // from the current Design, so parts fitted since the start are included.
        var again = new Workshop(Design);
        (_isEmpty, _skin, _parts, _wheel, _rearWheel, _brake) = (false, again._skin, again._parts, again._wheel, again._rearWheel, again._brake);
    }

    /// <summary>
    /// Depends on the rims as well as the car, so Fit remakes it along with the wheels. A power of
    /// exactly 170 still gets "Alu".
    /// </summary>
    private MeshData Brake() =>
        new WheelBuilder(
            Design.Size.WheelRadius,
            Design.FittedRimRadius,
            Design.Size.TyreWidth,
            RimCatalog.Styles[Design.Parts.Rims],
            Detail.Full
        ).Brake(Design.Data.Power > 170f && Design.Parts.Rims is not ("steel" or "trail") ? "Caliper" : "Alu"); // small holes would show red dots

    private void Add(Slot slot, MeshData mesh) => _parts[slot] = new(slot, mesh);

    /// <summary>Divides the skin into its panels, and finishes what is left of it.</summary>
    private MeshData Shell(Skin skin)
    {
        var lines = new PanelLines(Design, _surface, skin);
        var mesh = lines.ShutLines();
        // The panels have to be told apart before anything is extracted by panel, here or later in
        // Panelled.
        lines.Divide();

        var body = skin.Extract(f => f.Panel == Panel.Shell, withLayers: true);
        var finish = new PanelFinish(Design, _surface, body, Detail.Full);
        if (!Design.Rear.LowPlate)
            finish.Niche();
        finish.Recess();
        mesh.Append(SkinExport.Mesh(body, Livery));
        if (Design.Side.Open)
            mesh.Append(new OpenTop(Design, _surface).Build(simple: false));
        // By now the open top is part of the mesh, so it gets the livery and passes through the
        // tail's change too.
        Livery.Cover(mesh);
        return _tail.Apply(mesh);
    }

    /// <summary>
    /// Only the ornaments use the variant; other parts find their choice in Design. A slot that
    /// does not suit the car falls through to an empty mesh, so each slot in Choices keeps an
    /// entry. A front bumper without a cabin, for example, fails the first arm and gets just its
    /// grille.
    /// </summary>
    private CarPart Make(Slot slot, string variant)
    {
        var aero = new Aero(Design, _surface);
        bool cabin = Design.Side.Cabin;
        var mesh = slot switch
        {
            Slot.FrontBumper when cabin => Panelled(
                Panel.FrontBumper,
                finish => finish.Front(),
                new GrilleFill(Design, _surface, Detail.Full).Build(),
                new BumperParts(Design, _surface).Front()
            ),
            Slot.RearBumper when cabin => Panelled(Panel.RearBumper, finish => finish.Rear(), new BumperParts(Design, _surface).Rear()),
            Slot.Bonnet when cabin => Panelled(Panel.Bonnet, finish => finish.Bonnet(), aero.BonnetScoop()),
            Slot.FrontBumper => new GrilleFill(Design, _surface, Detail.Full).Build(),
            Slot.Skirts when cabin => new SideParts(Design, _surface).Skirts(),
            Slot.Fenders when cabin => new SideParts(Design, _surface).Fenders(),
            Slot.Spoiler when cabin => aero.Spoiler(),
            Slot.Roof when cabin && !Design.Side.Open => new RoofParts(Design, _surface).Build(),
            Slot.MirrorRight => cabin ? new Fittings(Design, _surface).Mirror(Detail.Full) : HeavyParts.Mirror(Design, _surface),
            Slot.MirrorLeft => MirrorGlass.LeftFrom(cabin ? new Fittings(Design, _surface).Mirror(Detail.Full) : HeavyParts.Mirror(Design, _surface)),
            Slot.Exhaust when Design.Category != "truck" => Exhaust(),
            Slot.Cargo => LorryParts.Cargo(Design, simple: false),
            Slot.BobbleHead => Ornaments.BobbleHead(variant, Seating.For(Design, _surface)),
            Slot.HangingObject => Ornaments.HangingObject(variant, Seating.For(Design, _surface), _surface),
            _ => new MeshData(),
        };
        // Done before the livery, which then meets "Carbon" instead of paint.
        if (Design.Parts.InCarbon.Contains(slot))
            LeaveUnpainted(mesh);
        if (slot is not (Slot.BobbleHead or Slot.HangingObject))
            Livery.Cover(mesh);

        return new(slot, mesh);
    }

    private static void LeaveUnpainted(MeshData mesh)
    {
        // FindAll returns a list of its own, so removing from SubMeshes does not disturb the loop.
        // Only indices move, as the vertices belong to the whole mesh; both paints end up in one
        // "Carbon" part.
        foreach (var painted in mesh.SubMeshes.FindAll(part => part.Material is "BodyPaint" or "PaintSecond"))
        {
            mesh.SubMeshes.Remove(painted);
            mesh.Part("Carbon").Indices.AddRange(painted.Indices);
        }
    }

    /// <summary>
    /// Needs the skin, so call it only for cars with Side.Cabin, as the arms of Make do. The extras
    /// are appended after the tail's change and are not moved by it.
    /// </summary>
    private MeshData Panelled(Panel panel, Action<PanelFinish> cut, params MeshData[] extras)
    {
        var skin = _skin!.Extract(f => f.Panel == panel);
        var finish = new PanelFinish(Design, _surface, skin, Detail.Full);
        cut(finish);
        finish.Recess();
        var mesh = _tail.Apply(SkinExport.Mesh(skin, Livery));
        foreach (var extra in extras)
            mesh.Append(extra);

        return mesh;
    }

    private MeshData Exhaust()
    {
        var mesh = new Fittings(Design, _surface).Exhaust(out var outlets);
        // The new exhaust may have fewer outlets: going from four to two would otherwise leave
        // exhaust.2 and exhaust.3 behind. The keys are copied because the loop removes from the
        // dictionary.
        foreach (string old in _anchors.Keys.Where(k => k.StartsWith("exhaust")).ToArray())
            _anchors.Remove(old);

        for (int i = 0; i < outlets.Count; i++)
            _anchors[$"exhaust.{i}"] = outlets[i];

        return mesh;
    }

    /// <summary>Everything that stays: plates, lamps, handles, the interior, named points.</summary>
    private void Details()
    {
        var (car, size) = (Design, Design.Size);
        var fittings = new Fittings(car, _surface);
        var details = fittings.Plates(out var plate);
        _anchors["plate.rear"] = plate;
        details.Append(fittings.Badges(Detail.Full));
        details.Append(new LampInserts(car, _surface, Detail.Full).Build(out var lamp));
        _anchors["light.head.right"] = lamp;
        // Half the lamp's height below its upper edge, thus at its middle.
        _anchors["light.tail.right"] = _surface.RearAt(car.Rear.Lamp.Inner + 0.1f, car.Side.Tail - car.Rear.Lamp.Below - car.Rear.Lamp.Height / 2f);
        if (car.Side.Cabin)
        {
            details.Append(fittings.Handles(Detail.Full));
            details.Append(fittings.Louvres());
            details.Append(new TailTrim(car, _surface, Detail.Full).Build());
        }
        else if (car.Category == "bus")
        {
            details.Append(new BusTrim(car, _surface).Build());
        }
        else
        {
            details.Append(LorryParts.Chassis(car, simple: false));
            details.Append(LorryParts.CabTrim(car, _surface));
        }

        // Covers what has been gathered so far; the underbody, wipers, interior and steering wheel
        // are added later and go without livery.
        Livery.Cover(details);
        Add(Slot.Details, details);
        Add(Slot.Underbody, Underbody.Build(car));
        foreach (var wiper in (ReadOnlySpan<Slot>)(Design.SingleSeater ? [] : [Slot.WiperLeft, Slot.WiperRight]))
            _parts[wiper] = new WiperArms(car, _surface).Build(wiper);
        var seat = Seating;
        var cabin = new CabinBuilder(car, _surface, seat);
        Add(Slot.Interior, car.Category == "bus" ? cabin.DriversPlaceIn(HeavyParts.BusCabin(car)) : cabin.Build());
        var place = seat.Wheel.Matrix;
        var steering = new MeshData();
        // The wheel is built about its own origin and then moved into place. Its turning axis is
        // its own z, put through the same matrix without the shift.
        steering.Append(new SteeringWheel(seat.Style).Build(), place);
        _parts[Slot.SteeringWheel] = new(Slot.SteeringWheel, steering, seat.WheelCentre, Vector3.TransformNormal(Vector3.UnitZ, place));
        _anchors["camera.driver"] = seat.Eye;
        _anchors["camera.bonnet"] = car.Side.Cabin ? AboveBonnet() : new Vector3(0f, seat.Eye.Y + 0.1f, size.NoseZ + 0.05f);
        // A car without a hitch gets no such anchor, so whoever looks it up must expect it to be
        // missing.
        if (TowBar.HitchOf(car) is { } hitch)
            _anchors["hitch"] = hitch;
        _anchors["wheel.front.right"] = CarBuilder.WheelMounts(car).First(mount => mount is { Left: false, Rear: false }).Centre;
    }

    /// <summary>Before the windscreen, and so low that the lower edge of the picture shows the bonnet, also a short and steep one.</summary>
    private Vector3 AboveBonnet()
    {
        const float Lowest = 0.08f,
            Highest = 0.19f,
            SlopeToEdge = 0.36f;
        var cowl = On(_surface.CowlLine(0f) + 0.02f);
        float shown = 0;
        // The lower edge of the picture falls 0.36 for each unit ahead. For each point of the
        // bonnet this finds the camera height at which that edge just touches it, and keeps the
        // greatest. A point 1 ahead and 0.25 below the cowl allows 0.11 above the cowl.
        for (float z = cowl.Z + 0.1f; z < Design.Size.NoseZ; z += 0.05f)
            shown = MathF.Max(shown, On(z).Y + SlopeToEdge * (z - cowl.Z));
        // Limits the height to between 0.08 and 0.19 above the cowl. If the nose is too near for a
        // single step, shown stays 0 and the lower limit applies.
        return cowl with { Y = Math.Clamp(shown, cowl.Y + Lowest, cowl.Y + Highest) };

        // Starts inside the body, 0.25 above its underside, and goes up to where it leaves the
        // surface.
        Vector3 On(float z) => _surface.Leave(new Vector3(0f, Design.Size.Clearance + 0.25f, z), Vector3.UnitY);
    }
}
