using Movaria.Game.Cameras;
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cars.Suspension;
using Movaria.Game.Characters;
using Movaria.Game.Cockpit;
using Movaria.Game.Driving;
using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.Culling;
using Movaria.Game.Multiplayer.Players;
using Movaria.Session.Scenes;

namespace Movaria.Game.Multiplayer.Vehicles;

/// <summary>Another player's car: brings it, gives it its own look as soon as that is known, and lets it do what its driver does.</summary>
internal sealed class RemoteCar(NetworkCar shared) : Component, ICullable, IBodiless
{
    /// <summary>From farther away nobody sees who drives.</summary>
    private const float MaxDistanceSquared = 400;

    /// <summary>Most looks are there at once. A car whose look takes longer comes as it left the factory.</summary>
    private const float LookPatience = 0.5f;

    /// <summary>Seconds before asking again for a livery that couldn't be checked.</summary>
    private const float LiveryRetryRate = 15;

    /// <summary>If he doesn't take it away, he has kept it.</summary>
    private const float TakenSeconds = 10;

    [Inject]
    private OthersCars _cars;

    [Inject]
    private CarCustomizationSync _looks;

    [Inject]
    private NetworkCharacterAppearance _clothes;

    [Inject]
    private CharacterCustomizeManager _customization;

    [Inject]
    private NetworkPlayerSpawner _players;

    [Inject]
    private CameraData _cameras;

    [Inject]
    private CameraRig _rig;

    [Inject]
    private VehicleTuningController _tuning;

    [Inject]
    private SuspensionRuntimeApplier _suspension;

    private SharedObject _place = null!;
    private CharacterPlacer? _seat;
    private float _dirt = -1,
        _left = 1;
    private double _takenUntil;

    public NetworkCar Shared => shared;

    /// <summary>None until it has been made.</summary>
    public GuidedCar? Car { get; private set; }

    /// <summary>This player has bought it and drives it already. It isn't shown until its seller's game has taken it away.</summary>
    public bool IsTakenOver
    {
        get => Time.RealNow < _takenUntil;
        set => _takenUntil = value ? Time.RealNow + TakenSeconds : 0;
    }

    public bool IsCulled
    {
        get => field || _left <= 0;
        set;
    }

    /// <summary>Another car stands in the same place and is shown instead.</summary>
    public bool IsInTheWay { get; set; }

    /// <summary>A car that hasn't been heard of for long isn't: its place isn't known any more.</summary>
    public bool IsShown => _place.Visibility > 0 && !IsTakenOver && !IsInTheWay;

    public (Vector3 Low, Vector3 High)? Box =>
        Car.Alive?.Design is { Size: var size, RearEnd: var tail }
            ? (new Vector3(-size.Width / 2, 0, tail), new Vector3(size.Width / 2, size.Height, size.NoseZ))
            : null;

    public void Dissolve(float left, Vector3 eye)
    {
        _left = left;
        if (Car.Alive is not { } car)
            return;

        car.Object.GetRequired<CarLooks>().Shown.Dissolve(left, eye);
        car.Object.GetRequired<CarLamps>().Switched = left > 0 ? null : LampGroups.None;
    }

    protected override void OnEnabled() => _rig.Sight.Bodiless.Add(this);

    protected override void OnDisabled() => _rig.Sight.Bodiless.Remove(this);

    protected override void OnStarted()
    {
        _place = Object.GetRequired<SharedObject>();
        Bring().Forget();
    }

    protected override void OnFrame()
    {
        if (Car.Alive is not { } car)
            return;

        shared.Signals.ApplyTo(car);
        car.Object.Active = IsShown;
        // It is still heard.
        car.Object.GetRequired<CarLooks>().Enabled = !IsCulled;
        _seat.Alive?.IsSeatTaken = !IsCulled && _players.PlayerOf(shared) is { State: MPPlayerState.Car } && IsNear;
        if (shared.DirtLevel.Value == _dirt)
            return;
        _dirt = shared.DirtLevel.Value;
        car.Object.GetRequired<CarLooks>().Dirt = Math.Clamp(_dirt, 0, 1);
    }

    private bool IsNear =>
        _cameras.CurrentCamera.Alive is { } camera && Vector3.DistanceSquared(camera.Transform.Position, Transform.Position) < MaxDistanceSquared;

    private async Task Bring()
    {
        var clothes = FetchClothes();
        string variation = shared.Variation.Value;
        var fetching = _looks.Fetch(shared, UntilDestroyed);
        await Wait.Until(() => fetching.IsCompleted, LookPatience, UntilDestroyed);
        var look = fetching.IsCompleted ? await fetching : null;
        var tuning = look?.ToTuning(variation) ?? _tuning.GetFactoryTuningData(variation);
        if (IsDestroyed || await _cars.Bring(variation, tuning, Object) is not { } car)
            return;

        Car = car;
        _seat = car.Object.GetInChildren<CharacterPlacer>(Include.Inactive);
        Dress(clothes).Forget();
        _suspension.Apply(car.Object.GetRequired<CarSuspension>(), shared.Suspension);
        if (look is null && (look = await fetching) is not null)
        {
            await car.Object.GetRequired<CarLooks>().PrepareToFit();
            UntilDestroyed.ThrowIfCancellationRequested();
            car.Object.GetRequired<DressedVehicle>().ApplyTuningData(look.ToTuning(variation));
        }

        if (look is null)
            return;
        // As it is seen: what its owner has sent may name several parts for one place.
        var dressed = car.Object.GetRequired<DressedVehicle>();
        shared.Look = _tuning.Wearing(dressed.Variation, dressed.Record(variation));
        while (look is { IsLiveryUnchecked: true })
        {
            await Wait.RealSeconds(LiveryRetryRate, UntilDestroyed);
            look = await _looks.Fetch(shared, UntilDestroyed);
        }

        if (look?.Livery is { } livery)
            car.Object.GetRequired<LiveryTarget>().Wear(shared.Livery = livery);
    }

    /// <summary>The driver's. Others see his car before they know him.</summary>
    private async Task<CharacterAppearance?> FetchClothes() =>
        await Wait.Until(() => _players.PlayerOf(shared) is not null, atMost: 60, UntilDestroyed) && _players.PlayerOf(shared) is { } player
            ? await _clothes.Fetch(player)
            : null;

    // If they come before the car, nobody else has to be seated meanwhile.
    private async Task Dress(Task<CharacterAppearance?> clothes)
    {
        if (await clothes is { } look && _seat.Alive is { } seat)
            seat.SetUpCharacterBuilder(look.CharacterName, look.ToLook(_customization));
    }
}
