/*
 * Shows one emote as a tile and uses its trigger name for everything: the tile's name, the
 * picture, the ownership check and the price. Refresh reads picture and ownership anew at each
 * call, so the tile stays right after a purchase or a finished drawing.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Texts;

namespace Movaria.Game.Garage.Dressing;

/// <summary>One emote. Each press shows it once.</summary>
public sealed class AnimationView : SelectableTile
{
    private readonly OutfitIcons _icons;

    public AnimationView(AnimationList.AnimationConfig animationConfig, OutfitIcons icons)
        : base(Localized.Text(animationConfig.TextKey)) => (AnimationConfig, Name, _icons) = (animationConfig, animationConfig.TriggerName, icons);

    public AnimationList.AnimationConfig AnimationConfig { get; }

    protected override bool LeavesConfirmKey => false;

    public override void Refresh()
    {
        Picture.Image = _icons.Find(AnimationConfig.TriggerName);
        // An emote is not worn like clothes, so an owned one is shown as not fitted.
        if (InventoryManager.Instance.HasAnimation(AnimationConfig.TriggerName))
            ShowOwned(isFitted: false);
        else
            ShowPrice(AnimationConfig.TriggerName);
    }
}
