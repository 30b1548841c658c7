using Movaria.Game.Audio;

namespace Movaria.Game.Looks.Customize.States;

/// <summary>Paint and lights: each change is paid for, one surface at a time, and nothing goes into the inventory.</summary>
public sealed class PaintState(TuningStateContext context, string anchorId, string paintAnchorId) : BaseTuningState(context, anchorId)
{
    private string _paintAnchorId = paintAnchorId;

    protected override AudioElementID Sound => AudioElementID.UI_BuyPaint;

    public override void OnStateEnter()
    {
        Subscribe(Topics.Customization.PAINT_BODY_PART_SELECTED, OnPartSelected);
        Subscribe(Topics.Customization.PICKER_COLOR_CHANGED, _ => OnPaintChanged());
        Subscribe(Topics.Customization.MATERIAL_PROPERTY_CHANGED, _ => OnPaintChanged());
        if (!AnchorNames.IsInteriorAnchor(AnchorId))
            View.PaintController.Show();
    }

    public override void OnStateExit()
    {
        base.OnStateExit();
        View.PaintController.Hide();
    }

    protected override void OnBuySuccess(string itemId) { }

    protected override void OnKept(string itemId) => Publish(Topics.Customization.CAR_COLOR_CHANGED);

    private void OnPartSelected(string paintAnchor)
    {
        _paintAnchorId = paintAnchor;
        View.LeaveOffer();
        Context.TuningController.RevertToSavedPaint();
        OfferNothing();
    }

    private void OnPaintChanged()
    {
        var surface = Vehicle.VehiclePaintController.GetBodyPart(_paintAnchorId)!;
        var saved = Context.TuningController.GetSavedTuningData(Vehicle).PaintData.CarPartsColors;
        if (saved.Exists(paint => paint.AnchorName == _paintAnchorId && surface.LooksLike(paint)))
            OfferNothing();
        else
            Offer(_paintAnchorId, isOwned: false);
    }
}
