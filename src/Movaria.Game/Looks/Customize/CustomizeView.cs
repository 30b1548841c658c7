using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Looks.Customize.Lists;
using Movaria.Game.Looks.Customize.Panels;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Looks.Customize;

/// <summary>Categories on the left, their choices below, panels and the buy button on the right; the car has the middle.</summary>
public sealed class CustomizeView : Element
{
    private const float CategoriesWidth = 224,
        SideWidth = 292,
        ButtonHeight = 52;

    private static readonly Edges Room = MenuPage.ContentMargin;

    private readonly Column _side;
    private readonly Panel _list;
    private Element? _content;

    /// <param name="bus">Its subscriptions last as long as the screen is open.</param>
    public CustomizeView(MessagingBase bus, Messenger messenger)
    {
        Parts = new CustomizationPartsController(messenger);
        PaintController = new UIPaintController(bus);
        UIPartsVariance = new UIPartsVariance(bus);
        _side = new Column(12)
        {
            PaintController,
            RimsSizeController,
            UIPartsVariance,
            VoucherButton,
            new Row(Space.S) { TuningButton.Grows(), ResetButton }.High(ButtonHeight),
        };
        TuningButton.High(ButtonHeight).Gap(left: Space.Xs, right: Space.Xs);
        TuningButton.Hiding += () => Parts.FocusChosen();
        ResetButton.Visible = false;
        VoucherButton.Gap(left: Space.Xs, right: Space.Xs).Visible = false;

        Add(new Shade(ShadeSide.Left, 0.36f, 215));
        Add(new Shade(ShadeSide.Top, 0.3f, 245));
        Add(new Shade(ShadeSide.Bottom, 0.4f, 255));
        _list = new Panel().Holding(Categories).Pad(Space.S).Wide(CategoriesWidth);
        Add(_list.Pin(Anchor.TopLeft, left: Room.Left, top: Room.Top).EnterFrom(-40, 0));
        Add(Parts.High(SelectableTile.TileHeight + 2 * Space.S).EnterFrom(0, 32));
        Add(_side.Packs(Align.Stretch, Justify.End).Wide(SideWidth));
    }

    public Column Categories { get; } = new(2);

    public CustomizationPartsController Parts { get; }

    public UIPaintController PaintController { get; }

    public UIRimsSizeController RimsSizeController { get; } = new();

    public UIPartsVariance UIPartsVariance { get; }

    public TuningMultiStateButton TuningButton { get; } = new();

    /// <summary>Takes off what is being tried on. It is there as long as the tuning button.</summary>
    public Button ResetButton { get; } = new Button("", icon: Symbol.Undo).Named("ResetLook").Hint(Localized.Text("SUSPENSION_RESET"));

    /// <summary>Beside the price, for a player who has enough vouchers.</summary>
    public VoucherButton VoucherButton { get; } = new();

    public void ShowCategories(IEnumerable<CarPartButton> buttons)
    {
        Categories.Clear();
        Categories.Holding([.. buttons]);
    }

    /// <summary>In place of categories and their choices; null brings them back.</summary>
    public void ShowContent(Element? content)
    {
        if (_content is not null)
            Remove(_content);
        _content = content;
        _list.Visible = Parts.Visible = _side.Visible = content is null;
        if (content is null)
            return;

        Categories.Clear();
        Add(content);
    }

    /// <summary>Lights a category and shares out the room for it: the paint panel needs the whole height.</summary>
    public void Enter(string anchorName)
    {
        foreach (var button in Categories.Children.Cast<CarPartButton>())
            button.IsSelected = button.AnchorId == anchorName;

        bool isPaint = anchorName == AnchorNames.PAINT_ANCHOR;
        Parts.Pin(
            Anchor.BottomEdge,
            left: Room.Left + CategoriesWidth + Space.S,
            right: Room.Right - Space.S + (isPaint ? SideWidth + Space.M : 0),
            bottom: Room.Bottom - Space.S
        );
        _side.Pin(Anchor.RightEdge, top: Room.Top, right: Room.Right, bottom: Room.Bottom + (isPaint ? 0 : SelectableTile.TileHeight + Space.M));
    }

    /// <summary>Hides the buttons. From this moment none of them takes a press, not even a second one in the same frame.</summary>
    public void HideOffer()
    {
        if (Root?.Focus.Current is { } focused && (focused == VoucherButton || focused == ResetButton))
            Parts.FocusChosen();
        VoucherButton.Visible = VoucherButton.Enabled = ResetButton.Visible = false;
        TuningButton.Hide();
    }

    /// <summary>The player goes on without buying or saving what he has tried on: it comes off, and he is told.</summary>
    public void LeaveOffer()
    {
        if (TuningButton.Visible)
            TakenOffNote.Show();
        HideOffer();
    }

    /// <summary>False if the focus is there already.</summary>
    public bool ReturnToCategories()
    {
        if (_content is not null || Root?.Focus is not { Current: { } focused } focus || !focused.IsInside(this) || focused.IsInside(Categories))
            return false;

        focus.Give(Categories.Children.Cast<CarPartButton>().First(button => button.IsSelected));
        return true;
    }

    // The nearest control is seldom the one that is meant: these are the ways between the three groups. The confirm key comes
    // here from what is chosen already, and goes on: from a category to its parts, from a part to its price.
    protected override void OnKey(ref KeyEvent e)
    {
        if (_content is not null || Root?.Focus is not { Current: { } focused } focus)
            return;

        switch (e.Key)
        {
            case UiKey.Up or UiKey.Accept when focused is SelectableTile:
                focus.Set((TuningButton.Visible && !PaintController.Visible ? TuningButton : focus.FirstIn(_side)) ?? focused);
                break;
            case UiKey.Right or UiKey.Accept when focused is CarPartButton:
            case UiKey.Left when focused == TuningButton || focused == VoucherButton:
            // With the paint panel they are on one line with the tiles.
            case UiKey.Down when (focused == TuningButton || focused == ResetButton) && !PaintController.Visible:
                Parts.FocusChosen(showRing: true);
                break;
            case UiKey.Accept when TuningButton.Visible:
                focus.Set(TuningButton);
                break;
            // The nearest control beyond the last tile would be the wallet in the top bar.
            case UiKey.Right when focused is SelectableTile && focused == Parts.Tiles[^1] && focus.FirstIn(_side) is null:
                break;
            case UiKey.Left when focused is SelectableTile && focused == Parts.Tiles[0]:
            case UiKey.Back when focused is LicensePlateText:
                ReturnToCategories();
                break;
            default:
                return;
        }

        e.Handled = true;
    }
}
