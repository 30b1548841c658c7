using Movaria.Game.Cars;
using Movaria.Game.Economy;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Online;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Roads.Building;
using Movaria.Roads.Description;
using Movaria.Roads.Navigation;
using Movaria.Roads.Network;

namespace Movaria.Game.Tests.Lessons;

public sealed class LessonContentTests : IDisposable
{
    private const string Map = SceneNames.WASHINGTON_DC;

    private readonly GameHost _game = GameSetup.Create();

    private MissionsCatalog Catalog => _game.Get<MissionsCatalog>();

    private IEnumerable<string> Maps => MapsListsContainer.From(_game.Get<Assets>()).GetMapsList(GameStateID.Missions).Select(map => map.MapName);

    private IEnumerable<MissionConfiguration> All => Maps.SelectMany(LessonsOf);

    private RoadNetwork Network => field ??= NetworkOf(Map);

    public void Dispose() => _game.Dispose();

    private IEnumerable<MissionConfiguration> LessonsOf(string map) =>
        Enum.GetValues<VehicleType>().SelectMany(type => Catalog.GetMissions(type, map));

    private RoadNetwork NetworkOf(string map) => RoadNetworkBuilder.Build(_game.Get<Assets>().Read<MapDescription>($"maps/{map}"));

    [Fact]
    public void Every_route_can_be_driven_from_a_quiet_start_to_an_event()
    {
        var kinds = Feature.FindAll<EventLayout>(typeof(EventLayout).Assembly).Select(layout => layout.Kind).ToList();
        Assert.NotEmpty(All);
        foreach (string map in Maps)
            AssertRoutes(map, kinds);
    }

    private void AssertRoutes(string map, List<string> kinds)
    {
        var network = NetworkOf(map);
        var graph = RoadGraph.Build(network);
        Assert.All(LessonsOf(map), lesson =>
        {
            var route = new LessonRoute(_game.Get<Assets>().Read<LessonPlan>(lesson.MissionReference), network, graph);
            var start = route.Stops[0].Node;
            Assert.InRange(start.Along, 8, start.Lane.Length - 25);
            Assert.InRange(route.Length, 300, 6000);
            Assert.All(route.Stops.Select(stop => stop.Place.Event).OfType<string>(), kind => Assert.Contains(kind, kinds));
            // A place that lies behind the one before it would send the player round the block.
            Assert.Distinct(route.Nodes);
            Assert.DoesNotContain(route.Lanes, lane => lane is TurnLane { Direction: TurnDirection.Back });
            // Nobody is asked to change lanes in a roundabout, nor to change and then straight back, nor on the last metres.
            var changes = Cue.Along(route).Where(cue => cue.Lane is not null).ToList();
            Assert.DoesNotContain(changes, change => change.Lane!.Ring is not null || change.Start > route.Length - 40);
            Assert.DoesNotContain(changes.Zip(changes.Skip(1)), pair =>
                pair.First.Lane!.Road == pair.Second.Lane!.Road && pair.First.Way != pair.Second.Way && pair.Second.Start < pair.First.Start + 150
            );
        });
    }

    [Fact]
    public void Every_lesson_has_texts_a_picture_and_room_to_earn()
    {
        var strings = _game.Get<Strings>();

        Assert.Distinct(All.Select(lesson => lesson.Name));
        Assert.All(All, lesson =>
        {
            var tips = _game.Get<Assets>().Read<LessonPlan>(lesson.MissionReference).Route.Select(place => place.TipKey).OfType<string>();
            foreach (string text in (string[])[lesson.TitleKey, lesson.DescriptionKey, .. tips])
                Assert.True(strings.Has(text), $"{lesson.MissionReference}.json has no text {text}");
            string picture = lesson.MissionImage + ".jpg";
            Assert.True(
                File.Exists(Path.Combine(_game.Get<GameOptions>().ContentFolder, picture)),
                $"{lesson.MissionReference}.json has no photograph {picture}"
            );
            Assert.InRange(lesson.MinCredits, 1, lesson.MaxCredits - 1);
        });
    }

    [Fact]
    public void No_two_lessons_of_a_vehicle_on_a_map_share_a_number() =>
        Assert.All(Maps, map =>
            Assert.All(Enum.GetValues<VehicleType>(), type => Assert.Distinct(Catalog.GetMissions(type, map).Select(lesson => lesson.Id)))
        );

