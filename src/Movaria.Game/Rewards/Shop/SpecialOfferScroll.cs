/*
 * Shows the featured cars side by side on a strip that slides by _position, which is counted in
 * pages: 1.5 is halfway between the second and the third. Timer, wheel, arrow keys and dots call
 * GoTo, which sets a new target; a drag moves the value directly, and letting go hands the nearest
 * page to GoTo. Place turns the value into shifts, opacity and the lit dot. With fewer than two
 * pages there is no ticker and input does nothing; with none, a message stands in their place.
 */
using Movaria.Game.Cars;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Rewards.Shop;

/// <summary>Featured cars, one page each. They page by themselves, and with a drag, the wheel or the dots.</summary>
internal sealed class SpecialOfferScroll : Element, ITicker
{
    private const float SecondsPerPage = 3.5f,
        SlideSeconds = 0.3f;

    private readonly Element[] _pages;
    private readonly Dot[] _dots;
    private readonly AnimatedValue _position;
    private readonly Element _strip = new() { ClipsChildren = true };
    /// <summary>
    /// Where the pointer would be with the strip at page 0; null while nobody drags. At a width of
    /// 800, a press at 300 on page 1 gives 1100; moving to 100 then gives (1100 - 100) / 800 =
    /// 1.25.
    /// </summary>
    private float? _dragFrom;
    /// <summary>
    /// Seconds the page has been at rest; negative while it is still sliding in.
    /// </summary>
    private float _rested;

    public SpecialOfferScroll(IReadOnlyList<string> cars, Strings strings, Action<string> goToCar)
    {
        Solid = true;
        _position = new AnimatedValue(this, 0, _ => Place());
        _pages = [.. cars.Select(car => NewPage(car, strings, goToCar).Pin(Anchor.Fill))];
        _dots = [.. cars.Select((_, index) => new Dot().OnClick(() => GoTo(index)))];
        if (_pages.Length == 0)
        {
            Add(new Label(strings.Get("SHOP_NO_OFFERS"), TypeScale.Heading, Palette.Mist).Centered().Wraps().Pin(Anchor.Center));
            return;
        }

        Add(_strip.Holding(_pages).Pin(Anchor.Fill, bottom: 40));
        if (_pages.Length > 1)
            Add(new Row(Space.S).Holding(_dots).Pin(Anchor.Bottom));
    }

    /// <summary>
    /// Goes by the target, not the value, so a second key press during a slide counts from the page
    /// being approached. Must not be read without pages, as Clamp throws when the maximum is below
    /// the minimum.
    /// </summary>
    private int Current => Math.Clamp((int)MathF.Round(_position.Target), 0, _pages.Length - 1);

    /// <summary>The next one comes by itself, unless the player is dragging.</summary>
    public bool Tick(float seconds)
    {
        // Holding the strip keeps the count at 0, so the full time starts again after a drag.
        _rested = _dragFrom is null ? _rested + seconds : 0;
        if (_rested >= SecondsPerPage)
            GoTo((Current + 1) % _pages.Length);
        return Root is not null;
    }

    protected override void OnAttached()
    {
        if (_pages.Length > 1)
            Root!.AddTicker(this);
    }

    /// <summary>
    /// The shifts are multiples of the width and have to be worked out again when the layout
    /// changes.
    /// </summary>
    protected override void ArrangeContent(SKRect inner)
    {
        base.ArrangeContent(inner);
        Place();
    }

    /// <summary>
    /// Only sideways movement counts, and only beyond a twentieth of the width: more than 40 at a
    /// width of 800.
    /// </summary>
    protected override bool ClaimsDrag(SKPoint start, SKPoint now) => _pages.Length > 1 && MathF.Abs(now.X - start.X) > Bounds.Width / 20;

    protected override void OnPointerDown(ref PointerEvent e)
    {
        if (_pages.Length > 1)
            (e.Handled, _dragFrom) = (true, e.Position.X + _position.Value * Bounds.Width);
    }

    protected override void OnPointerMove(ref PointerEvent e)
    {
        // The limits keep the strip from being pulled past the first or last page.
        if (_dragFrom is { } from)
            _position.Jump(Math.Clamp((from - e.Position.X) / Bounds.Width, 0, _pages.Length - 1));
    }

    protected override void OnPointerUp(ref PointerEvent e) => OnPointerCancel();

