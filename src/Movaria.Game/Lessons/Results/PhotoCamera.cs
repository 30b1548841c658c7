using Movaria.Game.Cockpit;
using Movaria.Game.States;
using Movaria.People;
using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;
using Movaria.People.Drawing;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Post;
using Movaria.Rendering.Scene;
using SkiaSharp;

namespace Movaria.Game.Lessons.Results;

/// <summary>Takes the driver's passport photograph: high over the car, where nothing but sky is behind him, with a flash.</summary>
public sealed class PhotoCamera : Component
{
    private const int Pixels = 384;
    private const float Altitude = 250,
        Distance = 0.95f,
        FieldOfView = 26;

    [Inject]
    private Renderer _renderer;

    private CharacterModel? _taken;

    /// <summary>None before it is taken, and without a driver.</summary>
    public SKImage? Portrait { get; private set; }

    public void TakePortrait()
    {
        var driver = LevelManager.Instance.PlayerCar?.Object.GetInChildren<CharacterPlacer>()?.Character;
        if (driver?.Model is not { } model || model == _taken)
            return;

        _taken = model;

        // He faces the sun, a little from the side.
        var light = _renderer.Environment.LightDirection;
        var facing = Matrix4x4.CreateRotationY(MathF.Atan2(light.X, light.Z) + 0.5f);
        var place = facing * Matrix4x4.CreateTranslation(LevelManager.Instance.CarPosition + Vector3.UnitY * Altitude);
        CharacterMaterials.Define(_renderer);
        var figure = new DrawnCharacter(_renderer, model, place);
        figure.Apply(ClipLibrary.TakePhoto(model.Skeleton));
        var face = figure.Posture.Joints[(int)Bone.Head] * model.Size + Vector3.UnitY * 0.03f;
        // Without a GPU the full look would stop the game for seconds. Of single lamps the plain one only knows beams.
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

        using var view = _renderer.CreateView(Pixels, Pixels, isPlain ? ViewKind.Plain : ViewKind.Full);
        _renderer.Render(Camera.LookAt(At(0.12f, -0.02f, Distance), At(0, 0, 0), FieldOfView), view);
        var format = new SKImageInfo(Pixels, Pixels, SKColorType.Rgba8888, SKAlphaType.Opaque);
        Portrait = Own(SKImage.FromPixelCopy(format, _renderer.ReadPicture(view)));
        _renderer.Remove(flash);
        figure.Remove();

        Vector3 At(float x, float y, float z) => Vector3.Transform(face + new Vector3(x, y, z), place);
    }
}
