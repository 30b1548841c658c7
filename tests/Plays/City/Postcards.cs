using Movaria.Game.City.Traffic;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Rendering;

namespace Movaria.Plays.City;

/// <summary>Twelve places as a player sees them from behind his car: three each by day, at sunset, at night and in the rain.</summary>
internal sealed class Postcards : Play
{
    private static readonly (DayTime DayTime, string Name, string Road, float Share)[] Places =
    [
        (DayTime.Day, "rows", "h9-i9", .14f),
        (DayTime.Day, "downtown", "e7-f7", .1f),
        (DayTime.Day, "bridge", "c5-d5", .2f),
        (DayTime.Sunset, "mall", "d5-f5", .3f),
        (DayTime.Sunset, "span", "s-i-on-w-i-off", .03f),
        (DayTime.Sunset, "suburb", "a8-a9", .12f),
        (DayTime.Night, "tunnel", "n-i-on-e-i-off", .27f),
        (DayTime.Night, "old-quay", "q3-q4", .02f),
        (DayTime.Night, "avenue", "h6-g7", .1f),
        (DayTime.Rain, "blossom-avenue", "f6-f7", .1f),
        (DayTime.Rain, "old-quay", "q3-q4", .02f),
        (DayTime.Rain, "mall", "d5-f5", .3f),
    ];

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (var places in Places.GroupBy(place => place.DayTime))
        {
            await new FreeRideOpening { DayTime = places.Key }.Open(player.Game);
            await player.Game.Get<WalkerLooks>().Make();
            await player.GetReadyToDrive(lights: places.Key != DayTime.Day);
            foreach (var (dayTime, name, id, share) in places)
            {
                player.PutCarOn(id, share);
                TrafficManager.Instance.Refill();
                await player.Wait(4);
                await player.Picture($"{dayTime}-{name}".ToLowerInvariant());
                int calls = player.Game.Get<Renderer>().Statistics.DrawCalls;
                player.Check($"{name} is drawn with {calls} calls, fewer than 1,500", calls < 1500);
            }
        }
    }
}
