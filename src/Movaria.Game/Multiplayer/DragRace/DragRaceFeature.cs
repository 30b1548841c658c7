/*
 * Registers the services of drag races: the races and their analytics as singletons, and the
 * messenger, setup and mission manager through AddShared, each with its own number.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Multiplayer.DragRace.Lobby;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.Multiplayer.Players;

namespace Movaria.Game.Multiplayer.DragRace;

internal sealed class DragRaceFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton<DragRaces>()
            .AddSingleton<DragRaceEvents>()
            .AddShared<DragRaceMessenger>(3)
            .AddShared<DragRaceSetup>(4)
            .AddShared<DragRaceMissionManager>(5);
}
