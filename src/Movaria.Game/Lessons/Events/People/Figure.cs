using Movaria.City.Surfaces;
using Movaria.Game.City.Traffic;
using Movaria.Game.Core;
using Movaria.People.Animation.Rig;
using Movaria.People.Drawing;
using Movaria.Rendering;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.Lessons.Events.People;

/// <summary>Shows its object as one of the people of the streets.</summary>
public sealed class Figure : Component
{
    /// <summary>In m/s, at which the walking clip's feet don't slide.</summary>
    public const float WalkSpeed = 1.32f;

    [Inject]
    private Renderer _renderer;

    [Inject]
    private WalkerLooks _looks;
    private readonly RigPose _pose = new();
    private WalkerLook? _look;
    private DrawnCharacter? _body;
    private string _clip = "idle";
    private float _time;
    private float _rate = 1;

    /// <summary>Picks the person.</summary>
    public int Number { get; init; }

    public float Scale { get; init; } = 1;

    /// <summary>In place of the top's own colour, for somebody who must catch the eye.</summary>
    public Vector3? TopColour { get; init; }

    /// <summary>On the pavement, a kerb's height above its object.</summary>
    public bool IsOnPavement { get; set; } = true;

    private float Lift { get; set; } = StreetSurface.KerbHeight;

    public void Play(string clip, float rate = 1, float from = 0) => (_clip, _rate, _time) = (clip, rate, from);

    protected override void OnFrame()
    {
        // At the very first start the people are still being made.
        if (_body is null && _looks.Ready.Count > 0)
        {
            _look = _looks.Ready[Number % _looks.Ready.Count];
            _body = new DrawnCharacter(_renderer, _look.Model, Transform.Matrix);
            _body.Object.DrawDistance = ShownWalker.DrawDistance;
            if (TopColour is { } colour && _body.Object.Model.Slots.Contains("Top"))
                _body.Object.Change("Top", material => material with { Albedo = colour });
        }

        if (_body is null || _look is null)
            return;

        _time += Time.Delta * _rate;
        Lift = float.Lerp(Lift, IsOnPavement ? StreetSurface.KerbHeight : 0, Lag.Share(Time.Delta, 0.1f));
        _look.Clips[_clip].Sample(_time, _pose);
        _body.Place = Matrix4x4.CreateScale(Scale) * Transform.Matrix * Matrix4x4.CreateTranslation(0, Lift, 0);
        _body.Apply(_pose);
    }

    protected override void OnDisabled()
    {
        _body?.Object.Remove();
        _body = null;
    }
}