    [Fact]
    public void Who_passes_the_lessons_before_can_pay_for_the_car_that_one_asks_for()
    {
        var (cars, prices) = (_game.Get<CarsDatabase>().GetCarEntriesSingleplayer(), _game.Get<ItemPriceRepo>());
        var lessons = Catalog.GetMissions(VehicleType.Car, Map);
        var asking = lessons.Where(lesson => lesson.RequiredCarCategory != CarCategory.Default).ToList();
        Assert.NotEmpty(asking);
        Assert.All(asking, lesson =>
        {
            float earned = lessons.TakeWhile(other => other != lesson).Sum(other => other.MinCredits * Catalog.StarBonuses[1]);
            var fitting = cars.Where(car => car.CarRepo.GetCarCategory() == lesson.RequiredCarCategory)
                .Select(car => prices.GetItemPrice(car.CarName));
            Assert.InRange(fitting.Where(price => price.CurrencyType == CurrencyType.Soft).Min(price => price.Price), 1, earned);
        });
    }

    [Fact]
    public void Decorations_stand_beside_the_route_at_the_qualities_that_they_name()
    {
        var graph = RoadGraph.Build(Network);
        var decorated = LessonsOf(Map).Where(lesson => lesson.BeautifyScenarios.Count > 0).ToList();
        Assert.NotEmpty(decorated);
        foreach (var lesson in decorated)
        {
            var route = new LessonRoute(_game.Get<Assets>().Read<LessonPlan>(lesson.MissionReference), Network, graph);
            Assert.DoesNotContain(lesson.BeautifyScenarios, scenario => scenario.IsCompatibleWithQualityLevel(0));
            foreach (var prop in lesson.BeautifyScenarios.SelectMany(scenario => scenario.BeautifyScenarios))
            {
                Assert.NotNull(_game.Get<Assets>().Get<Template>(prop.Template));
                var place = prop.On(route).Position;
                Assert.InRange(route.Nodes.Min(node => Vector3.Distance(node.worldPosition, place)), 2, 9);
            }
        }
    }

    [Theory]
    [InlineData("Mall Drive", "River Drive", "Summit Street", 10, "0 lanes fit")]
    [InlineData("Mall Drive", "River Drive", "Blossom Avenue", 900, "only 179 m long")]
    public void A_place_that_is_not_there_is_named(string on, string from, string to, float at, string complaint)
    {
        var place = new RoutePlace
        {
            On = on,
            From = from,
            To = to,
            At = at,
        };

        string message = Assert.Throws<InvalidDataException>(() => place.Find(Network)).Message;

        Assert.StartsWith($"{on} from {from} to {to}", message);
        Assert.Contains(complaint, message);
    }

    [Theory]
    [InlineData("there is no event \"Flood\"", "Flood")]
    [InlineData("the event \"Roadworks\" happens on the way, and can't end a lesson", "Roadworks")]
    [InlineData("the event \"Finish\" would be over before \"Roadworks\" is", "Roadworks", "Finish")]
    public void An_event_that_could_not_happen_is_named_when_the_lesson_loads(string complaint, params string[] events)
    {
        var start = new RoutePlace
        {
            On = "Capitol Street",
            From = "Mall Drive",
            To = "North Mall Avenue",
            At = 12,
            Lane = 1,
        };
        var plan = new LessonPlan { Route = [start, .. events.Select((kind, place) => start with { At = 30 + 6 * place, Event = kind })] };
        var route = new LessonRoute(plan, Network, RoadGraph.Build(Network));

        var fault = Assert.Throws<InvalidDataException>(() =>
            _game.World.Create("Lesson", lesson => _game.Get<LessonBuilder>().Furnish(lesson, All.First(), route))
        );

        Assert.Equal($"{start}: {complaint}", fault.Message);
    }

    [Fact]
    public void The_configuration_changes_single_lessons_but_empties_no_list()
    {
        Catalog.ApplyRemoteConfig(
            new MissionEconomyRemoteConfig
            {
                starBonuses = [1, 2, 3],
                weatherBonus = 999,
                MissionsEconomyOverrides =
                [
                    new("Nowhere", 0, VehicleType.Car, 1, 2),
                    new(Map, 99, VehicleType.Car, 1, 2),
                    new(Map, 1, VehicleType.Van, 7, 8),
                ],
            }
        );

        Assert.Equal([1, 2, 3], Catalog.StarBonuses);
        Assert.Equal([0, 33.3f, 66.6f], Catalog.StarThresholds);
        Assert.Equal(50, Catalog.WeatherBonus);
        var changed = Assert.Single(All, lesson => lesson.MinCredits < 10);
        Assert.Equal((1, 7, 8), (changed.Id, changed.MinCredits, changed.MaxCredits));
        Assert.Null(Catalog.GetMissionConfiguration(VehicleType.Car, Map, -1));
    }
}
