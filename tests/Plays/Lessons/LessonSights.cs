using Movaria.Game.Lessons;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using static Movaria.Game.States.DayTime;
using static Movaria.Game.States.VehicleType;

namespace Movaria.Plays.Lessons;

/// <summary>Each lesson at its best moment, as the player sees it.</summary>
internal sealed class LessonSights : Play
{
    private static readonly (VehicleType Type, int Number, DayTime DayTime, float Metres)[] Sights =
    [
        (Car, 1, Day, 225),
        (Car, 2, Sunset, 118),
        (Car, 3, Sunset, 58),
        (Car, 4, Day, 208),
        (Car, 5, Day, 546),
        (Car, 6, Sunset, 56),
        (Car, 7, Day, 135),
        (Car, 8, Sunset, 490),
        (Car, 9, Night, 622),
        (Car, 10, Sunset, 66),
        (Van, 1, Day, 205),
        (Van, 2, Day, 88),
        (Truck, 1, Sunset, 50),
        (Truck, 2, Day, 320),
        (Bus, 1, Day, 108),
        (Bus, 2, Sunset, 385),
    ];

    public override bool RunsInCi => false;

    public override float TimeLimit => 3000;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        foreach (var (type, number, dayTime, metres) in Sights)
        {
            await new LessonOpening
            {
                VehicleType = type,
                Number = number,
                DayTime = dayTime,
            }.Open(player.Game);
            await player.GetReadyForLesson();
            var place = player.Route.Nodes[player.Route.Metres.Count(along => along < metres)].worldPosition;
            await player.DriveLesson(until: () => Vector3.Distance(player.Car.Transform.Position, place) < 4);

            string name = MissionUtils.GetMissionConfigFromCurrentGameState()!.Name.ToLowerInvariant().Replace('_', '-');
            await player.Picture(name);
        }
    }
}
