using Movaria.Game.Cameras;
using Movaria.Game.City.Traffic;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.States;

namespace Movaria.Game.Towing;

/// <summary>The player's car couples and uncouples trailers, and takes its trailer along wherever it is put.</summary>
public sealed class TowTrailer : Component
{
    /// <summary>Metres between ball and coupling: what two people would push it by hand.</summary>
    internal const float Reach = 1.2f;

    private const float HeightReach = 0.5f;

    /// <summary>Of the directions of car and trailer, as a cosine: 50 degrees.</summary>
    private const float LeastAlignment = 0.64f;

    private const float FastestCoupling = 1;

    [Inject]
    private CameraData _camera;

    [Inject]
    private TrailerFactory _factory;
    private VehicleController _vehicle = null!;
    private Observable<bool> _button = null!;
    private TrailerController? _trailer;
    private bool _isTowing;

    /// <summary>The ball, or a lorry's plate, from the car's origin.</summary>
    public required Vector3 Attachment { get; init; }

    /// <summary>The tow bar, shown only while it is in use.</summary>
    public SceneObject? Hitch { get; init; }

    /// <summary>The one that hangs on the car.</summary>
    public TrailerController? Trailer => _trailer.Alive;

    public bool IsAttached => Trailer is not null;

    /// <summary>The nearest free trailer that the car could take now.</summary>
    public TrailerController? TrailerInRange
    {
        get
        {
            if (IsAttached || MathF.Abs(_vehicle.Speed) > FastestCoupling)
                return null;

            TrailerController? nearest = null;
            float least = Reach;
            var ball = Transform.ToWorld(Attachment);
            foreach (var trailer in _factory.Trailers)
            {
                var way = trailer.Coupling - ball;
                float distance = new Vector2(way.X, way.Z).Length();
                if (distance > least || MathF.Abs(way.Y) > HeightReach || !Fits(trailer))
                    continue;
                if (trailer.Car is null && Vector3.Dot(trailer.Transform.Forward, Transform.Forward) > LeastAlignment)
                    (nearest, least) = (trailer, distance);
            }

            return nearest;
        }
    }

    /// <summary>After a trailer has been coupled.</summary>
    public event Action? Attached;

    /// <summary>Whether its coupling is made for this car.</summary>
    public bool Fits(TrailerController trailer) => Fits(trailer.Spec.HitchHeight);

    public bool Fits(float hitchHeight) => MathF.Abs(hitchHeight - Attachment.Y) < 0.2f;

    /// <summary>Couples the trailer in range, or the one that is given, which is then put straight behind the car.</summary>
    public void SyncTrailers(TrailerController? brought = null)
    {
        if (IsAttached || (brought ?? TrailerInRange) is not { } trailer)
            return;

        (_trailer, _isTowing) = (trailer, true);
        trailer.AttachTo(_vehicle, Attachment, inLine: brought is not null);
        Hitch.Alive?.Active = true;
        var spec = trailer.Spec;
        _camera.OnTrailerAttached(_vehicle.Design.Size.TailZ - _vehicle.TailZ, spec.FloorHeight + spec.Size.Y);
        if (trailer.Get<TrailerReverseCameraHolder>() is { } holder)
            Publish(Topics.Car.TRAILER_ATTACHED, holder.ReverseCamera);
        Attached?.Invoke();
    }

    public void DetachTrailers()
    {
        if (Trailer is not { } trailer)
            return;

        trailer.Detach();
        LetGo();
    }

    protected override void OnCreated()
    {
        _vehicle = Object.GetRequired<VehicleController>();
        _vehicle.Teleported += TakeAlong;
        _button = Object.GetRequired<CarContainer>().CarState.ShowTrailerButton;
        Hitch.Alive?.Active = false;
    }

    protected override void OnFixedStep()
    {
        if (_isTowing && !IsAttached)
            LetGo();
        // A car whose figures change gets a new body, in the same place.
        if (Trailer is { Simulation.Car: null } trailer)
            trailer.AttachTo(_vehicle, Attachment, inLine: false);

        // Where trailers are free to take, the button comes with them; a lesson shows it by itself.
        if (GameStateManager.Mode is not { HasTrailers: true })
            return;
        bool canAct = MathF.Abs(_vehicle.Speed) < FastestCoupling && (IsAttached || TrailerInRange is not null);
        if (canAct != _button.Value)
            _button.Set(canAct);
    }

    protected override void OnDestroyed()
    {
        Trailer?.Detach();
        if (_isTowing)
            LetGo();
    }

    private void TakeAlong()
    {
        if (Trailer is not { } trailer)
            return;

        trailer.AttachTo(_vehicle, Attachment, inLine: true);
        TrafficManager.InstanceOrNull?.ClearTrafficOnArea(trailer.Transform.Position, trailer.Spec.Size.Z);
    }

    private void LetGo()
    {
        (_trailer, _isTowing) = (null, false);
        Hitch.Alive?.Active = false;
        _camera.OnTrailerDetached();
        Publish(Topics.Car.TRAILER_DETACHED);
    }
}
