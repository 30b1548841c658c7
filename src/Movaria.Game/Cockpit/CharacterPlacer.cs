using Movaria.Cars.Drawing;
using Movaria.Cars.Interior;
using Movaria.Game.Cameras.Views;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.People.Animation.Limbs;
using Movaria.People.Animation.Rig;

namespace Movaria.Game.Cockpit;

/// <summary>Seats the driver in a car. The car doesn't wait: whoever drives gets in as soon as he or she is dressed.</summary>
public sealed class CharacterPlacer : Component
{
    private const float Gravity = 9.81f;

    [Inject]
    private CharacterCustomizeManager _customization;

    private readonly RigPose _pose = new();
    private readonly Posture _posture = new();
    private readonly HandStateMachine _leftHand = new(Side.Left),
        _rightHand = new(Side.Right);
    private CharacterBuilder? _driver;
    private CarState _carState = null!;
    private ImpulseCalculator? _impulse;
    private bool _alreadySetUpCharacter;
    private Vector2 _load;

    public required Seating Seat { get; init; }

    public required SteeringWheelController Wheel { get; init; }

    /// <summary>Height of the floor under the pedals.</summary>
    public required float Floor { get; init; }

    /// <summary>Whether the player sits here. Others wear what they like: <see cref="SetUpCharacterBuilder"/> tells.</summary>
    public required bool IsPlayers { get; init; }

    /// <summary>None while nobody is in the car.</summary>
    public CharacterBuilder? Character => _driver.Alive;

    /// <summary>He or she is in the seat, and dressed.</summary>
    public bool IsReady => Character is { IsSpawnComplete: true };

    /// <summary>Off while the driver is out of the car.</summary>
    public bool IsSeatTaken { get; set; } = true;

    /// <summary>Seen from his own object: it stands under the seat, since the renderer judges by it whether he is in the picture.</summary>
    private People.Animation.Limbs.Cockpit Controls =>
        new(
            Seat.Hip - Transform.LocalPosition,
            Seat.WheelCentre - Transform.LocalPosition,
            Vector3.Transform(Vector3.UnitZ, Degrees.ToRotation(Vector3.UnitX * Seat.Style.WheelTilt)),
            Seat.Style.WheelRadius,
            new Vector3(Seat.Hip.X, Floor + 0.13f, Seat.Hip.Z + 0.72f) - Transform.LocalPosition
        );

    /// <summary>Who drives, and in what; only the first call counts.</summary>
    /// <param name="materialData">Another player's look; none for the saved one.</param>
    public void SetUpCharacterBuilder(string characterName, Dictionary<string, CustomizeData.MaterialData>? materialData)
    {
        if (_alreadySetUpCharacter)
            return;

        _alreadySetUpCharacter = true;
        Seated(characterName, materialData);
    }

    protected override void OnStarted()
    {
        var container = Object.GetInParents<CarContainer>()!;
        (_carState, _impulse) = (container.CarState, container.Object.GetInChildren<ImpulseCalculator>());
        if (IsPlayers)
            SetUpCharacterBuilder(_customization.GetCurrentCharactersCustomization().CharacterName, null);
        else if (!_alreadySetUpCharacter)
            Seated(CharacterSpawnableReferences.Male, _customization.DefaultLook(CharacterSpawnableReferences.Male)); // until somebody's look arrives
    }

    protected override void OnLateFrame()
    {
        if (_driver.Alive is not { } driver)
            return;

        driver.Object.Active = IsSeatTaken && Object.GetInParents<GuidedCar>() is not { Enabled: false };
        if (driver.Model is not { } model || !driver.ActiveAndEnabled)
            return;

        bool isInterior = _carState.IsInterior.Value;
        var felt = (_impulse.Alive?.Acceleration ?? default) / Gravity;
        _load = Vector2.Lerp(_load, Vector2.Clamp(new(felt.X, felt.Z), -Vector2.One, Vector2.One), Lag.Share(Time.Delta, 0.15f));
        var ahead = Seat.Eye - Transform.LocalPosition + new Vector3(Wheel.Angle * 0.06f, -0.3f, 12);
        _leftHand.Update(Wheel.Angle, Time.Delta);
        _rightHand.Update(Wheel.Angle, Time.Delta);
        var hands = (_leftHand.Along, _rightHand.Along);
        DrivingPose.Sit(model.Skeleton, model.Size, Controls, Wheel.Angle, hands, ahead, _load, (float)Time.Now, _pose, _posture);
        driver.Apply(_pose);
        if (isInterior)
            driver.HideHead();
    }

    private void Seated(string characterName, Dictionary<string, CustomizeData.MaterialData>? look)
    {
        if (!_customization.HasCharacter(characterName))
            Log.Warning($"CharacterPlacer: Character with name {characterName} not found in spawnable references.");
        _driver.Alive?.Object.Destroy();
        _driver = Object.AddChild("Character").Add(new CharacterBuilder { CharacterName = characterName, Tolerance = ShownCar.BehindGlass });
        _driver.TryInitialize();
        _driver.InitializeOutfitController(look);
    }
}
