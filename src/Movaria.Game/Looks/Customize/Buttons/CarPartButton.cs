using Movaria.Game.Texts;

namespace Movaria.Game.Looks.Customize.Buttons;

/// <summary>A category of parts.</summary>
public sealed class CarPartButton : CategoryButton
{
    public CarPartButton(string anchorName, Messenger messenger)
        : base(
            anchorName,
            CustomizationAnchorsDisplayData.SymbolOf(anchorName),
            Localized.Text(CustomizationAnchorsDisplayData.NameKeyOf(anchorName))
        )
    {
        AnchorId = anchorName;
        Clicked += () => messenger.Publish(Topics.Customization.ANCHOR_PRESSED, anchorName);
    }

    public string AnchorId { get; }
}
