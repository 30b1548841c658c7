/*
 * Lays out the controls of the dressing room and steers the focus between them. The constructor
 * builds the groups once, Load replaces the tabs for each character, and the screen fills Tiles
 * and decides when Colors and BuyButton are seen. The open tab is not stored but found by its
 * selection. OnKey names the ways between the groups and leaves other keys alone.
 */
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Looks.Customize.Lists;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Garage.Dressing;

/// <summary>Categories on the left, what there is of one below, colours and the buy button on the right; the driver has the middle.</summary>
public sealed class OutfitSelectionView : Element
{
    private const float CategoriesWidth = 224,
        SideWidth = 292,
        ButtonHeight = 52;

    private static readonly Edges Room = MenuPage.ContentMargin;

    private readonly Column _tabs = new(2);

    public OutfitSelectionView(MessagingBase bus, Messenger messenger, CustomizationCharacterSelector selector)
    {
        Colors = new OutfitColorPanel(bus);
        Tiles = new CustomizationPartsController(messenger) { MaxCenteredParts = 4 };
        Selector = selector;
        BuyButton.High(ButtonHeight).Gap(left: Space.Xs, right: Space.Xs);
        // The focus may be on the button that is going away, so it is passed to the chosen tile.
        BuyButton.Hiding += () => Tiles.FocusChosen();

        Add(new Shade(ShadeSide.Left, 0.3f, 190));
        Add(new Shade(ShadeSide.Top, 0.18f, 170));
        Add(new Shade(ShadeSide.Bottom, 0.36f, 245));
        Add(
            new Column(Space.M) { new Panel().Holding(_tabs).Pad(Space.S), selector }
                .Wide(CategoriesWidth)
                .Pin(Anchor.TopLeft, left: Room.Left, top: Room.Top)
                .EnterFrom(-40, 0)
        );
        // The tiles take the width between the side columns: each side keeps its margin, the
        // column's width of 224 or 292, and a gap.
        Add(
            Tiles
                .High(SelectableTile.TileHeight + 2 * Space.S)
                .Pin(
                    Anchor.BottomEdge,
                    left: Room.Left + CategoriesWidth + Space.S,
                    right: Room.Right + SideWidth + Space.S,
                    bottom: Room.Bottom - Space.S
                )
                .EnterFrom(0, 32)
        );
        // The button sits in an element of fixed height, so the colours above keep their place
        // when it is hidden.
        Add(
            new Column(12) { Colors, new Element { BuyButton }.High(ButtonHeight) }
                .Packs(Align.Stretch, Justify.End)
                .Wide(SideWidth)
                .Pin(Anchor.RightEdge, top: Room.Top - Space.S, right: Room.Right, bottom: Room.Bottom)
        );
    }

    public CustomizationPartsController Tiles { get; }

    public OutfitColorPanel Colors { get; }

    public CustomizationCharacterSelector Selector { get; }

    public TuningMultiStateButton BuyButton { get; } = new();

    /// <summary>
    /// The cast throws on anything but a category tab, so nothing else may be added to _tabs.
    /// </summary>
    public IEnumerable<OutfitCategoryView> Tabs => _tabs.Children.Cast<OutfitCategoryView>();

    /// <summary>
    /// Null between Load and the opening of a tab.
    /// </summary>
    public OutfitCategoryView? OpenTab => Tabs.FirstOrDefault(tab => tab.IsSelected);

    /// <summary>A tab for each category of that character, and one for the emotes.</summary>
    public void Load(OutfitData character, Action<OutfitCategoryView> open)
    {
        // The new tabs come unselected, so the caller has to open one afterwards.
        _tabs.Clear();
        var categories = character.Categories.Where(category => !category.IsInvisible).OrderByDescending(category => category.SortingOrder);
        bool hasHelmet = character.CharacterName == CharacterSpawnableReferences.RaceDriver;
        foreach (var tab in categories.Select(category => new OutfitCategoryView(category.Category, hasHelmet)).Append(new OutfitCategoryView(null)))
            _tabs.Add(tab.OnClick(() => open(tab)));
    }

    /// <summary>False if the focus is there already.</summary>
    public bool ReturnToTabs()
    {
        // Also false when nothing has the focus. The screen's HandleBack returns this result, so a
        // false leaves the back press unhandled.
        if (Root?.Focus is not { Current: { } focused } focus || focused.IsInside(_tabs))
            return false;
        focus.Give(OpenTab);
        return true;
    }

    // The nearest control is seldom the one that is meant: these are the ways between the groups.
    protected override void OnKey(ref KeyEvent e)
    {
        if (Root?.Focus is not { Current: { } focused } focus)
            return;

        switch (e.Key)
        {
            // The condition holds for both keys. The focus goes to the buy button if it is seen,
            // otherwise to the first colour control; with neither it stays on the tile, and the
            // key still counts as handled.
            case UiKey.Up or UiKey.Accept when focused is SelectableTile:
                focus.Set(
                    (
                        BuyButton.Visible ? BuyButton
                        : Colors.Visible ? focus.FirstIn(Colors)
                        : null
                    ) ?? focused
                );
                break;
            case UiKey.Right or UiKey.Accept when focused is OutfitCategoryView:
            case UiKey.Left when focused == BuyButton:
                Tiles.FocusChosen(showRing: true);
                break;
            // Only the first tile leads back to the tabs. From the others, Left falls through to
            // the default.
            case UiKey.Left when focused is SelectableTile && focused == Tiles.Tiles[0]:
                ReturnToTabs();
                break;
            // The nearest control beyond the last tile would be the wallet in the top bar.
            case UiKey.Right when focused is SelectableTile && focused == Tiles.Tiles[^1] && !BuyButton.Visible && !Colors.Visible:
                break;
            case UiKey.Up when focused == BuyButton && Colors.Visible:
                focus.Set(focus.FirstIn(Colors)!);
                break;
            // Returning here leaves Handled unset, so the ordinary movement of the focus can still
            // take the key.
            default:
                return;
        }

        e.Handled = true;
    }
}
