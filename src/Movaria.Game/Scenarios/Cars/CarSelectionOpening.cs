/*
 * Shows up to four cars one at a time, with buttons to page, to sit inside and to toggle a wiper,
 * and the price of the chosen car above them. Build lays out the light, ground, camera rig and one
 * empty place for each car; CarSelectionScreen then fills the places and adds the buttons once all
 * the cars are there. CarSelection holds which car is chosen, and InteriorSelection reads it from
 * there, so the interior view must be left before the choice changes. The drifting rig and the
 * wiper run by themselves, frame by frame.
 */
using Movaria.Engine.Playing;
using Movaria.Game.Cars;
using Movaria.Game.City.Lighting;
using Movaria.Game.Cockpit;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.States;
using Movaria.Modelling;

namespace Movaria.Game.Scenarios.Cars;

/// <summary>A few cars to page through, from outside and from the driver's seat, with a camera that drifts about.</summary>
public sealed class CarSelectionOpening : Opening
{
    private const int Count = 4;

    internal const string Scene = "Scenarios/CarSelection";

    public override Task Open(GameHost game) => game.World.LoadScene(Scene);

    internal static async Task Build(Scene scene, CancellationToken cancel)
    {
        var game = GameHost.Current;
        var ground = new MeshBuilder();
        ground.Patch("Concrete", Frame.Identity, -60, 60, -60, 60, 0);
        scene.Create("Lighting").Add(new LevelLightmapData());
        scene.Create("Ground").Add(new MeshView { Mesh = ground.Mesh });
        // On the right, since the camera comes to rest on the left.
        var rig = scene.Create("Camera rig", at: Pose.At(new Vector3(3, 0, 0)));
        // The drift moves the rig only; the camera below keeps its own offset and tilt relative to
        // it.
        rig.Add(new MovementCameraUI());
        rig.AddChild("Camera", at: Pose.At(new Vector3(-1, 1.9f, -7), new Vector3(8, -14, 0))).Add(new Viewpoint());

        string[] ids = TestCars.Ids(game, Count);
        var home = scene.Create("Scripts", at: Pose.At(Vector3.Zero, new Vector3(0, 205, 0)));
        // These objects are only places at first. Their order is that of ids, and the screen
        // relies on the two arrays matching index by index.
        var cars = ids.Select(id => home.AddChild(id)).ToArray();
        home.Add(new CarSelectionScreen(ids, cars));
        await Task.CompletedTask;
    }
}

/// <summary>Brings the cars, and has a button for all that can be done with them.</summary>
internal sealed class CarSelectionScreen(string[] ids, SceneObject[] places) : Component
{
    [Inject]
    private GameHost _game;

    [Inject]
    private CarsDatabase _catalogue;

    [Inject]
    private ItemPriceRepo _prices;

    protected override void OnStarted()
    {
        World.Find<LevelLightmapData>()!.Show(DayTime.Day);
        Begin().Forget();
    }

