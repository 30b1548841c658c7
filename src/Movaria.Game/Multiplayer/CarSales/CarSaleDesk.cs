/*
 * Drives the seller's and the buyer's side of car sales from the HUD's frame loop and holds the
 * two popups. The popups join the HUD object on creation, the rule for getting into cars is handed
 * over on start, and after that each frame updates the seller, then the buyer.
 */
using Movaria.Game.Driving;
using Movaria.Game.Hud;
using Movaria.Game.Multiplayer.CarSales.Buying;
using Movaria.Game.Multiplayer.CarSales.Popups;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.OnFoot;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>Moves both sides of a sale on, frame by frame, and has their windows.</summary>
internal sealed class CarSaleDesk : HudPart, IOnEveryHud
{
    [Inject]
    private NetworkSessionManager _sessions;

    [Inject]
    private CarSeller _seller;

    [Inject]
    private NetworkCarSaleMessenger _buyer;

    /// <summary>
    /// Exists in every mode, but is part of the HUD only in a session.
    /// </summary>
    public CarSalePricePopupController PricePopup { get; } = new();

    public CarBuyPopupController BuyPopup { get; } = new();

    protected override bool WorksOnFoot => true;

    protected override void OnCreated()
    {
        if (GameStateManager.Mode is not SessionGameState)
            return;

        Object.Add(PricePopup);
        Object.Add(BuyPopup);
    }

    /// <summary>
    /// Hands over the method itself, so the seller decides anew at each call. Without a
    /// FreeRideEnterExit nothing happens.
    /// </summary>
    protected override void OnStarted() => Object.Get<FreeRideEnterExit>()?.MayGetIn = _seller.MayGetIn;

    protected override void OnFrame(VehicleController car)
    {
        // Without a runner there is no session whose sales could move on.
        if (_sessions.Runner is null)
            return;

        _seller.Update();
        _buyer.Update();
    }
}
