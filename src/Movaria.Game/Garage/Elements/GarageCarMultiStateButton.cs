/*
 * Shows one of several looks and texts, according to what can be done with the browsed car. A
 * table pairs each state with its look and its text key, and the constructor hands the looks to
 * the base and then sets the texts. Showing a state also starts the ticker that turns the symbol,
 * which ends itself in any state but driving.
 */
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Garage.Elements;

public enum GarageButtonStates
{
    BuySoft,
    BuyHard,
    Select,
    Drive,
    NotEnoughPower,
    DailyRewardCar,
    NotForSale,
}

/// <summary>The one thing to do with the browsed car. Its steering wheel turns while that is to drive off.</summary>
public sealed class GarageCarMultiStateButton : MultiStateButton<GarageButtonStates>, ITicker
{
    private const float DegreesPerSecond = 120;

    /// <summary>
    /// A state needs a row here to get both its look and its text; the two buying states differ in
    /// value but look and read the same.
    /// </summary>
    private static readonly (ButtonState<GarageButtonStates> Look, string Key)[] States =
    [
        (new(GarageButtonStates.BuySoft, ButtonKind.Primary, Interface.Painting.Symbol.CartOutline), "BUY"),
        (new(GarageButtonStates.BuyHard, ButtonKind.Primary, Interface.Painting.Symbol.CartOutline), "BUY"),
        (new(GarageButtonStates.Select, ButtonKind.Primary, Interface.Painting.Symbol.CheckBold), "GARAGE_DONE"),
        (new(GarageButtonStates.Drive, ButtonKind.Primary, Interface.Painting.Symbol.Steering), "DRIVE"),
        (new(GarageButtonStates.NotEnoughPower, ButtonKind.Danger), "NOT_ENOUGH_POWER"),
        (new(GarageButtonStates.DailyRewardCar, ButtonKind.Secondary), "DAILY_REWARD_CAR"),
        (new(GarageButtonStates.NotForSale, ButtonKind.Secondary), "GARAGE_NOT_FOR_SALE"),
    ];

    public GarageCarMultiStateButton()
        : base([.. States.Select(state => state.Look)])
    {
        foreach (var (look, key) in States)
            SetStateLocalizedString(look.State, key);
    }

    /// <summary>
    /// Ticking has ended if the last state wasn't Drive, so the ticker is added again here. Before
    /// the button is attached there is no root, and OnAttached does it instead.
    /// </summary>
    public void Show(GarageButtonStates state)
    {
        (State, Enabled) = (state, state is not (GarageButtonStates.NotForSale or GarageButtonStates.DailyRewardCar));
        Root?.AddTicker(this);
    }

    bool ITicker.Tick(float seconds)
    {
        bool isDriving = State == GarageButtonStates.Drive;
        // The remainder keeps the angle below 360: from 350, a tick of 0.1 seconds adds 12 and
        // gives 2. Other states set the symbol upright.
        SymbolTurn = isDriving ? (SymbolTurn + seconds * DegreesPerSecond) % 360 : 0;
        return isDriving && Root is not null;
    }

    protected override void OnAttached()
    {
        base.OnAttached();
        Root!.AddTicker(this);
    }
}
