/*
 * Follows a scripted course through one tunnel of the generated city and checks at each stage what
 * the camera and the sky do. On the way in the view changes to the seat and is locked, and the
 * rain stops; behind the tunnel the view chosen before comes back, and so does the rain.
 */
using Movaria.Game.Cameras;
using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Driving;
using Movaria.Rendering;

namespace Movaria.Plays.Cameras;

/// <summary>Through a tunnel in the rain: inside it is dry, and the player sees the road from his seat.</summary>
internal sealed class TunnelInRain : Play
{
    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 20f;
        await new FreeRideOpening { DayTime = DayTime.Rain }.Open(player.Game);
        await player.GetReadyToDrive(lights: true);
        var (cameras, sky) = (CameraData.Instance, player.Game.Get<Renderer>().Environment);
        await player.Press(DrivingAction.Camera);
        var chosen = cameras.CameraMode;
        // The tunnel sets Interior itself, and a return to the first view could be a mere reset.
        // Only a third view shows that the player's own choice is restored.
        player.Check("the player has chosen another view than the first", chosen is not (CameraMode.Exterior or CameraMode.Interior));

        // Tunnel holds its start and end as shares of the road, so 0.25 to 0.75 of 400 m makes 200
        // m. The shortest tunnel keeps the drive short.
        var road = CityMap
            .Instance.Generated.Plan.Roads.Where(road => road.Road.Tunnel is not null)
            .MinBy(road => (road.Road.Tunnel![1] - road.Road.Tunnel[0]) * road.Length)!;
        var lane = road.Section.Forward[0];
        // The car starts 70 m before the mouth, a bit more than four seconds away at 16 m/s. The
        // note takes these 70 m off again.
        float from = road.Road.Tunnel![0] * lane.Length - 70,
            to = road.Road.Tunnel[1] * lane.Length;
        player.Note($"{road.Road.Id}: {to - from - 70:0} m of tunnel, from {from:0} to {lane.Length:0}");
        player.PutCar(lane.Curve.At(from), lane.Curve.DirectionAt(from), speed: 16);
        // Two more lanes are joined on, so that there is road left behind the tunnel for the last
        // checks.
        var driver = new ScriptedDriver(player, Course.Over([lane, lane.Next[0], lane.Next[0].Next[0]], from));
        await player.Picture("before");
        bool isIn = await driver.Drive(20, () => cameras.CameraMode == CameraMode.Interior);
        player.Check("in the tunnel he looks out from his seat", isIn && cameras.IsCameraSwitchLocked);
        await driver.Drive(1.5f);
        player.Check("and no rain falls", sky.RainDrops == 0);
        await player.Picture("inside");
        await player.Press(DrivingAction.Camera);
        await driver.Drive(.2f);
        player.Check("the key for the view does nothing", cameras.CameraMode == CameraMode.Interior);
        bool isOut = await driver.Drive(60, () => !cameras.IsCameraSwitchLocked);
        player.Check("behind the tunnel his own view is back", isOut && cameras.CameraMode == chosen);
        await driver.Drive(1.5f);
        player.Check("and the rain, too", sky.RainDrops > 0);
        await player.Picture("behind");
        await player.Press(DrivingAction.Camera);
        player.Check("the key works again", cameras.CameraMode != chosen);
    }
}
