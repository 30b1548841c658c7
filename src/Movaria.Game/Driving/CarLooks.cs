using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Physics.Vehicles.Wheels;
using Movaria.Rendering;

namespace Movaria.Game.Driving;

/// <summary>What is seen of a car, on the road and in the garage: its parts, paint and wheels.</summary>
public sealed class CarLooks(CarBlueprint blueprint) : Placed
{
    /// <summary>By then a car on the road mostly wears all that it will wear there.</summary>
    private const float SecondsToDress = 4;

    [Inject]
    private Renderer _renderer;
    private readonly Workshop _workshop = blueprint.Workshop;
    private IDrivenCar? _car;
    private AxleStance _front,
        _rear;
    private Matrix4x4 _shell;

    /// <summary>With the parts that are fitted now.</summary>
    public CarDesign Design => _workshop.Design;

    /// <summary>The geometry of all its parts.</summary>
    public CarModel Model => _workshop.Model;

    /// <summary>The id of the car, also when it wears a body kit.</summary>
    public string VehicleId => Design.Id;

    public string VariationId => blueprint.VariationId;

    /// <summary>Named points, on a body that is not lowered. They hold for objects below <see cref="BodyShell"/>.</summary>
    public IReadOnlyDictionary<string, Vector3> Anchors => blueprint.Anchors;

    /// <summary>Where each painted place lies on the sheet of a livery.</summary>
    public LiveryMap LiveryMap => _workshop.Livery;

    /// <summary>Comes down with the body: the parent for whatever is fixed to it.</summary>
    public required SceneObject BodyShell { get; init; }

    public bool IsOnShow { get; init; }

    /// <summary>For wipers, materials and pictures; there from <c>OnCreated</c> on.</summary>
    public ShownCar Shown { get; private set; } = null!;

    /// <summary>Metres by which its body kit brings the body down over the wheels; below zero it is raised.</summary>
    public float Lower
    {
        get;
        set
        {
            field = value;
            LowerBody();
        }
    }

    /// <summary>Sets its wheels as the suspension has been tuned, on top of what the body kit does.</summary>
    public void Stand(AxleStance front, AxleStance rear)
    {
        (_front, _rear) = (front, rear);
        LowerBody();
    }

    /// <summary>0 clean, 1 as dirty as it gets.</summary>
    public float Dirt
    {
        get => Shown.Dirt;
        set => Shown.Dirt = value;
    }

    /// <summary>Degrees by which the front wheels are turned while the car sleeps.</summary>
    public float ShownSteerAngle { get; set; }

    /// <summary>Await it before a car that has long been on the road gets other parts: they are made beside the game.</summary>
    public Task PrepareToFit() => GameHost.Current.Dispatcher.InBackground(() => _workshop.Model);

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
        Shown = Own(blueprint.Show(_renderer));
        Shown.IsOnShow = IsOnShow;
        Shown.ArchGap = Design.Body.ArchGap;
        Shown.Upholster(Design.Upholstery);
    }

    protected override void OnStarted()
    {
        // Another player's car has come in all that it wears: several may arrive at once, and each has some twenty megabytes to give up.
        if (_car.Alive is GuidedCar)
            _workshop.Clear();
        else if (!IsOnShow)
            Invoke(_workshop.Clear, SecondsToDress);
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

    private void LowerBody()
    {
        float front = _front.On(Design, Lower).Lower,
            rear = _rear.On(Design, Lower).Lower,
            nod = MathF.Atan((front - rear) / Design.Size.Wheelbase);
        BodyShell.Transform.LocalPosition = new Vector3(0, -(front + rear) / 2, 0);
        BodyShell.Transform.LocalAngles = new Vector3(float.RadiansToDegrees(nod), 0, 0);
        _shell = Matrix4x4.CreateRotationX(nod) * Matrix4x4.CreateTranslation(BodyShell.Transform.LocalPosition);
    }

    // Wheels and wipers also move on a car that stands.
    protected override void OnLateFrame() => OnMoved();

    protected override void OnMoved()
    {
        var car = _car.Alive;
        for (int i = 0; i < Shown.Wheels.Length; i++)
            Shown.Wheels[i] = car?.StanceOf(i) ?? new WheelStance(0, i < 2 ? ShownSteerAngle : 0, Shown.Wheels[i].Spin);

        (Shown.Front, Shown.Rear, Shown.Shell) = (_front.On(Design, Lower), _rear.On(Design, Lower), _shell);
        Shown.Place = Transform.Matrix;
    }
}
