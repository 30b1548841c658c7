using Movaria.Game.City;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Instruments;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Navigation;
using Movaria.Plays.Driving;
using Movaria.Traffic;
using static Movaria.Game.Lessons.Guidance.Advice;

namespace Movaria.Plays.Lessons;

/// <summary>
/// Knows no rule. He steers along the arrows, keeps to the limit beside the speedometer, and does what the instructor's card says,
/// once he has read it. By himself he only sees who is in his way.
/// </summary>
internal sealed class Beginner(Player player)
{
    private const float ReadingSeconds = 0.8f,
        StuckSeconds = 100;

    /// <summary>Metres over a line at which he stops: just before it if the card counts them, else as the roof of the car hides it.</summary>
    private const float Counted = -1,
        Hidden = -5.4f;

    private readonly Line _way = new(),
        _care = new();

    /// <summary>What he bears in mind. What a key does is done once he has pressed it, and changes nothing here.</summary>
    private Advice? _minds;
    private float _overLine;

    private ScriptedDriver _driver = null!;
    private DrivingStyle? _style;
    private List<Vector3> _arrows = [];

    /// <summary>Until the lesson is over, he is stuck, or something holds.</summary>
    public async Task Drive(Func<bool>? until = null)
    {
        var (time, car) = (player.Game.Time, player.Car);
        _style = null;
        for (double movedAt = time.Now; player.IsInLesson && until?.Invoke() != true; await Wait.NextFrame())
        {
            movedAt = car.SpeedKmh > 1 ? time.Now : movedAt;
            if (time.Now > movedAt + StuckSeconds)
                throw new PlayException($"He stands at {car.Transform.Position}, and nobody tells him why");

            await Read(time.Now);
            Decide();
            _driver.Step();
        }

        player.Work(steering: 0, throttle: 0, brake: 0);
    }

    private async Task Read(double now)
    {
        var card = player.Game.World.Find<Instructor>()!;
        foreach (var (line, advice) in new[] { (_way, card.Way), (_care, card.Care) })
        {
            if (!line.IsRead(advice, now))
                continue;
            if (advice is { Actions: [not (DrivingAction.Throttle or DrivingAction.Brake), ..] })
                foreach (var key in advice.Actions)
                    await player.Press(key);
            else if (line == _care)
                _minds = advice;
        }
    }

    /// <summary>He goes on as he has begun until he has something else in mind, or sees another limit or other arrows.</summary>
    private void Decide()
    {
        bool isToStop = Minds(RedLight, StopSign, UpToStopSign, Train);
        if (isToStop && player.Car.SpeedKmh > 1)
            _overLine = player.Shown().Any(element => element is DistanceFigure { Parent.Parent.Parent: InstructorCard }) ? Counted : Hidden;
        // Nobody stamps on the brake for a new limit.
        float limit = player.Game.World.Find<SpeedLimitSign>()!.Limit - 2,
            slightlySlower = 5 * MathF.Floor(player.Car.SpeedKmh / 5 - 1);
        var style = new DrivingStyle
        {
            TopSpeed = Minds(Advice.People, Child, Animals) ? 0 : MathF.Max(limit, slightlySlower),
            // The road's own limit tells him nothing.
            Pace = float.MaxValue,
            HeedsSigns = isToStop,
            OverLine = _overLine,
            LetsPass = IsToLetPass,
            Indicates = false,
        };
        var arrows = GPSSystem.Instance.Line;
        if (style == _style && arrows.Points == _arrows)
            return;

        (_style, _arrows) = (style, arrows.Points);
        _driver = new ScriptedDriver(player, Course.Through(WayAlong(arrows), CityMap.Instance.Network), style);
    }

    private bool IsToLetPass(Vehicle other)
    {
        var (car, heading) = (player.Car.Transform, other.Pose.Heading);
        return Minds(GiveWay, GiveWayToRing)
            || Vector3.Dot(heading, car.Right) < -0.5f && Minds(GiveWayToRight, RightAndOncoming)
            || Vector3.Dot(heading, car.Forward) < -0.5f && Minds(Oncoming, RightAndOncoming);
    }

    private bool Minds(params ReadOnlySpan<Advice> advice) => _minds is not null && advice.Contains(_minds);

    /// <summary>From the lane beside the arrows he comes back to them by and by.</summary>
    private List<Vector3> WayAlong(GPSLineRenderer arrows)
    {
        var (place, speed) = (player.Car.Transform, player.Car.Speed);
        if (MathF.Abs(place.ToLocal(arrows.Points[arrows.StartPoint]).X) < 1.5f)
            return [.. arrows.Points.Skip(arrows.StartPoint - 6)];

        var farther = arrows.Points.Skip(arrows.StartPoint).Where(point => place.ToLocal(point).Z > 8 + 4 * speed);
        return [place.Position, place.ToWorld(Vector3.UnitZ * (1 + speed)), .. farther];
    }

    /// <summary>A line of the card.</summary>
    private sealed class Line
    {
        private Advice? _shown;
        private double _readAt;

        /// <summary>Whether he has just finished reading what it shows now.</summary>
        public bool IsRead(Advice? shown, double now)
        {
            if (shown != _shown)
                (_shown, _readAt) = (shown, now + ReadingSeconds);
            if (now < _readAt)
                return false;
            _readAt = double.PositiveInfinity;
            return true;
        }
    }
}
