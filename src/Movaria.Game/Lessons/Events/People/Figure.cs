using Movaria.City.Surfaces;
using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Core;
using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;
using Movaria.People.Drawing;
using Movaria.Rendering;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.Lessons.Events.People;

/// <summary>Shows its object as one of the people of the streets.</summary>
public sealed class Figure : Component
{
    /// <summary>In m/s.</summary>
    public const float WalkSpeed = 1.32f;

    private const float FadeSeconds = 0.8f,
        TurnSeconds = 0.15f;

    [Inject]
    private Renderer _renderer;

    [Inject]
    private WalkerLooks _looks;
    private readonly RigPose _pose = new();
    private (DrawnCharacter Body, ClipPlayer Clips, float Size)? _shown;
    private float _speed;
    private float _lift = StreetSurface.KerbHeight;
    private float _presence;
    private bool _isLeaving;

    /// <summary>Picks the person.</summary>
    public int Number { get; init; }

    public float Scale { get; init; } = 1;

    /// <summary>In place of the top's own colour, for somebody who must catch the eye.</summary>
    public Vector3? TopColour { get; init; }

    /// <summary>On the pavement, a kerb's height above its object.</summary>
    public bool IsOnPavement { get; set; } = true;

    public Movement Movement { get; set; }

    /// <summary>This frame's step, in a gait that keeps pace with it. It turns that way as it goes.</summary>
    public void Go(Movement gait, Vector3 way, float speed)
    {
        (Movement, _speed) = (gait, speed);
        Transform.Position += way * speed * Time.Delta;
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Pose.Facing(Vector3.Zero, way).Rotation, Lag.Share(Time.Delta, TurnSeconds));
    }

    /// <summary>Dissolves, and then its object is gone.</summary>
    public void Leave() => _isLeaving = true;

    // After the routines that move it.
    protected override void OnLateFrame()
    {
        _presence = MathF.Min(1, _presence + (_isLeaving ? -Time.Delta : Time.Delta) / FadeSeconds);
        if (_presence < 0)
            Object.Destroy();
        // At the very first start the people are still being made.
        if (_shown is null && _looks.Ready.Count > 0)
            Show(_looks.Ready[Number % _looks.Ready.Count]);
        if (_shown is not var (body, clips, size))
            return;

        _lift = float.Lerp(_lift, IsOnPavement ? StreetSurface.KerbHeight : 0, Lag.Share(Time.Delta, 0.1f));
        clips.Advance(Movement, Time.Delta, _speed / size);
        clips.Sample(_pose);
        body.Place = Matrix4x4.CreateScale(Scale) * Transform.Matrix * Matrix4x4.CreateTranslation(0, _lift, 0);
        body.Apply(_pose);
        if (_presence < 1)
            body.Object.Dissolve(MathF.Max(0, _presence), CityMap.Instance.Eye);
        else
            body.Object.DrawDistance = ShownWalker.DrawDistance;
    }

    protected override void OnDisabled()
    {
        _shown?.Body.Remove();
        (_shown, _presence) = (null, 0);
    }

    private void Show(WalkerLook look)
    {
        var body = new DrawnCharacter(_renderer, look.Model, Transform.Matrix);
        foreach (string slot in body.Object.Model.Slots.Where(slot => TopColour is not null && slot is ("Top" or "Jacket")))
            body.Object.Change(slot, material => material with { Albedo = TopColour!.Value });
        _shown = (body, new ClipPlayer(look.Clips, Number * 0.83f), Scale * look.Model.Size);
    }
}
