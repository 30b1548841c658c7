/*
 * Places up to sixteen pigeons on the road ahead and draws each from a body and two wings. Until
 * FlyOff is called they peck; from then on the time since _startledAt drives the flight, and the
 * object destroys itself at its end. OnLateFrame chooses between Peck and Fly for each bird, and
 * both compute the transforms from the time alone. The models belong to this component and are
 * removed with it.
 */
using Movaria.City.Props;
using Movaria.Game.Audio;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Game.City.Ambient;

/// <summary>Pigeons on the ground ahead of its object. Once startled they climb away, and the object ends.</summary>
public sealed class Flock : Component
{
    private const float SecondsOfFlight = 14,
        DrawDistance = 70;

    private static readonly AudioElement Wings = new(AudioCategoryID.Ambient, "city/wings");

    [Inject]
    private Renderer _renderer;

    [Inject]
    private PhysicsModule _physics;
    private readonly List<Bird> _birds = [];
    private Model _body = null!,
        _wing = null!;
    /// <summary>
    /// Null while they are on the ground; this one value is the whole state of the flock.
    /// </summary>
    private double? _startledAt;

    public bool IsFlying => _startledAt is not null;

    /// <summary>
    /// Callers check IsFlying first, since another call would restart the flight from the ground.
    /// </summary>
    public void FlyOff()
    {
        _startledAt = Time.Now;
        AudioManager.InstanceOrNull?.Play(Wings, Object.Add(new Voice()));
        Invoke(Object.Destroy, SecondsOfFlight);
    }

    protected override void OnCreated()
    {
        (_body, _wing) = (_renderer.AddModel(AmbientModels.Pigeon()), _renderer.AddModel(AmbientModels.Wing()));
        var chance = Chance.Of("pigeons");
        for (int i = 0; i < 16; i++)
        {
            // Mostly towards the kerb, where the car doesn't hide them from the camera behind it.
            var above = Transform.ToWorld(new Vector3(float.Lerp(1.5f, 4.5f, chance.NextSingle()), 1, float.Lerp(-1, 6, chance.NextSingle())));
            // Looks from 1 above to 1 below the flock's level. Where there is no road, no bird is
            // made, so there may be fewer than sixteen.
            if (_physics.RayCast(above, -Vector3.UnitY, 2, Layers.Roads, out var ground))
                _birds.Add(new Bird(Add(_body), Add(_wing), Add(_wing), ground.Point, chance.NextSingle()));
        }
    }

    protected override void OnLateFrame()
    {
        float street = float.DegreesToRadians(Transform.Angles.Y);
        foreach (var bird in _birds)
        {
            // The difference is null until they are startled, which counts as 0 and so leaves
            // every bird pecking. Trait delays the take-off by up to half a second: at 0.6 the
            // bird leaves after 0.3.
            float flown = (float)(Time.Now - _startledAt ?? 0) - bird.Trait * .5f;
            // A pecking bird shows its body only.
            bird.Left.Visible = bird.Right.Visible = flown > 0;
            if (flown > 0)
                bird.Fly(flown, street);
            else
                bird.Peck((float)Time.Now);
        }
    }

    protected override void OnDestroyed()
    {
        // What is drawn goes before the models it is drawn with.
        foreach (var part in _birds.SelectMany(bird => (DrawnObject[])[bird.Body, bird.Left, bird.Right]))
            part.Remove();
        _renderer.Remove(_body);
        _renderer.Remove(_wing);
    }

    private DrawnObject Add(Model model)
    {
        var shown = _renderer.Add(model, Matrix4x4.Identity);
        shown.DrawDistance = DrawDistance;
        return shown;
    }

    /// <param name="Trait">0 to 1; makes each move in its own way.</param>
    private sealed record Bird(DrawnObject Body, DrawnObject Left, DrawnObject Right, Vector3 Home, float Trait)
    {
        public void Peck(float now)
        {
            // The fast sine is a single peck, the slow one lets pecks through only during half of
            // its period, so the bird pecks in bursts of about 2.4 seconds and rests between them.
            // Trait shifts the time so that they don't bow together.
            float own = now + Trait * 40,
                bow = MathF.Max(0, MathF.Sin(own * 9)) * MathF.Max(0, MathF.Sin(own * 1.3f));
            Body.Transform = Matrix4x4.CreateFromYawPitchRoll(Trait * 50 + MathF.Sin(own * .6f), bow * .8f, 0) * Matrix4x4.CreateTranslation(Home);
        }

        public void Fly(float seconds, float street)
        {
            // The way starts with no speed and approaches 7 metres a second: after 1 second it is
            // 7 * 0.37, about 2.6 metres. The heading strays from the street by at most a quarter
            // radian.
            float heading = street + MathF.Sin(Trait * 90) * .25f,
                way = 7 * (seconds - 1 + MathF.Exp(-seconds)),
                flap = MathF.Sin(seconds * (34 + Trait * 8)) * .9f + .2f;
            var place = Home + new Vector3(MathF.Sin(heading) * way, seconds * (2 + Trait * 1.4f), MathF.Cos(heading) * way);
            Body.Transform = Matrix4x4.CreateFromYawPitchRoll(heading, -.4f, 0) * Matrix4x4.CreateTranslation(place);
            var shoulder = Matrix4x4.CreateTranslation(0, .17f, 0) * Body.Transform;
            // Both wings use one model, turned about the body's long axis at the shoulder; taking
            // the angle from half a turn mirrors the beat on the left.
            Right.Transform = Matrix4x4.CreateRotationZ(flap) * shoulder;
            Left.Transform = Matrix4x4.CreateRotationZ(MathF.PI - flap) * shoulder;
        }
    }
}
