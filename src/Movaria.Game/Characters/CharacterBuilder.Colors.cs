/*
 * Recolours the worn piece of the chosen category and keeps the dressing room's controls in step
 * with it. Messages choose the category and the colour channel; picker and slider messages then
 * write into that piece's own colours, and ShowColors works out the dyes anew and puts them on the
 * drawn figure. TellColors goes the other way and publishes the stored colours to the screen.
 * LookOf and DyesOf turn outfits with colours into the record that the figure is made from, for
 * dressing as well as for recolouring.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Core;
using Movaria.People;
using SkiaSharp;
using MaterialData = Movaria.Game.Characters.CustomizeData.MaterialData;

namespace Movaria.Game.Characters;

// Colours, which the dressing room changes on what is worn now.
public sealed partial class CharacterBuilder
{
    private OutfitCategory _category = OutfitCategory.Hair;
    private string _currentColorId = "";

    /// <summary>
    /// Null while nothing is worn in the chosen category. The colours are the worn object itself,
    /// so a change to them is what LookOf reads next.
    /// </summary>
    private (OutfitDatasheet Outfit, MaterialData Colors)? CurrentPiece => OutfitController.WornIn(_category);

    /// <summary>
    /// Called once, for a character in the garage. Several can be registered there, so each
    /// handler's condition keeps hidden ones from reacting to changes meant for the one on show.
    /// </summary>
    private void ListenToDressingRoom()
    {
        Listen(Topics.Customization.PICKER_COLOR_CHANGED_CHARACTER, OnPickerColorChanged, _ => IsShown);
        Listen(Topics.Customization.CHARACTER_MATERIAL_ID, OnSetCurrentColorId, _ => IsShown);
        Listen(Topics.Customization.CHARACTER_OUTFIT_CATEGORY, SetCategory, _ => IsShown);
        Listen(Topics.Customization.DEFAULT_ELEMENT_SELECTED, SetCategory, _ => IsShown);
        Listen(Topics.Customization.CHARACTER_SMOOTHNESS, OnSetSmoothness, _ => IsShown);
        Listen(Topics.Customization.FOCUS_CHARACTER_ANCHOR_CAMERA, _ => TellColors(), _ => IsShown);
    }

    private bool IsShown => Object.ActiveInHierarchy;

    private void SetCategory(OutfitCategory category) => _category = category;

    private void OnSetCurrentColorId(string colorId)
    {
        _currentColorId = colorId;
        TellColors();
    }

    private void OnPickerColorChanged(SKColor color)
    {
        if (CurrentPiece is not ({ CanBeColored: true } outfit, var colors))
            return;

        var stored = StoredColor.Of(color);
        switch (_currentColorId)
        {
            case Constants.MATERIAL_R_COLOR:
                colors._R_Color = stored;
                break;
            case Constants.MATERIAL_G_COLOR:
                colors._G_Color = stored;
                break;
            case Constants.MATERIAL_B_COLOR:
                colors._B_Color = stored;
                break;
            // Without a known channel nothing is stored, so nothing is redrawn or announced
            // either.
            default:
                return;
        }

        ShowColors(outfit);
        Publish(Topics.Customization.CHARACTER_COLORED, _category);
    }

    private void OnSetSmoothness(float value)
    {
        if (CurrentPiece is not ({ CanBeColored: true } outfit, var colors))
            return;
        colors.Smoothness = value;
        ShowColors(outfit);
    }

    private void ShowColors(OutfitDatasheet outfit)
    {
        // Before the first clothes are ready there is nothing to redraw. The new colour is already
        // stored, and Wear works out the dyes again when the model arrives.
        if (Model is null)
        {
            Log.Info($"No Renderer found on {outfit.Name}");
            return;
        }

        // Only the dyes are replaced; the meshes stay, so a drag on the picker needs no new
        // figure.
        Model = Model with { Dyes = _figures.DyesOf(LookOf(OutfitController.Worn)) };
        _drawn?.Colour(Model.Dyes);
        // What is only tried on stays beside the look.
        if (!OutfitController.IsTryingOn)
            _customization.MarkChanged();
    }

    /// <summary>The screen's swatches, picker and slider follow the piece that is being changed.</summary>
    private void TellColors()
    {
        if (CurrentPiece is not var (outfit, colors))
        {
            // An empty category is normal, such as bare hands; only a character without any
            // clothes is worth a warning.
            if (!OutfitController.Worn.Any())
                Log.Warning("No current piece to render");
            return;
        }

        var (r, g, b) = (colors._R_Color, colors._G_Color, colors._B_Color);
        Publish(Topics.Customization.SEND_ALL_COLORS, (r.ToShown(), g.ToShown(), b.ToShown()));
        // A piece that can't be coloured still sends its swatches, but leaves picker, slider and
        // buttons as they were.
        if (!outfit.CanBeColored)
            return;

        var shown = _currentColorId switch
        {
            Constants.MATERIAL_G_COLOR => g,
            Constants.MATERIAL_B_COLOR => b,
            _ => r,
        };
        Publish(Topics.Customization.SET_PICKER_COLOR, shown.ToShown());
        Publish(Topics.Customization.CHARACTER_SMOOTHNESS_SLIDER, colors.Smoothness);
        // An alpha of 0 marks a channel without a colour of its own, so its button is off.
        Publish(Topics.Customization.SET_ALL_COLOR_BUTTON_STATES, (r.A > 0, g.A > 0, b.A > 0));
    }

    private CharacterRecord LookOf(IEnumerable<(OutfitDatasheet Outfit, MaterialData Colors)> outfits)
    {
        var look = Character.Figure;
        var garments = new List<Worn>();
        foreach (var (outfit, colors) in outfits)
        {
            if (outfit.Category == OutfitCategory.Skin)
                look = look with { Skin = outfit.Tone ?? look.Skin };
            else if (outfit.Category == OutfitCategory.Hair)
                look = look with { Hair = colors._R_Color.ToHex() };
            // Hair takes its colour from the red channel through the figure's Hair, set above, so
            // its garments get no dyes.
            var dyes = outfit.Category == OutfitCategory.Hair ? [] : DyesOf(outfit, colors);
            garments.AddRange(outfit.Wears.Select(id => new Worn(id) { Colours = dyes, Smoothness = colors.Smoothness }));
        }

        return look with
        {
            Outfit = [.. garments],
        };
    }

    /// <summary>
    /// Zip pairs channels with red, green and blue in order and stops at the shorter list. For two
    /// layers, red dyes the outer slot and its trim, green the inner pair, and blue is dropped.
    /// Channels with alpha 0 are left out, so those slots get no dye. A slot may occur only once
    /// among the rest, or ToDictionary throws.
    /// </summary>
    private static Dictionary<string, string> DyesOf(OutfitDatasheet outfit, MaterialData colors)
    {
        StoredColor[] channels = [colors._R_Color, colors._G_Color, colors._B_Color];
        return outfit
            .Channels.Zip(channels)
            .Where(channel => channel.Second.A > 0)
            .SelectMany(channel => channel.First.Select(slot => (slot, color: channel.Second.ToHex())))
            .ToDictionary(dye => dye.slot, dye => dye.color);
    }
}
