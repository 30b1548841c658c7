using Movaria.Game.Audio;
using Movaria.Game.City.Ambient;
using Movaria.Game.City.Traffic;
using Movaria.Physics.Bodies;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;
using Movaria.Roads.Network;
using Movaria.Sound.Spatial;
using Movaria.Traffic;
using Movaria.Traffic.Drawing;
using Movaria.Traffic.Trams;

namespace Movaria.Game.City.Rails;

/// <summary>A tram as it is seen, heard and touched: its cars, doors, lamps and bell.</summary>
internal sealed class ShownTram : Component, IDissolves
{
    private const float BlinksPerSecond = 1.4f,
        FullVolumeAt = 10;

    /// <summary>Metres at which the wheels begin to sound, so that they do when a fast car comes into earshot.</summary>
    private const float SoundsFrom = 190;

    private static readonly AudioElement Rolling = new(AudioCategoryID.Ambient, "city/tram-rolling"),
        Bell = new(AudioCategoryID.Ambient, "city/tram-bell");

    private static readonly Vector3 InsideAtNight = new Vector3(1, .88f, .68f) * .35f;

    [Inject]
    private Renderer _renderer;
    private readonly TowingAway _towing = new();
    private readonly LocalLight _beam = new()
    {
        Colour = new Vector3(1.9f, 1.75f, 1.5f),
        Range = 34,
        ConeAngle = 60,
        BeamTop = 0,
        Halo = .8f,
        PairGap = 1.5f,
        On = false,
    };
    private TramBody[] _cars = [];
    private CityMap _map = null!;
    private TrafficCars _others = null!;
    private Voice _rolling = null!,
        _bell = null!;
    private StreetLamps? _lit;
    private float _doors = -1;

    public required Tram Tram { get; init; }

    /// <summary>One for each of its cars.</summary>
    public required Model[] Models { private get; init; }

    private Vehicle Vehicle => Tram.Vehicle;

    /// <summary>Of the last step, from the one before.</summary>
    private float Share => _map.Traffic.SinceStep / TrafficWorld.StepSeconds;

    public void RingBell() => AudioManager.InstanceOrNull?.Play(Bell, _bell);

    /// <summary>All of it, or one would look into the open end of the next car.</summary>
    public void Dissolve(float left, Vector3 eye)
    {
        foreach (var car in _cars)
            car.Shown.Dissolve(left, eye);
        _beam.On &= left > 0;
    }

    protected override void OnCreated()
    {
        (_map, _others) = (CityMap.Instance, Object.World.Find<TrafficCars>()!);
        _cars = [.. Models.Select(AddCar)];
        if (!Vehicle.Type.StopsForPassengers)
            TramCollider.AddTo(_cars[0].Object, Vehicle);
        _renderer.Add(_beam);
        Tram.MovedOff += RingBell;
        var wheels = Object.AddChild("Wheels", at: _cars[0].Object.Transform.Pose);
        _rolling = wheels.Add(new Voice { Curve = new DistanceCurve(7, 90), Volume = 0 });
        wheels.Add(new AudioSourceActivatorTarget { Audio = _rolling, Play = Roll });
        wheels.Add(new DistanceBasedActivator { Range = SoundsFrom });
        _bell = Object.AddChild("Bell").Add(new Voice { Curve = new DistanceCurve(12, 140) });
        Roll(_rolling);
    }

    protected override void OnFixedStep()
    {
        for (int i = 0; i < _cars.Length; i++)
            _cars[i].Rigid.MoveTo(PoseOf(i));
        if (_towing.Step(_map, Vehicle.Pose.Position, Vehicle.IsStranded || _cars[0].IsWreck, Time.Delta))
            _map.Traffic.Remove(Vehicle);
    }

    protected override void OnLateFrame()
    {
        bool blinks = (Time.Now * BlinksPerSecond) % 1 < .5;
        var lamps = new StreetLamps(
            _renderer.Environment.LampDimming,
            IsRunning: true,
            _others.LightsAreOn,
            Vehicle.IsBraking,
            blinks ? Vehicle.Indicator : Indicator.Off
        );
        foreach (var car in _cars)
        {
            car.Shown.Transform = car.Object.Transform.Matrix;
            if (_lit != lamps)
                Light(car.Shown, lamps);
            if (_doors != Tram.DoorsOpen)
                MoveDoors(car.Shown);
        }

        (_lit, _doors) = (lamps, Tram.DoorsOpen);
        var front = _cars[0].Object.Transform;
        (_beam.On, _beam.Direction) = (lamps.HasLightsOn, front.Forward);
        _beam.Position = front.ToWorld(new Vector3(0, .8f, Vehicle.Type.CarLength / 2));
        if (_towing.Left < 1)
            Dissolve(_towing.Left, _map.Eye);
        _rolling.Transform.Position = _bell.Transform.Position = front.Position;
        float pace = Vehicle.Speed / FullVolumeAt;
        (_rolling.Volume, _rolling.Pitch) = (MathF.Min(1, pace), .7f + .3f * pace);
    }

    protected override void OnDestroyed()
    {
        Tram.MovedOff -= RingBell;
        foreach (var car in _cars)
            car.Shown.Remove();
        _renderer.Remove(_beam);
    }

    private static void Roll(Voice voice) => AudioManager.InstanceOrNull?.Play(Rolling, voice, new() { Loop = true });

    private static void Light(DrawnObject car, StreetLamps lamps)
    {
        lamps.ShowOn(car);
        car.Glow(TramModels.Lining, lamps.HasLightsOn ? InsideAtNight : Vector3.Zero);
    }

    private static void Write(Span<Vector4> rows, int joint, Vector3 moved)
    {
        rows[joint * 3] = new Vector4(1, 0, 0, moved.X);
        rows[joint * 3 + 1] = new Vector4(0, 1, 0, moved.Y);
        rows[joint * 3 + 2] = new Vector4(0, 0, 1, moved.Z);
    }

    private void MoveDoors(DrawnObject car)
    {
        var rows = car.Joints(TramModels.Leaves + 1);
        Write(rows, 0, Vector3.Zero);
        for (int leaf = 0; leaf < TramModels.Leaves; leaf++)
            Write(rows, leaf + 1, TramModels.Slide(leaf, Tram.DoorsOpen));
    }

    private Pose PoseOf(int car)
    {
        var pose = Tram.PoseOf(car, Share);
        return Pose.Along(pose.Position, pose.Heading, Vector3.UnitY);
    }

    private TramBody AddCar(Model model, int number)
    {
        var type = Vehicle.Type;
        var shown = _renderer.Add(model, PoseOf(number).Matrix);
        shown.DrawDistance = CityMap.SightDistance;
        TramBody body = null!;
        Object.AddChild($"Car {number + 1}", car =>
        {
            (car.Layer, car.Tag, car.Transform.Pose) = (Layers.TrafficVehicle, Tag.TrafficVehicle, PoseOf(number));
            var size = new Vector3(type.Width, 2.7f, type.CarLength - .1f);
            body = car.Add(
                new TramBody
                {
                    Vehicle = Vehicle,
                    Number = number,
                    Shown = shown,
                    Definition = new BodyDefinition
                    {
                        Motion = BodyMotion.Kinematic,
                        Colliders = [new BoxCollider(size) { Offset = new Vector3(0, size.Y / 2 + .25f, 0) }],
                    },
                }
            );
        });
        return body;
    }
}
