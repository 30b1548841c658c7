/*
 * Offers a plate text for sale when it is neither empty nor the one on the car. The text waits in
 * a field until it is bought, because the base class passes on only the item id, which is the same
 * for every text.
 */
using Movaria.Game.Audio;

namespace Movaria.Game.Looks.Customize.States;

/// <summary>Each new text for the plates is paid for.</summary>
public sealed class LicensePlateState(TuningStateContext context) : BaseTuningState(context, AnchorNames.LICENSE_PLATE_ANCHOR)
{
    public const string LICENSE_PLATE_ITEM_ID = "License_Plate";

    private string _licensePlateText = "";

    protected override AudioElementID Sound => AudioElementID.Buy_Button_Positive;

    public override void OnStateEnter() => Subscribe(Topics.Customization.LICENSE_PLATE_TEXT_EDITED, OnLicensePlateTextEdited);

    public override void OnStateExit()
    {
        base.OnStateExit();
        Publish(Topics.Customization.LICENSE_PLATE_EXIT);
    }

    /// <summary>
    /// Nothing enters the inventory, so the next text costs again.
    /// </summary>
    protected override void OnBuySuccess(string itemId) => Publish(Topics.Customization.LICENSE_PLATE_TEXT_CHANGED, _licensePlateText);

    /// <summary>
    /// Leaves out the base class's part messages; the purchase sound is played separately.
    /// </summary>
    protected override void AnnouncePurchase(string itemId) { }

    private void OnLicensePlateTextEdited(string text)
    {
        _licensePlateText = text;
        if (text == "" || text == Vehicle.VehiclePlateController.GetCarPlateData().PlateString)
            OfferNothing();
        else
            Offer(LICENSE_PLATE_ITEM_ID, isOwned: false);
    }
}
