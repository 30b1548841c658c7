using Movaria.Game.City;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Guidance;
using Movaria.Plays.Driving;
using Movaria.Roads.Geometry;
using Movaria.Traffic;

namespace Movaria.Plays.Lessons;

/// <summary>On a dark country road the full beam is right as long as nobody is ahead, and a mistake when somebody is.</summary>
internal sealed class FullBeamInLesson : Play
{
    private const int FullBeam = 5;
    private const float Alone = 12;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 20f;
        await new LessonOpening { Map = "outsideGermany", Number = FullBeam }.Open(player.Game);
        await player.GetReadyForLesson();
        var traffic = CityMap.Instance.Traffic;
        traffic.Options.VehicleCount = 0;
        traffic.Clear(player.Car.Transform.Position, 3000);

        await player.Press(DrivingAction.Lights);
        double until = player.Game.Time.Now + Alone;
        bool isTold = false;
        await player.DriveLesson(until: () =>
        {
            isTold |= player.Says(Advice.DipLights);
            return player.Game.Time.Now > until;
        });
        await player.Picture("alone");
        player.Check("who is alone may use the full beam, as the lesson says", !isTold && MissionManager.Instance.MistakesMade == 0);

        await player.Stop();
        var node = player.Route.Nodes[player.NearestNode + 12];
        var oncoming = node.worldPosition - Ground.Right(node.Direction) * node.Lane.Road!.Kind.LaneWidth;
        traffic.PullOut(traffic.Options.Types[0], new VehiclePose(oncoming, -node.Direction))!.IsHeld = true;
        await player.Until("the instructor asks for the dipped lights", () => player.Says(Advice.DipLights));
        await player.Picture("dazzled");
        await player.Until("it is a mistake", () => MissionManager.Instance.Mistakes is ["HIGHBEAM_PENALTY"], atMost: 8);
    }
}
