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

    private readonly BodySurface _surface;
    private readonly LiveryMap _livery;
    private readonly Skin _skin;
    private readonly Dictionary<Slot, CarPart> _parts = [];
    private readonly Dictionary<string, Vector3> _anchors = [];
    private MeshData _wheel,
        _rearWheel,
        _brake;

    public CarDesign Design { get; private set; }

    public Workshop(CarDesign car)
    {
        Design = car;
        _surface = new BodySurface(car);
        _livery = new LiveryMap(car.Size);
        _skin = Skinned(kerbSide: true);
        Body();
        Details();
        foreach (var (slot, choice) in Choices)
        {
            _parts[slot] = Make(slot, choice(car.Parts));
        }

        (_wheel, _rearWheel) = CarBuilder.Wheels(car, Detail.Full);
        _brake = Brake();
    }

    public Seating Seating => Seating.For(Design, _surface);

    public CarModel Model =>
        new()
        {
            Parts = [.. _parts.Values.Where(p => p.Mesh.Positions.Count > 0)],
            Mounts = CarBuilder.WheelMounts(Design),
            Wheel = _wheel,
            RearWheel = _rearWheel,
            Brake = _brake,
            Anchors = _anchors,
        };

    /// <summary>Fits other parts and returns those that changed, empty ones included. Wheels are in <see cref="Model"/>.</summary>
    public IReadOnlyList<CarPart> Fit(PartChoice parts)
    {
        var before = Design.Parts;
        Design = Design with { Parts = parts };
        var changed = new List<CarPart>();
        foreach (var (slot, choice) in Choices)
        {
            if (choice(before) != choice(parts) || before.InCarbon.Contains(slot) != parts.InCarbon.Contains(slot))
            {
                changed.Add(_parts[slot] = Make(slot, choice(parts)));
            }
        }

        if (!before.HasWheelsOf(parts))
        {
            _brake = Brake();
            (_wheel, _rearWheel) = CarBuilder.Wheels(Design, Detail.Full);
        }

        return changed;
    }

    private Skin Skinned(bool kerbSide)
    {
        var skin = new SkinBuilder(Design, _surface, SkinDensity.For(Design, Detail.Full)).Build();
        new BodyCutter(Design, _surface, skin, 0, kerbSide).Cut();
        return skin;
    }

    private MeshData Brake() =>
        new WheelBuilder(Design.Size.WheelRadius, Design.FittedRimRadius, Design.Size.TyreWidth, RimCatalog.Named(Design.Parts.Rims), 0).Brake(
            Design.Data.Power > 170f ? "Caliper" : "Alu"
        );

    private MeshData Mesh(Skin skin, bool right = true, bool left = true) => SkinExport.Mesh(skin, _livery, _ => true, right, left);

    private void Add(Slot slot, MeshData mesh) => _parts[slot] = new(slot, "standard", mesh);

    private void Body()
    {
        if (!Design.Side.Cabin)
        {
            // A bus has its doors on one side only; its panels are not swapped.
            var shell = Mesh(Whole(_skin), left: false);
            shell.Append(Mesh(Whole(Design.Category == "bus" ? Skinned(kerbSide: false) : _skin), right: false));
            Add(Slot.Shell, shell);
            return;
        }

        var body = _skin.Extract(f => f.Panel is Panel.Shell or Panel.FrontDoor or Panel.RearDoor, withLayers: true);
        foreach (var door in (ReadOnlySpan<Panel>)[Panel.FrontDoor, Panel.RearDoor])
        {
            body.Step(f => f.Panel == door, (p, _) => Flange(p, 0.06f), "BodyPaint", StepKind.Remove, seal: "Rubber");
        }

        new PanelFinish(Design, _surface, body, 0).Recess();
        var mesh = Mesh(body);
        if (Design.Side.Open)
        {
            mesh.Append(new OpenTop(Design, _surface).Build(simple: false));
        }

        Add(Slot.Shell, mesh);
        var boot = _skin.Extract(f => f.Panel == Panel.Boot);
        var finish = new PanelFinish(Design, _surface, boot, 0);
        if (!Design.Rear.LowPlate)
        {
            finish.Niche();
        }

        finish.Recess();
        Add(Slot.Boot, Mesh(boot));
        Doors();
    }

    /// <summary>The painted edge of a door or its opening; round the windows it is narrow enough to stay behind the lining.</summary>
    private Vector3 Flange(Vector3 at, float depth) => new(at.Y > _surface.Belt(at.Z) ? -0.014f : -depth, 0f, 0f);

    private Skin Whole(Skin skin)
    {
        var whole = skin.Extract(_ => true, withLayers: true);
        var finish = new PanelFinish(Design, _surface, whole, 0);
        finish.Front();
        finish.Rear();
        finish.Recess();
        return whole;
    }

    private void Doors()
    {
        var seat = Seating.For(Design, _surface);
        float floor = MathF.Max(CabinBuilder.Floor(Design, seat), Design.Size.Clearance + 0.14f);
        var (front, post, rear) = CabinBuilder.Doors(Design);
        Door(Panel.FrontDoor, Slot.DoorRight, Slot.DoorLeft, front, post);
        if (Design.Windows.Doors == 4)
        {
            Door(Panel.RearDoor, Slot.RearDoorRight, Slot.RearDoorLeft, post, rear);
        }

        void Door(Panel panel, Slot rightSlot, Slot leftSlot, float from, float to)
        {
            var skin = _skin.Extract(f => f.Panel == panel);
            skin.Step(_ => true, (p, _) => Flange(p, 0.045f), "BodyPaint", StepKind.Rim);
            new PanelFinish(Design, _surface, skin, 0).Recess();
            var trim = DoorTrim.Right(_surface, from - 0.03f, to + 0.03f, seat.Hip.Y, floor, closed: true);
            trim.Append(new Fittings(Design, _surface).Handle(panel == Panel.RearDoor));
            MeshData right = Mesh(skin, left: false),
                left = Mesh(skin, right: false);
            right.Append(trim);
            left.Append(Mirrored(trim));
            _parts[rightSlot] = OnDoor(rightSlot, "standard", right, false, from);
            _parts[leftSlot] = OnDoor(leftSlot, "standard", left, true, from);
        }
    }

    private CarPart Make(Slot slot, string variant)
    {
        var aero = new Aero(Design, _surface);
        bool cabin = Design.Side.Cabin;
        var mesh = slot switch
        {
            Slot.FrontBumper when cabin => Panelled(
                Panel.FrontBumper,
                finish => finish.Front(),
                new GrilleFill(Design, _surface).Build(),
                new BumperParts(Design, _surface).Front()
            ),
            Slot.RearBumper when cabin => Panelled(Panel.RearBumper, finish => finish.Rear(), new BumperParts(Design, _surface).Rear()),
            Slot.Bonnet when cabin => Panelled(Panel.Bonnet, finish => finish.Bonnet(), aero.BonnetScoop()),
            Slot.FrontBumper => new GrilleFill(Design, _surface).Build(),
            Slot.Skirts when cabin => new SideParts(Design, _surface).Skirts(),
            Slot.Fenders when cabin => new SideParts(Design, _surface).Fenders(),
            Slot.Spoiler when cabin => aero.Spoiler(),
            Slot.Roof when cabin && !Design.Side.Open => new RoofParts(Design, _surface).Build(),
            Slot.MirrorRight => cabin ? new Fittings(Design, _surface).Mirror() : HeavyParts.Mirror(Design, _surface),
            Slot.MirrorLeft => MirrorGlass.LeftFrom(cabin ? new Fittings(Design, _surface).Mirror() : HeavyParts.Mirror(Design, _surface)),
            Slot.Exhaust when Design.Category != "truck" => Exhaust(),
            Slot.Cargo => LorryParts.Cargo(Design, simple: false),
            Slot.BobbleHead => Ornaments.BobbleHead(variant, Seating.For(Design, _surface)),
            Slot.HangingObject => Ornaments.HangingObject(variant, Seating.For(Design, _surface), _surface),
            _ => new MeshData(),
        };
        if (Design.Parts.InCarbon.Contains(slot))
            LeaveUnpainted(mesh);

        // Mirrors hang on the doors and swing with them.
        return cabin && slot is Slot.MirrorLeft or Slot.MirrorRight
            ? OnDoor(slot, variant, mesh, slot == Slot.MirrorLeft, CabinBuilder.Doors(Design).Front)
            : new(slot, variant, mesh);
    }

    private static void LeaveUnpainted(MeshData mesh)
    {
        foreach (var painted in mesh.SubMeshes.FindAll(part => part.Material is "BodyPaint" or "PaintSecond"))
        {
            mesh.SubMeshes.Remove(painted);
            mesh.Part("Carbon").Indices.AddRange(painted.Indices);
        }
    }

    private CarPart OnDoor(Slot slot, string variant, MeshData mesh, bool left, float front)
    {
        var hinge = _surface.SideAt(0.6f, front) - new Vector3(0.035f, 0f, 0f);
        return new(slot, variant, mesh, left ? hinge with { X = -hinge.X } : hinge, Vector3.UnitY) { Opens = left ? 1f : -1f };
    }

    private static MeshData Mirrored(MeshData right)
    {
        var left = new MeshData();
        left.Append(right, Matrix4x4.CreateScale(-1f, 1f, 1f));
        return left;
    }

    private MeshData Panelled(Panel panel, Action<PanelFinish> cut, params MeshData[] extras)
    {
        var skin = _skin.Extract(f => f.Panel == panel);
        var finish = new PanelFinish(Design, _surface, skin, 0);
        cut(finish);
        finish.Recess();
        var mesh = Mesh(skin);
        foreach (var extra in extras)
        {
            mesh.Append(extra);
        }

        return mesh;
    }

    private MeshData Exhaust()
    {
        var mesh = new Fittings(Design, _surface).Exhaust(out var outlets);
        foreach (string old in _anchors.Keys.Where(k => k.StartsWith("exhaust")).ToArray())
        {
            _anchors.Remove(old);
        }

        for (int i = 0; i < outlets.Count; i++)
        {
            _anchors[$"exhaust.{i}"] = outlets[i];
        }

        return mesh;
    }

    /// <summary>Everything that stays: plates, lamps, handles, the interior, named points.</summary>
    private void Details()
    {
        var (car, size) = (Design, Design.Size);
        var fittings = new Fittings(car, _surface);
        var details = fittings.Plates(out var front, out var rear);
        (_anchors["plate.front"], _anchors["plate.rear"]) = (front, rear);
        details.Append(fittings.Badges());
        details.Append(new LampInserts(car, _surface).Build(out var lamp));
        CarBuilder.Pair(_anchors, "light.head", lamp);
        CarBuilder.Pair(
            _anchors,
            "light.tail",
            _surface.RearAt(car.Rear.Lamp.Inner + 0.1f, car.Side.Tail - car.Rear.Lamp.Below - car.Rear.Lamp.Height / 2f)
        );
        if (car.Side.Cabin)
        {
            details.Append(fittings.Louvres());
            details.Append(new TailTrim(car, _surface).Build());
        }
        else if (car.Category == "bus")
        {
            details.Append(new BusTrim(car, _surface).Build());
        }

        _anchors["hitch"] = rear with { Y = 0.4f, Z = size.TailZ - 0.1f };
        if (car.Category == "truck")
        {
            details.Append(LorryParts.Chassis(car, simple: false, out var hitch));
            details.Append(LorryParts.CabTrim(car, _surface));
            _anchors["hitch"] = hitch;
        }

        Add(Slot.Details, details);
        Add(Slot.Underbody, Underbody.Build(car));
        foreach (var wiper in (ReadOnlySpan<Slot>)[Slot.WiperLeft, Slot.WiperRight])
            _parts[wiper] = new WiperArms(car, _surface).Build(wiper);
        var seat = Seating;
        var cabin = new CabinBuilder(car, _surface, seat);
        Add(Slot.Interior, car.Category == "bus" ? cabin.DriversPlaceIn(HeavyParts.BusCabin(car)) : cabin.Build());
        var place = Matrix4x4.CreateRotationX(Seating.WheelTilt * MathF.PI / 180f) * Matrix4x4.CreateTranslation(seat.WheelCentre);
        var steering = new MeshData();
        steering.Append(SteeringWheel.Build(), place);
        _parts[Slot.SteeringWheel] = new(Slot.SteeringWheel, "standard", steering, seat.WheelCentre, Vector3.TransformNormal(Vector3.UnitZ, place));
        _anchors["camera.driver"] = seat.Eye;
        _anchors["camera.bonnet"] = car.Side.Cabin
            ? _surface.Leave(new Vector3(0f, size.Clearance + 0.25f, _surface.CowlLine(0f) + 0.02f), Vector3.UnitY) + new Vector3(0f, 0.19f, 0f)
            : new Vector3(0f, seat.Eye.Y + 0.1f, size.NoseZ + 0.05f);
        _anchors["camera.chase"] = new Vector3(0f, size.Height + 0.75f, size.TailZ - 3.6f);
        CarBuilder.Pair(_anchors, "seat.front", seat.Hip with { X = -seat.Hip.X });
        foreach (var mount in CarBuilder.WheelMounts(car).Where(m => !m.Left))
        {
            CarBuilder.Pair(_anchors, mount.Rear ? "wheel.rear" : "wheel.front", mount.Centre);
        }
    }
}
