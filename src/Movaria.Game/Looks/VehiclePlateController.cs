/*
 * Draws a car's plate text into a bitmap and puts it on the car as a texture. Setup and confirmed
 * text pass through OnPlateTextChanged, which keeps the text for saving, then through OnNewText,
 * which calls Letter only if the shown text differs. Text still being typed enters at OnNewText,
 * so GetCarPlateData doesn't return it.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using SkiaSharp;

namespace Movaria.Game.Looks;

/// <summary>Keeps the text of a car's plates and letters them. What is being typed is only shown.</summary>
public sealed class VehiclePlateController(CarLooks looks) : Component
{
    public const string DEFAULT_LICENSEPLATE_MSG = "MOVARIA";

    [Inject]
    private Renderer _renderer;
    private GpuTexture? _picture;
    private string _plateString = DEFAULT_LICENSEPLATE_MSG;

    /// <summary>Follows what the player types.</summary>
    public required bool IsEdited { get; init; }

    /// <summary>
    /// Null until the first text arrives, so the first Setup letters the plate even when its text
    /// is the default.
    /// </summary>
    public string? ShownText { get; private set; }

    public void Setup(CarPlateData? plateData) =>
        OnPlateTextChanged(plateData?.PlateString is { Length: > 0 } text ? text : DEFAULT_LICENSEPLATE_MSG);

    public CarPlateData GetCarPlateData() => new() { PlateString = _plateString };

    protected override void OnCreated()
    {
        Listen(Topics.Settings.UNITS, OnUnitsChanged);
        if (!IsEdited)
            return;

        Listen(Topics.Customization.LICENSE_PLATE_TEXT_CHANGED, OnPlateTextChanged);
        Listen(Topics.Customization.LICENSE_PLATE_TEXT_EDITED, OnNewText);
        Listen(Topics.Customization.LICENSE_PLATE_EXIT, () => OnNewText(_plateString));
    }

    private void OnPlateTextChanged(string text) => OnNewText(_plateString = text);

    private void OnNewText(string text)
    {
        if (text != ShownText)
            Letter(ShownText = text);
    }

    /// <summary>
    /// Skips the comparison in OnNewText, because the plate has to be drawn again although its text
    /// is the same.
    /// </summary>
    private void OnUnitsChanged(int units) => Letter(ShownText ?? _plateString);

    private void Letter(string text)
    {
        using var bitmap = new SKBitmap(LicensePlate.Width, LicensePlate.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(Palette.Ink);
        LicensePlate.Paint(Painter.For(canvas), text);
        // The texture is created and handed to the looks once. Later calls overwrite its pixels,
        // which fits because the bitmap has the same size and format each time.
        if (_picture is null)
            looks.Shown.SetPicture("Plate", _picture = Own(_renderer.CreateTexture(bitmap.Width, bitmap.Height, bitmap.GetPixelSpan())));
        else
            _picture.Update(bitmap.GetPixelSpan());
    }
}
