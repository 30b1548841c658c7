using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Physics.Vehicles.Wheels;
using Movaria.Rendering;

namespace Movaria.Game.Driving;

/// <summary>What is seen of a car, on the road and in the garage: its parts, paint and wheels.</summary>
public sealed class CarLooks(CarBlueprint blueprint) : Placed
{
    [Inject]
    private Renderer _renderer;
    private readonly Workshop _workshop = blueprint.Workshop;
    private IDrivenCar? _car;

    /// <summary>With the parts that are fitted now.</summary>
    public CarDesign Design => _workshop.Design;

    /// <summary>The id of the car, also when it wears a body kit.</summary>
    public string VehicleId => Design.Id;

    public string VariationId => blueprint.VariationId;

    /// <summary>Named points, on a body that is not lowered. They hold for objects below <see cref="BodyShell"/>.</summary>
    public IReadOnlyDictionary<string, Vector3> Anchors => blueprint.Anchors;

    /// <summary>Comes down with the body: the parent for whatever is fixed to it.</summary>
    public required SceneObject BodyShell { get; init; }

    /// <summary>For wipers, materials and pictures; there from <c>OnCreated</c> on.</summary>
    public ShownCar Shown { get; private set; } = null!;

    /// <summary>Metres the body comes down over its wheels; below zero it is raised.</summary>
    public float Lower
    {
        get => -BodyShell.Transform.LocalPosition.Y;
        set => BodyShell.Transform.LocalPosition = new Vector3(0, -value, 0);
    }

    /// <summary>0 clean, 1 as dirty as it gets.</summary>
    public float Dirt
    {
        get => Shown.Dirt;
        set => Shown.Dirt = value;
    }

    /// <summary>Degrees by which the front wheels are turned while the car sleeps.</summary>
    public float ShownSteerAngle { get; set; }

    /// <summary>Swaps the parts and wheels that differ from those on the car, in a few milliseconds.</summary>
    public void Fit(PartChoice parts)
    {
        var before = Design.Parts;
        foreach (var part in _workshop.Fit(parts))
            Shown.Replace(part);
        if (!before.HasWheelsOf(parts) || before.Fenders != parts.Fenders)
            Shown.SetWheels(_workshop.Model);
    }

    protected override void OnCreated()
    {
        _car = Get<IDrivenCar>();
        Shown = Own(blueprint.Shown ?? new ShownCar(_renderer, blueprint.Pieces) { Visible = false });
        Shown.Upholster(Design.Upholstery);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Shown.Visible = true;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Shown.Visible = false;
    }

    // Wheels and wipers also move on a car that stands.
    protected override void OnLateFrame() => OnMoved();

    protected override void OnMoved()
    {
        var car = _car.Alive;
        for (int i = 0; i < Shown.Wheels.Length; i++)
            Shown.Wheels[i] = car?.StanceOf(i) ?? new WheelStance(0, i < 2 ? ShownSteerAngle : 0, Shown.Wheels[i].Spin);

        Shown.Lower = Lower;
        Shown.Place = Transform.Matrix;
    }
}
