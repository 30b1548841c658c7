/*
 * Switches a group of parts between index 0, painted, and index 1, carbon, and publishes the part
 * at that index. The group's CarParts must therefore be in the order of the labels.
 */
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Texts;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>Chooses between a painted part and its twin of carbon.</summary>
public sealed class UIPartsVariance : UIBaseCustomizationEditPanel
{
    private readonly Choice _choice = new Choice(ChoiceLook.Segments, Localized.Text("PART_PAINTED"), Localized.Text("CARBON_FIBER")).Naming(
        "Painted",
        "CarbonFiber"
    );
    private CarPartDataUI? _group;

    public UIPartsVariance(MessagingBase bus)
    {
        Add(_choice);
        _choice.Changed += index =>
        {
            // Setup shows the panel only with a group, so there is one by the time the player
            // chooses.
            _group!.SelectedPartIndex = index;
            bus.Publish(Topics.Customization.CAR_PART_VARIANCE_PRESSED, _group.CarParts[index]);
        };
    }

    /// <summary>It shows itself only for a group with a choice.</summary>
    public void Setup(CarPartDataUI? group)
    {
        _group = group;
        if (group is not { HasVariation: true })
        {
            Hide();
            return;
        }

        // With a notification, merely opening the panel would publish a press.
        _choice.Select(group.SelectedPartIndex, notify: false);
        Show();
    }
}
