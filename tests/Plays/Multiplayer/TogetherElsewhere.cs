using Movaria.Game.Driving;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Multiplayer;

/// <summary>The other cities in company: in the dark, in the rain, at the wheel of a lorry.</summary>
internal sealed class TogetherElsewhere : Play
{
    private static readonly (string Map, DayTime Time, string Car)[] Drives =
    [
        (SceneNames.CHICAGO, DayTime.Night, "hauler"),
        (SceneNames.MADRID, DayTime.Sunset, "sarissa"),
        (SceneNames.MONTREAL, DayTime.Rain, "metroline"),
    ];

    private static readonly (string Name, string Car, Vector3 Place)[] Others =
    [
        ("Carla", "pip", new(-3.6f, 0, 8)),
        ("Faruk", "quillon", new(0, 0, 16)),
        ("Greta", "gritstone", new(-3.6f, 0, 22)),
    ];

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (var (map, time, car) in Drives)
        {
            await new SessionOpening
            {
                Map = map,
                Time = time,
                Car = car,
            }.Open(player.Game);
            player.Check($"{map} is driven on together", GameStateManager.Instance.CurrentState is MultiplayerGameState);
            await player.GetReadyToDrive(lights: time == DayTime.Night);
            foreach (var (name, variation, place) in Others)
                player.Game.World.Create(name, other =>
                {
                    other.Transform.Pose = player.Car.Transform.Pose with { Position = player.Car.Transform.ToWorld(place) };
                    other.Add(
                        new ScriptedPlayer
                        {
                            PlayerName = name,
                            Variation = variation,
                            Signals = new CarSignals
                            {
                                IsRunning = true,
                                Beam = LightsState.LowBeamLights,
                                Brakes = 1,
                            },
                        }
                    );
                });
            await player.Until("the others are there", () => player.Game.World.FindAll<RemoteCar>().Count(one => one.Car.IsAlive) == Others.Length);
            await player.Wait(1);
            await player.Picture($"{map}-behind-the-others");
            var nose = player.Car.Transform;
            await player.PictureFrom(nose.ToWorld(new Vector3(5, 2.5f, 32)), nose.ToWorld(new Vector3(-2, 0.5f, 12)), $"{map}-before-them");
        }
    }
}
