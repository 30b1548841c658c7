using Movaria.Cars.Design;
using Movaria.Game.Driving;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;

namespace Movaria.Game.Multiplayer.Nameplates;

/// <summary>
/// Over a car of a session: its player's name, and what others can do with him. Over the player's own car there are only
/// the actions.
/// </summary>
internal sealed class CarFloatingUI(NetworkCar car) : FloatingUIBase(car)
{
    /// <summary>Metres from the camera within which a player can act.</summary>
    public const float Reach = 20;

    private const float OverTheRoof = 0.4f;

    private const float SALE_ACTION_GROUP_ON_FOOT_ANCHORED_Y = 74,
        SALE_ACTION_GROUP_IN_CAR_ANCHORED_Y = 25.439512f;

    [Inject]
    private NameplateOffers _offers;

    private readonly Row _buttons = new(Space.Xs);
    private NameplateButton[] _actions = [];

    public NetworkCar Car => car;

    /// <summary>What the key would do here. Nobody presses what he can't see.</summary>
    public NameplateAction? Offer { get; private set; }

    protected override MPPlayerState PlayerIs => MPPlayerState.Car;

    protected override Vector3? Place =>
        DesignOf() is { } design && !(Object.Get<RemoteCar>() is { IsCulled: true } or { IsShown: false })
            ? Transform.ToWorld(new Vector3(0, design.Size.Height + OverTheRoof, 0))
            : null;

    // Otherwise it would cover the name of the seller, who stands beside the car.
    protected override float Lift =>
        Player?.State == MPPlayerState.Character ? SALE_ACTION_GROUP_ON_FOOT_ANCHORED_Y - SALE_ACTION_GROUP_IN_CAR_ANCHORED_Y : 0;

    protected override void OnCreated()
    {
        base.OnCreated();
        Plate.Add(_buttons);
        _actions = [.. _offers.MakeActions().Where(action => action.IsForOwnCar == car.IsMine).Select(action => new NameplateButton(action))];
        foreach (var button in _actions)
        {
            button.Action.Nameplate = this;
            Object.Add(button.Action);
            _buttons.Add(button);
        }

        _offers.Plates.Add(this);
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        NameplateAction? first = null;
        foreach (var button in _actions)
        {
            button.Visible = Distance <= Reach && Player is not null && button.Action.IsOffered;
            first = button.Visible && !first.IsAlive ? button.Action : first;
        }

        Offer = IsInSight ? first : null;

        foreach (var button in _actions)
            button.Update(_offers);
    }

    protected override void OnDestroyed() => _offers.Plates.Remove(this);

    private CarDesign? DesignOf() => car.IsMine ? Object.GetRequired<VehicleController>().Design : Object.Get<RemoteCar>()?.Car.Alive?.Design;
}