    private async Task Begin()
    {
        // The cars come one after another, and all places stay active meanwhile; CarSelection
        // hides all but the first afterwards.
        for (int i = 0; i < ids.Length; i++)
            await TestCars.Bring(_game, ids[i], places[i]);
        // The scene may have been left while the cars were loading, and then there is nothing to
        // add a screen to.
        if (IsDestroyed)
            return;

        var cars = new CarSelection(places);
        var interiors = new InteriorSelection(cars);
        var stats = new ChangeCarStats();
        var wiper = Object.AddChild("Wiper", at: Pose.At(new Vector3(-3, 1.2f, 0))).Add(new DummyWiper());
        // It shares the blade's object, so the Wiper button also triggers its log lines.
        wiper.Object.Add(new TestTT());
        ShowStats();
        Object.Add(
            new Screen
            {
                Content = new Column(Space.S)
                {
                    stats.SetPrice.Named("CarPrice"),
                    new Row(Space.S)
                    {
                        new Button("", icon: Symbol.ChevronLeft).Named("PreviousCar").OnClick(() => Turn(cars.PreviousCar)),
                        new Button("Inside").Named("Interior").OnClick(interiors.InteriorViewActive),
                        new Button("", icon: Symbol.ChevronRight).Named("NextCar").OnClick(() => Turn(cars.NextCar)),
                        new Button("Wiper").Named("Wiper").OnClick(() => wiper.Object.Active = !wiper.Object.Active),
                    },
                }.Pin(Anchor.Bottom, bottom: Space.Xl),
            }
        );

        void Turn(Action turn)
        {
            // This has to come before the turn: Leave shows the driver's head in the current car,
            // which afterwards would be the next one.
            interiors.Leave();
            turn();
            ShowStats();
        }

        void ShowStats()
        {
            // The entry is found by position but the price by id, so ids must be in the order of
            // the catalogue.
            var car = _catalogue.GetCarEntriesSingleplayer()[cars.CarSelector].CarRepo.Design.Data;
            stats.Show(new CarStats(_prices.GetItemPrice(ids[cars.CarSelector]).Price, car.Power, car.TopSpeed));
        }
    }
}

/// <summary>One of several cars is shown.</summary>
public sealed class CarSelection
{
    private readonly SceneObject[] _carsList;

    public CarSelection(SceneObject[] carsList)
    {
        _carsList = carsList;
        for (int i = 0; i < carsList.Length; i++)
            carsList[i].Active = i == 0;
    }

    public int CarSelector { get; private set; }

    public SceneObject Current => _carsList[CarSelector];

    public void NextCar() => Show(CarSelector + 1);

    public void PreviousCar() => Show(CarSelector - 1);

    /// <summary>
    /// Wraps round at both ends. The length is added first because % keeps the sign: with 4 cars,
    /// -1 becomes 3 % 4 = 3, and 4 becomes 8 % 4 = 0. The old car must be hidden before CarSelector
    /// changes, since Current depends on it.
    /// </summary>
    private void Show(int car)
    {
        Current.Active = false;
        CarSelector = (car + _carsList.Length) % _carsList.Length;
        Current.Active = true;
    }
}

/// <summary>Looks out of the chosen car instead of at it.</summary>
public sealed class InteriorSelection(CarSelection carExterior)
{
    private SceneObject? _interiorCamera;

    /// <summary>In and out again.</summary>
    public void InteriorViewActive()
    {
        // The camera itself is the state: while it lives the view is inside. A car without a
        // CharacterPlacer leaves the view as it is.
        if (_interiorCamera.IsAlive)
            Leave();
        else if (carExterior.Current.GetInChildren<CharacterPlacer>() is { } driver)
            Enter(driver);
    }

    /// <summary>
    /// Paging calls this even when nobody is inside; then there is no camera to destroy, and the
    /// head is merely set to shown again.
    /// </summary>
    public void Leave()
    {
        _interiorCamera.Alive?.DestroyNow();
        ShowHead(true);
    }

    private void Enter(CharacterPlacer driver)
    {
        // The camera becomes a child of the driver, whose own offset would be added to the eye's.
        // Taking it off first cancels that: an eye at height 1.2 and a driver at 0.3 give 0.9.
        var place = Pose.At(driver.Seat.Eye - driver.Transform.LocalPosition);
        _interiorCamera = driver.Object.AddChild("Interior camera", at: place);
        // The short near distance keeps parts of the cabin close to the eye from being cut away.
        _interiorCamera.Add(new Viewpoint { Priority = 1, Near = 0.05f });
        ShowHead(false);
    }

    private void ShowHead(bool isShown) => carExterior.Current.GetInChildren<CarContainer>()?.CarState.IsInterior.Set(!isShown);
}

/// <param name="CarPower">In horsepower.</param>
/// <param name="CarSpeed">In km/h.</param>
public readonly record struct CarStats(float CarPrice, float CarPower, float CarSpeed);

