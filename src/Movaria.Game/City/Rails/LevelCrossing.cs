using Movaria.City.Drawing;
using Movaria.City.Props;
using Movaria.Game.Audio;
using Movaria.Roads.Network;
using Movaria.Sound.Spatial;

namespace Movaria.Game.City.Rails;

/// <summary>The lamps, bell and barriers where a road crosses a railway. Trains close it and open it again.</summary>
public sealed class LevelCrossing : Component
{
    /// <summary>Seconds in which the barriers come down, and in which they rise.</summary>
    public const float BarrierTime = 2;

    /// <summary>Metres from which nobody sees a broken barrier being mended.</summary>
    private const float OutOfMind = 90;

    /// <summary>Seconds in which the right lamp is lit, and after which it is again.</summary>
    private const float RightIsLit = 0.65f,
        Cycle = 1.15f;

    private static readonly AudioElement Bell = new(AudioCategoryID.Ambient, "city/crossing-bell");
    private static readonly Vector3 Red = new Vector3(1, .05f, .025f) * 6;

    private BarrierArm[] _arms = [];
    private PlacedProp[] _posts = [];
    private Voice _bell = null!;
    private float _lowered;

    public required RailCrossing Place { get; init; }

    public bool IsClosed { get; private set; }

    /// <summary>The barriers have risen, so that traffic moves again.</summary>
    public bool IsOpen => !IsClosed && _lowered == 0;

    public float SecondsClosed { get; private set; }

    /// <summary>A lesson sends the trains here, and judges itself who has waited.</summary>
    public bool BelongsToLesson { get; set; }

    public void Close(bool isClosed)
    {
        if (IsClosed == isClosed)
            return;

        (IsClosed, SecondsClosed) = (isClosed, 0);
        foreach (var arm in _arms)
        {
            if (isClosed)
                arm.Mend();
            else
                arm.Raise();
        }

        CityMap.InstanceOrNull?.Traffic.Close(Place, isClosed);
        if (isClosed)
            AudioManager.InstanceOrNull?.Play(Bell, _bell, new() { Loop = true });
        else
            _bell.Stop(0.3f);
    }

    protected override void OnStarted()
    {
        _bell = Object.Add(new Voice { Curve = new DistanceCurve(8, 160) });
        (_arms, _posts) = ([.. Props("BarrierArm").Select(arm => BarrierArm.AddTo(Object, arm))], Props("Barrier"));
    }

    protected override void OnFixedStep()
    {
        SecondsClosed += Time.FixedStep;
        foreach (var arm in _arms)
        {
            if (IsClosed && SecondsClosed >= BarrierTime)
                arm.Lower();
            else if (IsOpen && arm.IsBroken && Vector3.Distance(Place.Position, CityMap.Instance.Focus) > OutOfMind)
            {
                arm.Mend();
                arm.Show(0);
            }
        }
    }

    protected override void OnLateFrame()
    {
        if (IsOpen)
            return;

        _lowered = Math.Clamp(_lowered + Time.Delta / (IsClosed ? BarrierTime : -BarrierTime), 0, 1);
        float eased = _lowered * _lowered * (3 - 2 * _lowered);
        foreach (var arm in _arms)
            arm.Show(eased);

        bool isRight = SecondsClosed % Cycle < RightIsLit;
        foreach (var post in _posts)
        {
            post.Shown.Glow(RailBarrier.RightLamp, IsClosed && isRight ? Red : Vector3.Zero);
            post.Shown.Glow(RailBarrier.LeftLamp, IsClosed && !isRight ? Red : Vector3.Zero);
        }
    }

    private PlacedProp[] Props(string model) =>
        [.. CityMap.Instance.Scene.Props.Where(prop => prop.Model == model && Vector3.Distance(prop.Home.Translation, Place.Position) < 15)];
}
