using Movaria.Engine.Playing;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Lessons;

/// <summary>Takes the player through the garage into a lesson, locked or not. It ends when the lesson has started.</summary>
public sealed class LessonOpening : Opening
{
    private const float StartLimit = 10;

    public string Map { get; init; } = LevelManager.DEFAULT_MAP_NAME;

    public VehicleType VehicleType { get; init; }

    /// <summary>Counted from 1.</summary>
    public int Number { get; init; } = 1;

    /// <summary>In place of the number: the lesson's name, such as "NIGHT", wherever it stands in the list.</summary>
    public string? Name { get; init; }

    public DayTime DayTime { get; init; } = DayTime.Day;

    /// <summary>The id of any car, owned or not; without one the selected car, or the first that is of the vehicle type.</summary>
    public string? Car { get; init; }

    public override async Task Open(GameHost game)
    {
        if (GameStateManager.InstanceOrNull?.CurrentState is null)
            await new GarageOpening().Open(game);

        var (cars, states, catalog) = (CarsManager.Instance, GameStateManager.Instance, game.Get<MissionsCatalog>());
        bool ownSuits = cars.GetVehicleType(game.Get<OwnedCarInstanceResolver>().ResolveSelectedCar().baseCarId ?? "") == VehicleType;
        states.Plan = states.Plan with
        {
            MapName = Map,
            SceneName = Map,
            DayTime = DayTime,
            VehicleType = VehicleType,
            Mission = Name is null ? Number : catalog.GetMissions(VehicleType, Map).Single(lesson => lesson.Name == Name).Place,
            NumberOfMissions = catalog.GetNumberOfMissions(VehicleType, Map),
            GivenCar = Car ?? (ownSuits ? "" : cars.GetAllCars().First(car => cars.GetVehicleType(car) == VehicleType)),
        };

        states.Enter<MissionGameState>();
        await SceneLoaderManager.Settled();
        if (!await Wait.Until(static () => MissionManager.InstanceOrNull is { InMission: true }, StartLimit))
            throw new LoadException("The lesson has not started; the log says why");
    }
}