/// <summary>Shows what a car costs; its other figures have no place on the screen yet.</summary>
public sealed class ChangeCarStats
{
    public Label SetPrice { get; } = new("", TypeScale.Heading);

    /// <summary>
    /// The invariant culture keeps the decimal sign the same whatever the system's language.
    /// </summary>
    public void Show(CarStats setCarStats) => SetPrice.Text = setCarStats.CarPrice.ToString(System.Globalization.CultureInfo.InvariantCulture);
}

/// <summary>Drifts slowly from one random place to the next, and comes to rest on the left.</summary>
public sealed class MovementCameraUI : Component
{
    private const float Near = 1,
        SlowBelow = 1.1f,
        StopBelow = 1;

    private Vector3 _newPosition;
    private float _newTurn;

    /// <summary>Of the places: the least value of both axes, and the greatest.</summary>
    public Vector2 Range { get; init; } = new(-3, 3);

    public Vector2 YRotationRange { get; init; } = new(-20, 20);

    /// <summary>The share of the way in a second.</summary>
    public float LerpSpeed { get; private set; } = 0.05f;

    /// <summary>
    /// The first target is the starting place itself, so the first frame finds it reached and draws
    /// a real one.
    /// </summary>
    protected override void OnCreated() => (_newPosition, _newTurn) = (Transform.Position, Transform.Angles.Y);

    protected override void OnFrame()
    {
        // Each frame covers a share of what is left, so the rig slows down as it approaches and
        // would hardly ever arrive. That is why a target counts as reached within Near.
        float share = Math.Clamp(Time.Delta * LerpSpeed, 0, 1);
        Transform.Position = Vector3.Lerp(Transform.Position, _newPosition, share);
        Transform.Angles = Transform.Angles with { Y = Transform.Angles.Y + Degrees.Between(Transform.Angles.Y, _newTurn) * share };
        if (Vector3.Distance(Transform.Position, _newPosition) < Near)
            (_newPosition, _newTurn) = (new Vector3(Draw(Range), 0, Draw(Range)), Draw(YRotationRange));
        // Speed only ever falls here: 0.05 at first, 0.03 once X is below 1.1, and 0 below 1. At 0
        // the rig no longer moves, so X stays below 1 and the rest is final, though targets may
        // still be drawn.
        if (Transform.Position.X < SlowBelow)
            LerpSpeed = Transform.Position.X < StopBelow ? 0 : 0.03f;
    }

    private static float Draw(Vector2 range) => float.Lerp(range.X, range.Y, Random.Shared.NextSingle());
}

/// <summary>A blade that swings about its lower end.</summary>
public sealed class DummyWiper : Component
{
    private static readonly Vector3 PinPoint = new(0, -0.5f, 0);

    protected override void OnCreated()
    {
        var blade = new MeshBuilder();
        // The corners are (-0.03, -0.5, -0.01) and (0.03, 0.5, 0.01), so the blade is centred on
        // its object with the pin in the middle of its lower edge.
        blade.Box("SteelDark", PinPoint - new Vector3(0.03f, 0, 0.01f), -PinPoint + new Vector3(0.03f, 0, 0.01f));
        Object.Add(new MeshView { Mesh = blade.Mesh });
    }

    protected override void OnFrame()
    {
        // Turning happens about the object's centre. The pin's place is noted before the turn, and
        // the object is then shifted by as much as the pin has moved, which holds the lower end
        // still.
        var pin = Transform.ToWorld(PinPoint);
        // The sine gives a step of at most half a degree, added to the present rotation each
        // frame. Its sign decides the direction, so the blade turns one way for half a period and
        // back for the other.
        Transform.Rotation =
            Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(MathF.Sin((float)Time.Now) * 0.5f)) * Transform.Rotation;
        Transform.Position += pin - Transform.ToWorld(PinPoint);
    }
}

/// <summary>Says in the log when its object comes and goes.</summary>
public sealed class TestTT : Component
{
    protected override void OnEnabled() => Log.Info("aici");

    protected override void OnDisabled() => Log.Info("Dincolo");
}
