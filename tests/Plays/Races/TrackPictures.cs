/*
 * Opens the city on each map whose name starts with RaceTrack and takes thirteen pictures of it.
 * The first is from high above, and twelve follow the circuit's line at about eye height. Each
 * opening brings a new city, so the camera and the line are fetched again inside the loop.
 */
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.States;
using Movaria.Roads.Network;

namespace Movaria.Plays.Races;

/// <summary>Looks round each race track from a driver's height and from above.</summary>
internal sealed class TrackPictures : Play
{
    private const int Stops = 12;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (
            string map in player
                .Game.Get<Assets>()
                .AddressesIn("maps")
                .Select(address => Path.GetFileName(address))
                .Where(map => map.StartsWith("RaceTrack", StringComparison.Ordinal))
        )
        {
            await new CityOpening { Map = map }.Open(player.Game);
            LevelLightmapData.Instance.Show(map == SceneNames.RACE_TRACK_03 ? DayTime.Night : DayTime.Day);
            var camera = player.Game.World.Find<FreeCamera>()!.Transform;
            var line = Circuit.Of(CityMap.Instance.Network)!.Line;
            player.Note($"{map}: {line.Length:0} m");
            camera.Position = new Vector3(0, 900, -700);
            camera.LookAt(new Vector3(0, 0, 20));
            await player.Wait(3);
            await player.Picture($"{map}-all");
            for (int stop = 0; stop < Stops; stop++)
            {
                // The 0.15 shifts the stops back a little, so stop 0 falls before the start and
                // has to wrap. On a 1200 m line it gives -15, then 1185, and its view 30 m ahead
                // wraps to 15; stop 1 gives 85.
                float along = (stop - 0.15f) / Stops * line.Length;
                along = (along + line.Length) % line.Length;
                camera.Position = line.At(along) + Vector3.UnitY * 2.6f;
                camera.LookAt(line.At((along + 30) % line.Length) + Vector3.UnitY * 1.6f);
                await player.Wait(2);
                await player.Picture($"{map}-{stop}");
            }
        }
    }
}
