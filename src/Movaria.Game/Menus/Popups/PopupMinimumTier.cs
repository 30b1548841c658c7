using Movaria.Game.Cars;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Menus.Popups;

/// <summary>Names the kind of car that a lesson asks for.</summary>
public sealed class PopupMinimumTier : NoticePanel
{
    private CarCategory _carCategory;

    public void ShowMinimumTierPopup(CarCategory category)
    {
        _carCategory = category;
        Open();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.UI.SHOW_MINIMUM_TIER_POPUP, ShowMinimumTierPopup);
    }

    protected override Element Build() =>
        Notice(
            Symbol.CarKey,
            "REQUIREMENT_TITLE",
            Text("NEED_A_CAR_CATEGORY", Text(_carCategory.TextKey())),
            new Row { new CarCarouselTiers(Strings, _carCategory) }
        );
}
