using Movaria.City.Surfaces;
using Movaria.People;
using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;
using Movaria.People.Drawing;
using Movaria.Rendering;
using Movaria.Roads.Geometry;
using Movaria.Traffic.Pedestrians;

namespace Movaria.Traffic.Drawing;

/// <summary>How a passer-by looks and moves.</summary>
public sealed record WalkerLook(CharacterModel Model, ClipLibrary Clips);

/// <summary>A walker of the traffic, shown as a person who gets out of the way of the player's car and its trailer.</summary>
public sealed class ShownWalker : IDisposable
{
    /// <summary>People dissolve as they near this many metres from the camera.</summary>
    public const float DrawDistance = 125;

    private const float LeapSpeed = 9,
        RunSpeed = 4,
        Berth = .7f;

    private readonly DrawnCharacter _body;
    private readonly ClipPlayer _clips;
    private readonly float _size;
    private readonly Movement _walk,
        _wait;
    private Vector3 _onPath,
        _aside;
    private float _yaw,
        _unposed;

    /// <param name="number">Tells apart those who look alike.</param>
    public ShownWalker(Renderer renderer, WalkerLook look, int number)
    {
        _body = new DrawnCharacter(renderer, look.Model, Matrix4x4.Identity);
        _body.Object.DrawDistance = DrawDistance;
        (_clips, _size) = (new ClipPlayer(look.Clips, number * .37f), look.Model.Size);
        _walk = number % 5 == 0 ? Movement.Stroll : Movement.Walk;
        _wait = number % 3 == 0 ? Movement.Phone : Movement.Idle;
    }

    public void Begin(Walker walker) =>
        (_body.Object.Visible, _onPath, _aside, _yaw, _unposed) = (true, PlaceOf(walker), Vector3.Zero, YawOf(walker.Heading), 1);

    public void Hide() => _body.Object.Visible = false;

    /// <param name="sinceStep">Seconds since the traffic last moved the walker.</param>
    /// <param name="obstacles">Of the traffic. People dodge the player's among them.</param>
    /// <param name="pose">Room to work in, shared by all.</param>
    public void Show(Walker walker, float seconds, float sinceStep, Vector3 eye, List<Obstacle> obstacles, RigPose pose)
    {
        var heading = walker.Heading;
        var pace = walker.IsWalking ? walker.Pace : 0;
        _onPath = Vector3.Lerp(_onPath, PlaceOf(walker) + heading * pace * sinceStep, MathF.Min(1, seconds * 6));
        var distance = Vector3.Distance(_onPath, eye);
        var leap = distance < 60 ? Dodge(obstacles, seconds) : Vector3.Zero;
        var isLeaping = leap != Vector3.Zero;
        // People turn on their heels, the shorter way round.
        _yaw += MathF.IEEERemainder(YawOf(isLeaping ? leap : heading) - _yaw, MathF.Tau) * MathF.Min(1, seconds * (isLeaping ? 20 : 5));
        var movement =
            isLeaping ? Movement.Run
            : walker.IsWalking ? _walk
            : _wait;
        _clips.Advance(movement, seconds, (isLeaping ? RunSpeed : pace) / _size);
        _body.Place = Matrix4x4.CreateRotationY(_yaw) * Matrix4x4.CreateTranslation(_onPath + _aside);

        // From afar nobody can tell that the limbs move only twenty times a second.
        _unposed += seconds;
        if (distance > DrawDistance + 2 || distance > 40 && _unposed < .05f)
            return;
        _clips.Sample(pose);
        _body.Apply(pose, distance < 40 ? Bones.Count : Bones.Body);
        _unposed = 0;
    }

    public void Dispose() => _body.Remove();

    private static float YawOf(Vector3 heading) => MathF.Atan2(heading.X, heading.Z);

    /// <summary>Up on the pavement, down on the crossing, one step between.</summary>
    private static Vector3 PlaceOf(Walker walker)
    {
        var (along, length) = (walker.Along, walker.Link.Curve.Length);
        var pastKerb = walker.Link.Crossing is { } crossing ? MathF.Min(along, length - along) - (length - crossing.Length) / 2 : 0;
        return walker.Position + Vector3.UnitY * StreetSurface.KerbHeight * (1 - Math.Clamp(pastKerb / .5f, 0, 1));
    }

    /// <summary>Leaves the strips that car and trailer will cover in the next second, and strolls back afterwards.</summary>
    private Vector3 Dodge(List<Obstacle> obstacles, float seconds)
    {
        var (leap, isClear) = (Vector3.Zero, true);
        foreach (var obstacle in obstacles)
            if (obstacle.IsPlayer)
                leap += Dodge(obstacle, seconds, ref isClear);
        if (isClear)
            _aside -= _aside * MathF.Min(1, seconds * .5f);
        return leap;
    }

    private Vector3 Dodge(Obstacle car, float seconds, ref bool isClear)
    {
        var right = Ground.Right(car.Heading);
        var from = _onPath + _aside - car.Position;
        float ahead = Vector3.Dot(from, car.Heading),
            beside = Vector3.Dot(from, right),
            reach = car.Length / 2 + Berth;
        var isAlongside = MathF.Abs(from.Y) < 3 && ahead < reach + MathF.Max(car.Speed, 0) && ahead > -reach + MathF.Min(car.Speed, 0);
        var missing = car.Width / 2 + Berth - MathF.Abs(beside);
        isClear &= !isAlongside || missing < -.3f;
        if (!isAlongside || missing <= 0)
            return Vector3.Zero;

        // A car that stands is simply walked around.
        var isDanger = MathF.Abs(car.Speed) > 1.5f;
        var isAtBumper = !isDanger && reach - MathF.Abs(ahead) < missing;
        var away = isAtBumper ? car.Heading * float.CopySign(1, ahead) : right * float.CopySign(1, beside);
        _aside += away * MathF.Min(isAtBumper ? reach - MathF.Abs(ahead) : missing, LeapSpeed * seconds);
        return isDanger && missing > .1f ? away : Vector3.Zero;
    }
}
