using Movaria.Game.Looks.Customize.Lists;
using Movaria.Game.Looks.Customize.States;
using Movaria.Game.Looks.Parts;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Looks.Customize;

/// <summary>The tabs of the customize screen, from the left.</summary>
public enum TabPlace
{
    Exterior,
    Interior,
    Performance,
    Suspension,
    Livery,
}

/// <summary>A tab of the customize screen, with its categories. It is found by being there.</summary>
public abstract class CustomizeTab
{
    public abstract TabPlace Place { get; }

    /// <summary>That of its button.</summary>
    public abstract string Name { get; }

    public abstract string TextKey { get; }

    /// <summary>The room that it leaves for the car.</summary>
    public virtual CarFraming Framing => CarFraming.Customizing;

    /// <summary>The categories that this car has, by their anchors.</summary>
    public virtual IEnumerable<string> CategoriesOf(TuningStateContext context) => [];

    /// <summary>What a tab without categories shows.</summary>
    public virtual Element? Show(TuningStateContext context) => null;

    /// <summary>What Enter and Escape do now.</summary>
    public virtual (KeyHint Enter, KeyHint Escape) Keys => (KeyHint.Choose, KeyHint.Back);

    /// <summary>Once in each frame while it is open.</summary>
    public virtual void Follow() { }

    /// <summary>The player wants back. A tab with inner steps takes one back and answers true.</summary>
    public virtual bool HandleBack() => false;

    /// <summary>Another tab opens, or the screen closes.</summary>
    public virtual void Leave() { }

    /// <summary>What fills the list of a category.</summary>
    public virtual IAnchorDisplayStrategy ListOf(string anchorId) => AnchorDisplayStrategyFactory.GetStrategy(anchorId);

    /// <summary>What a category does with the car; null for what all looks have in common.</summary>
    public virtual BaseTuningState? StateOf(string anchorId, TuningStateContext context) => null;

    /// <summary>The categories whose parts give a choice.</summary>
    protected static IEnumerable<string> PartCategories(TuningStateContext context, bool isInterior) =>
        PartKind
            .All.Select(kind => kind.AnchorId)
            .Where(anchor => AnchorNames.IsInteriorAnchor(anchor) == isInterior && DisplayPartsStrategy.GroupsOn(anchor, context).Count > 1);
}
