using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Multiplayer.Players;

namespace Movaria.Game.Multiplayer.Nameplates;

/// <summary>What the key for offers can press.</summary>
internal interface IOffer
{
    bool IsOffered { get; }

    void Press();
}

/// <summary>What the key for offers means just now: a panel that says so, else the nearest nameplate that offers something.</summary>
internal sealed class NameplateOffers(DrivingKeys keys)
{
    private readonly Type[] _actions = [.. Feature.FindAll<NameplateAction>(typeof(NameplateOffers).Assembly).Select(action => action.GetType())];

    public List<CarFloatingUI> Plates { get; } = [];

    /// <summary>Add what isn't on a nameplate, such as a panel beside the road, and remove it when it goes.</summary>
    public List<IOffer> Panels { get; } = [];

    public string KeyName => keys.NameOf(DrivingAction.NameplateOffer);

    public IOffer? AtHand
    {
        get
        {
            foreach (var panel in Panels)
            {
                if (panel.IsOffered)
                    return panel;
            }

            var nearest = Nearest(NameplatePlace.Challenge);
            // The car in which the player sits is always the nearest: one that he can buy goes first. Out of it, he sells his own.
            return nearest.Alive is { Car.IsMine: true, Player.State: MPPlayerState.Car } && Nearest(NameplatePlace.Buy).Alive is { } onSale
                ? onSale.Offer
                : nearest.Alive?.Offer;
        }
    }

    public IEnumerable<NameplateAction> MakeActions() =>
        _actions.Select(type => (NameplateAction)Activator.CreateInstance(type)!).OrderBy(action => action.Place);

    /// <param name="last">Offers that come after this one don't count.</param>
    private CarFloatingUI? Nearest(NameplatePlace last)
    {
        CarFloatingUI? nearest = null;
        foreach (var plate in Plates)
        {
            if (plate.Offer.Alive is { } offer && offer.Place <= last && (!nearest.IsAlive || plate.Distance < nearest.Distance))
                nearest = plate;
        }

        return nearest;
    }
}

/// <summary>Presses what is offered.</summary>
internal sealed class NameplateKey : HudPart
{
    [Inject]
    private NameplateOffers _offers;

    protected override bool WorksOnFoot => true;

    protected override void OnFrame(VehicleController car)
    {
        if (Keys.WasPressed(DrivingAction.NameplateOffer))
            _offers.AtHand?.Press();
    }
}

internal sealed class NameplatesAnswer() : KeyAnswer(game => game.Get<NameplateOffers>().AtHand is not null, DrivingAction.NameplateOffer);
