using Movaria.Game.Cameras;
using Movaria.Game.Cockpit;
using Movaria.Game.States;
using Movaria.People;
using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;
using Movaria.People.Drawing;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using SkiaSharp;

namespace Movaria.Game.Lessons.Results;

/// <summary>Has the driver photographed for a document: high over the car, where nothing but sky is behind him, with a flash.</summary>
public sealed class PassportPhoto : Component
{
    private const int Pixels = 384;
    private const float Altitude = 250,
        Distance = 0.95f,
        FieldOfView = 26;

    [Inject]
    private Renderer _renderer;

    private PhotoCamera _camera = null!;
    private CharacterModel? _taken;
    private Action? _clearAway;

    /// <summary>The portrait has changed.</summary>
    public event Action? Taken;

    /// <summary>None before it is taken, and without a driver.</summary>
    public SKImage? Portrait { get; private set; }

    /// <summary>It is there a frame later.</summary>
    public void TakePortrait()
    {
        var driver = LevelManager.Instance.PlayerCar?.Object.GetInChildren<CharacterPlacer>()?.Character;
        if (driver?.Model is not { } model || model == _taken)
            return;

        _taken = model;
        _clearAway?.Invoke();

        // He faces the sun, a little from the side.
        var light = _renderer.Environment.LightDirection;
        var facing = Matrix4x4.CreateRotationY(MathF.Atan2(light.X, light.Z) + 0.5f);
        var place = facing * Matrix4x4.CreateTranslation(LevelManager.Instance.CarPosition + Vector3.UnitY * Altitude);
        CharacterMaterials.Define(_renderer);
        var figure = new DrawnCharacter(_renderer, model, place);
        figure.Apply(ClipLibrary.TakePhoto(model.Skeleton));
        var face = figure.Posture.Joints[(int)Bone.Head] * model.Size + Vector3.UnitY * 0.03f;
        // Of single lamps the plain look only knows beams.
        var isPlain = _renderer.Options.IsPlain;
        var flash = _renderer.Add(
            new LocalLight
            {
                Position = At(0.35f, 0.3f, 1.2f),
                Direction = Vector3.Normalize(At(0, 0, 0) - At(0.35f, 0.3f, 1.2f)),
                Colour = new(isPlain ? 5 : 2.4f),
                Range = 4,
                BeamTop = isPlain ? 90 : null,
            }
        );
        _clearAway = () =>
        {
            _renderer.Remove(flash);
            figure.Remove();
            _clearAway = null;
        };

        var eye = Pose.Along(At(0.12f, -0.02f, Distance), Vector3.Normalize(At(0, 0, 0) - At(0.12f, -0.02f, Distance)), Vector3.UnitY);
        _camera.RequestPhoto(new(eye.Position, eye.Rotation, FieldOfView, Pixels, Keep));

        Vector3 At(float x, float y, float z) => Vector3.Transform(face + new Vector3(x, y, z), place);
    }

    protected override void OnCreated() => _camera = Object.Add(new PhotoCamera());

    protected override void OnDestroyed() => _clearAway?.Invoke();

    private void Keep(SKImage picture)
    {
        Portrait = Own(picture);
        _clearAway?.Invoke();
        Taken?.Invoke();
    }
}
