/*
 * Advertises a random car for five seconds and tells the caller whether the time ran out. Run
 * opens the panel and returns the task of _end. OnOpen picks the car and starts its drawing in the
 * background, and OnFrame counts the time and closes the panel at the end. OnClose settles the
 * task by the time passed, so leaving early gives false. OnDestroyed settles it with false if
 * nothing has before, so the caller isn't left waiting.
 */
using Movaria.Cars.Drawing;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.States;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Rewards.Commercials;

/// <summary>Five seconds for a car that the player doesn't have. He may leave at any time, but only the end pays.</summary>
internal sealed class CommercialPanel : BasePanel
{
    private const float Seconds = 5;

    private static readonly SKImageInfo Format = new(1120, 540, SKColorType.Rgba8888, SKAlphaType.Premul);

    [Inject]
    private CarsDatabase _catalogue;

    [Inject]
    private Dispatcher _dispatcher;

    /// <summary>
    /// OnClose and OnDestroyed may both try to settle it; the first result stands and TrySetResult
    /// ignores the second.
    /// </summary>
    private readonly TaskCompletionSource<bool> _end = new();
    private readonly Picture _picture = new(null);
    private readonly ProgressBar _time = new();
    private CarRepo _car = null!;
    /// <summary>
    /// It isn't set back and _end settles only once, so an instance serves a single Run.
    /// </summary>
    private float _passed;

    public required bool IsRewarded { get; init; }

    /// <returns>Whether it was watched to its end.</returns>
    public Task<bool> Run()
    {
        Open();
        return _end.Task;
    }

    protected override void OnOpen()
    {
        // Also pauses when there is no mode at all; only a mode whose PausesTime is false lets
        // time go on.
        if (GameStateManager.Mode is not { PausesTime: false })
            Time.Pause(UntilClosed);
        var (inventory, prices) = (World.Find<InventoryManager>(), World.Find<GameEconomyManager>()!);
        CarRepo[] cars =
        [
            .. _catalogue
                .GetCarEntriesSingleplayer()
                .Select(entry => entry.CarRepo)
                .Where(car => !car.Design.Hidden && prices.GetPriceData(car.GetCarId()).CurrencyType is CurrencyType.Soft or CurrencyType.Hard),
        ];
        // Without an inventory the comparison is with null, so all the cars count as wanted.
        var wanted = Array.FindAll(cars, car => inventory?.HasCar(car.GetCarId()) != true);
        // A player who has all the cars sees one of them again. GetItems throws on an empty array,
        // so the catalogue must offer at least one visible car with a price in soft or hard
        // currency.
        _car = Random.Shared.GetItems(wanted.Length > 0 ? wanted : cars, 1)[0];
        // Not awaited: the panel opens with an empty picture, which Draw fills later.
        Draw().Forget();
    }

    protected override void OnClose() => _end.TrySetResult(_passed >= Seconds);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _end.TrySetResult(false);
        _picture.Image?.Dispose();
    }

    protected override void OnFrame()
    {
        if (!IsOpen)
            return;
        // Counted in real time, because OnOpen may have paused the game's time.
        _passed += Time.RealDelta;
        _time.Set(_passed / Seconds, animated: false);
        if (_passed >= Seconds)
            Close();
    }

    protected override Element Build()
    {
        // The picture and the bar outlive a single build, so they leave their former parent before
        // they join the new tree.
        _picture.RemoveFromParent();
        _time.RemoveFromParent();
        var paint = SKColor.Parse(_car.Design.Colours[0].Hex);
        var ground = Plates.Ground(Palette.Ink);
        ground.Brush = Brush.Linear(90, Palette.Asphalt, paint.WithAlpha(150), Palette.Ink);
        var price = World.Find<GameEconomyManager>()!.GetPriceData(_car.GetCarId());
        return new Element
        {
            ground.With(plate => plate.Solid = true),
            _picture.Size(Format.Width, Format.Height).Pin(Anchor.Center, top: 210).EnterFrom(-240, 0),
            new Column(Space.S)
            {
                new Label(Text("COMMERCIAL"), TypeScale.Label, Palette.Signal),
                new Label(_car.GetCarName(), TypeScale.Hero).Shrinking().Named("AdvertisedCar"),
                new Label(Text(_car.GetCharacterKey()), TypeScale.Heading, Palette.Mist).Wraps().AtMost(760),
            }
                .Packs(Align.Start)
                .Pin(Anchor.TopLeft, left: Space.Page, top: 48)
                .EnterFrom(-60, 0, 0.2f),
            new Row(Space.S)
            {
                CurrencyLook.Of(price.CurrencyType).Icon(34),
                new Label(NumberFormatter.Format((int)price.Price), TypeScale.FigureMedium),
            }
                .Packs(Align.Center)
                .Pin(Anchor.BottomLeft, left: Space.Page, bottom: 56)
                .EnterFrom(-60, 0, 0.5f),
            Focused(new Button(Text(IsRewarded ? "COMMERCIAL_LEAVE" : "COMMERCIAL_CLOSE"), ButtonKind.Quiet, Symbol.Cancel))
                .Named("CloseCommercial")
                .OnClick(Close)
                .Pin(Anchor.BottomRight, right: Space.Page, bottom: 52),
            _time.Pin(Anchor.BottomEdge),
        };
    }

    private async Task Draw()
    {
        var design = _car.Design;
        var image = await _dispatcher.InBackground(() =>
            SKImage.FromPixelCopy(Format, CarSketch.Draw(design, Format.Width, Format.Height, onFloor: true))
        );
        // The drawing may end after the panel is destroyed. OnDestroyed has then already run, so
        // the image has to be disposed of here.
        if (IsDestroyed)
            image.Dispose();
        else
            _picture.Image = image;
    }
}