    protected override void OnPointerCancel()
    {
        // A release without a drag before it must not start a slide or reset the timer.
        if (_dragFrom is null)
            return;
        _dragFrom = null;
        // Exact halves go to the even page: 0.5 to 0, but 1.5 to 2.
        int nearest = (int)MathF.Round(_position.Value);
        // At the same speed from wherever it was let go: half a page takes the whole time.
        GoTo(nearest, MathF.Max(0.01f, SlideSeconds * 2 * MathF.Abs(nearest - _position.Value)));
    }

    protected override void OnWheel(ref PointerEvent e)
    {
        if (_pages.Length < 2)
            return;
        e.Handled = true;
        // A positive sum goes back, anything else forward. The wheel stops at the ends, whereas
        // the timer and the keys go round.
        GoTo(Math.Clamp(Current + (e.Wheel.X + e.Wheel.Y > 0 ? -1 : 1), 0, _pages.Length - 1));
    }

    protected override void OnKey(ref KeyEvent e)
    {
        if (_pages.Length < 2 || e.Key is not (UiKey.Left or UiKey.Right))
            return;
        e.Handled = true;
        // Adding the length less one is a step back without a negative number: with 4 pages, left
        // from 0 gives (0 + 3) % 4 = 3.
        GoTo((Current + (e.Key == UiKey.Right ? 1 : _pages.Length - 1)) % _pages.Length);
    }

    private static Element NewPage(string carId, Strings strings, Action<string> goToCar)
    {
        // The id must belong to a known car, as a missing one isn't handled here.
        var (game, car) = (GameHost.Current, CarsManager.Instance.GetCarRepo(carId)!);
        var picture = new Picture(null);
        game.Get<DefaultCarIcons>().GetIcon(carId, image => picture.Image = image);
        var price = CarPurchase.PriceOf(carId);
        var words = new Column(Space.M)
        {
            new Label(strings.Get("SHOP_FEATURED"), TypeScale.Label, Palette.Signal),
            new Label(car.GetCarName(), TypeScale.Hero).Wraps(2).Shrinking(),
            new Label(strings.Get(car.GetCharacterKey()), TypeScale.Body, Palette.Mist).Wraps(),
            price is null
                ? null
                : new Row(Space.S)
                {
                    CurrencyLook.Of(price.CurrencyType).Icon(34),
                    new Label(NumberFormatter.Format((int)price.Price), TypeScale.FigureMedium),
                }.Packs(Align.Center),
            new Button(strings.Get("SHOP_SEE_CAR"), ButtonKind.Primary, Symbol.GarageVariant)
                .Named($"See {carId}")
                .OnClick(() => goToCar(carId))
                .Wide(280)
                .Aligned(Align.Start),
        };
        return new Panel(PanelLook.Solid) { Tint = Palette.Ink.WithAlpha(170) }
            .Holding(new Row(Space.Xl) { words.Packs(Align.Stretch, Justify.Center).Wide(440), picture.Grows() })
            .Pad(Space.Xl, Space.L);
    }

    private void GoTo(int page, float seconds = SlideSeconds)
    {
        // The slide doesn't count as rest: with 0.3 seconds for the slide, the timer turns the
        // page 3.8 seconds after the last turn, not 3.5.
        _rested = -seconds;
        // Has to be asked before Place makes the old page inert; the focus then moves on to the
        // new page.
        bool hadFocus = Root?.Focus.Current?.IsInside(this) == true;
        _position.To(page, new Motion(seconds, Ease.Linear));
        Place();
        if (hadFocus)
            Root!.Focus.Give(Root.Focus.FirstIn(_pages[page]));
    }

    private void Place()
    {
        for (int i = 0; i < _pages.Length; i++)
        {
            float away = i - _position.Value;
            _pages[i].ShiftX = away * Bounds.Width;
            _pages[i].Inert = i != Current;
            // Pages a whole width or more away are hidden. At 1.25 only pages 1 and 2 can be seen.
            _pages[i].Opacity = MathF.Abs(away) < 1 ? 1 : 0;
            _dots[i].IsShown = i == Current;
        }
    }

    private sealed class Dot : ClickControl
    {
        private const float Size = 12;

        /// <summary>
        /// 20 wide and high for the pointer, of which Paint fills the inner 12 by leaving 4 free on
        /// each side.
        /// </summary>
        public Dot() => (Width, Height) = (Size + 8, Size + 8);

        public bool IsShown
        {
            get;
            set
            {
                field = value;
                Invalidate();
            }
        }

        public override bool Focusable => false;

        protected override void Paint(Painter painter)
        {
            var area = LocalBounds;
            area.Inflate(-4, -4);
            painter.Fill(area, IsShown ? Palette.Signal : Palette.Paper.WithAlpha(60), Size / 2);
        }
    }
}
