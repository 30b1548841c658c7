/*
 * Checks the catalogue against prices and texts, and shows the outcome beside a price search.
 * CataloguePage fills both columns when it starts: ShowCars turns each car into a coloured line
 * through CarConfigurationInfo.Of, and Show lists the prices that match the search. Both empty
 * their column before they fill it, so the sort button and the search field can call them again at
 * will.
 */
using Movaria.Engine.Playing;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;

namespace Movaria.Game.Scenarios.Authoring;

/// <summary>Lists what is wrong with each car of the catalogue, and finds prices by any part of their ids.</summary>
public sealed class CatalogueOpening : Opening
{
    public override Task Open(GameHost game)
    {
        game.World.Create("Catalogue").Add(new CataloguePage());
        return Task.CompletedTask;
    }
}

/// <summary>What whoever adds a car has forgotten. With an error the car can't be used as it should.</summary>
internal sealed record CarConfigurationInfo(IReadOnlyList<string> Warnings, IReadOnlyList<string> Errors)
{
    public bool IsValid => Errors.Count == 0;

    /// <summary>
    /// Collects all that is missing instead of stopping at the first find. A kit needs two prices,
    /// one under its own name and one with "_Bundle" added: a kit "A" without "A" and "A_Bundle"
    /// gives two errors. The names must match those ids exactly as they are put together here.
    /// </summary>
    public static CarConfigurationInfo Of(CarEntry car, ItemPriceRepo prices, Strings strings)
    {
        List<string> warnings = [],
            errors = [];
        if (!prices.HasItemPrice(car.CarName))
            errors.Add("it has no price");
        if (!strings.Has(car.CarRepo.GetCharacterKey()))
            errors.Add($"the text {car.CarRepo.GetCharacterKey()} is missing");
        foreach (var kit in car.CarVariations.BodyKits)
        {
            if (!prices.HasItemPrice(kit.CarName))
                errors.Add($"{kit.CarName} has no price");
            if (!prices.HasItemPrice($"{kit.CarName}_Bundle"))
                errors.Add($"{kit.CarName} can't be bought with the car");
        }

        // Only a warning, so a car with its price and text but no kits still counts as valid.
        if (car.CarVariations.BodyKits.Count == 0)
            warnings.Add("it has no body kits");
        return new CarConfigurationInfo(warnings, errors);
    }
}

internal sealed class CataloguePage : Component
{
    /// <summary>
    /// Limits the labels made for one search. Matches after the fortieth, in the order of the price
    /// list, stay out until a narrower search brings them up.
    /// </summary>
    private const int MostShown = 40;

    [Inject]
    private CarsDatabase _catalogue;

    [Inject]
    private ItemPriceRepo _prices;

    [Inject]
    private CarRigs _rigs;

    [Inject]
    private Strings _strings;

    private readonly Column _cars = new Column(Space.Xs).Named("CheckedCars");
    private readonly Column _found = new Column(Space.Xs).Named("FoundPrices");

    protected override void OnStarted()
    {
        var search = new TextField(placeholder: "Price").Named("PriceSearch");
        // Show serves the field's changes and the first filling alike, so both go through the same
        // filter and limit.
        search.Changed += Show;
        Show("");
        ShowCars(_catalogue.GetCarEntriesSingleplayer());
        Object.Add(
            new Screen
            {
                Content = Plates
                    .Ground(Palette.Asphalt)
                    .Holding(
                        new Row(Space.L)
                        {
                            new Column(Space.M)
                            {
                                new Row(Space.S)
                                {
                                    new Button("Sort by category")
                                        .Named("SortByCategory")
                                        .OnClick(() => ShowCars(_catalogue.SortByCategory(_prices))),
                                    new Button("Find the strongest").Named("SetMaxStatsInGame").OnClick(_rigs.SetMaxStatsInGame),
                                },
                                new ScrollView { _cars }.Grows(),
                            }.Grows(),
                            new Column(Space.M) { search, new ScrollView { _found }.Grows() }.Grows(),
                        }
                    )
                    .Pad(Space.L),
            }
        );
    }

    private void ShowCars(IEnumerable<CarEntry> cars)
    {
        _cars.Clear();
        _cars.Holding([.. cars.Select(Line)]);
    }

    /// <summary>
    /// Checks the car anew each time its line is made, so sorting also logs its errors again.
    /// Warnings appear only on the page.
    /// </summary>
    private Label Line(CarEntry car)
    {
        var info = CarConfigurationInfo.Of(car, _prices, _strings);
        foreach (string error in info.Errors)
            Log.Warning($"{car.CarName}: {error}");
        // Errors come first, so the gravest finds lead the line.
        string[] said = [.. info.Errors, .. info.Warnings];
        // The order of the cases matters: amber is reached only without errors, so whatever was
        // said by then is a warning. One error and one warning give the brake colour, a lone
        // warning amber.
        var colour =
            !info.IsValid ? Palette.Brake
            : said.Length > 0 ? Palette.Amber
            : Palette.Go;
        return new Label($"{car.CarName}: {(said.Length == 0 ? "all there" : string.Join(", ", said))}", TypeScale.Body, colour).Wraps();
    }

    private void Show(string searchString)
    {
        _found.Clear();
        foreach (var item in _prices.Items.Where(item => item.IsMatch(searchString)).Take(MostShown))
            _found.Add(new Label($"{item.Id}: {item.Price} {item.CurrencyType}"));
    }
}
