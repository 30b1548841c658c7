/*
 * Holds the colours and float properties of a car's paintable surfaces and shows them through
 * CarLooks. Setup fills the surfaces from a saved record, and GetCarPaintData turns their present
 * state, previews included, back into one. On an edited car, topics drive the rest: the selected
 * surface becomes the active part, its values go out to the picker and sliders, and their changes
 * are written into it and shown. Mount parts before calling Setup, because installing rims resets
 * their paint.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using SkiaSharp;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Looks.Paint;

/// <summary>Keeps the paint of a car, and lets picker and sliders of the customize screen work on it.</summary>
public sealed class VehiclePaintController(CarLooks looks) : Component
{
    /// <summary>Glass takes only a shade of the colour that is picked.</summary>
    public const float WINDSHIELD_COLOR_MULTIPLIER = 75 / 255f;

    /// <summary>
    /// Stays set when the player moves on to an anchor that isn't for paint; _active then keeps the
    /// picker and sliders off it.
    /// </summary>
    private ColoredBodyPart? _activePart;
    private string _currentColorProperty = "";
    private bool _active;

    /// <summary>Follows the player's picker and sliders.</summary>
    public required bool IsEdited { get; init; }

    public IReadOnlyList<ColoredBodyPart> ColoredBodyParts { get; } = PaintSurfaces.Of(looks.Design);

    /// <summary>
    /// A colour picked for the windshield is stored times 75/255, about 0.29, and goes back to the
    /// picker times the inverse, 3.4.
    /// </summary>
    private float ColorFactor => _activePart?.Anchor == PAINT_WINDSHIELD_ANCHOR ? WINDSHIELD_COLOR_MULTIPLIER : 1;

    public ColoredBodyPart? GetBodyPart(string anchorName) => ColoredBodyParts.FirstOrDefault(part => part.Anchor == anchorName);

    public CarPaintData GetCarPaintData() => new() { CarPartsColors = [.. ColoredBodyParts.Select(part => part.ToStored())] };

    /// <summary>What the record doesn't name gets the factory's paint, so no preview outlasts it.</summary>
    public void Setup(CarPaintData? paintData)
    {
        // The fresh factory list is paired by position, which relies on PaintSurfaces.Of giving
        // the same order for the same design. Factory values go in first and stored ones over
        // them; of two records for one anchor, the first counts.
        foreach (var (part, factory) in ColoredBodyParts.Zip(PaintSurfaces.Of(looks.Design)))
        {
            part.Load(factory.ToStored(), Log);
            foreach (var stored in (paintData?.CarPartsColors ?? []).Where(stored => stored.AnchorName == part.Anchor).Take(1))
                part.Load(stored, Log);
            ApplyProperties(part);
        }
    }

    protected override void OnCreated()
    {
        // Comes before the IsEdited check, so rims are also reset on cars that the player can't
        // edit.
        Listen(Topics.Customization.CAR_PART_INSTALLED, _ => OnRimsInstalled(), part => part.Vehicle.Object == Object && part.AnchorId == RIM_ANCHOR);
        if (!IsEdited)
            return;

        Listen(Topics.Customization.ANCHOR_CHANGED, OnAnchorChanged);
        Listen(Topics.Customization.PAINT_BODY_PART_SELECTED, OnPaintAnchorChanged);
        Listen(Topics.Customization.PICKER_COLOR_CHANGED, OnPickerColorChanged);
        Listen(Topics.Customization.MATERIAL_PROPERTY_CHANGED, OnPaintFloatPropertyChanged);
        Listen(Topics.Customization.MATERIAL_ACTIVE_COLOR_PROPERTY_CHANGED, OnMaterialActiveColorPropertyChanged);
    }

    private void ApplyProperties(ColoredBodyPart part) => part.Show(looks, new PropertyBlock(part));

    private void OnAnchorChanged(string anchorName) => _active = IsPaintAnchor(anchorName);

    private void OnMaterialActiveColorPropertyChanged(string name) => _currentColorProperty = name;

    private void OnPaintAnchorChanged(string anchorName)
    {
        _activePart = GetBodyPart(anchorName);
        if (_activePart is not { } part)
            return;

        // ColorFactor reads _activePart, so the part has to be set before this. Magenta is shown
        // when the surface lacks the current colour property.
        Publish(
            Topics.Customization.SET_PICKER_COLOR,
            part.GetColorProperty(_currentColorProperty)?.Color.Times(1 / ColorFactor).ToShown() ?? SKColors.Magenta
        );
        Publish(Topics.Customization.COLORED_BODY_PART_CHANGED, part);
        foreach (var property in part.FloatProperties)
            Publish(Topics.Customization.SET_PAINT_PROPERTY, (property.Keyword.PropertyName, property.RawValue));
    }

    private void OnPickerColorChanged(SKColor color)
    {
        if (!_active || _activePart?.GetColorProperty(_currentColorProperty) is not { } property)
            return;

        property.Color = StoredColor.Of(color).Times(ColorFactor);
        ApplyProperties(_activePart);
    }

    private void OnPaintFloatPropertyChanged((string Property, float Value) change)
    {
        if (!_active || _activePart?.GetFloatProperty(change.Property) is not { } property)
            return;

        property.RawValue = change.Value;
        ApplyProperties(_activePart);
    }

    // New rims come unpainted.
    private void OnRimsInstalled()
    {
        // Stock rims that come back arrive here too, since TuningAnchor announces them in the same
        // way. The design's surfaces must include the rims.
        var rims = GetBodyPart(PAINT_RIM_ANCHOR)!;
        rims.Load(PaintSurfaces.Rims().ToStored(), Log);
        ApplyProperties(rims);
    }
}
