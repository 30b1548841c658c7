using Movaria.Cars.Design;
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;
using Movaria.Game.Hud;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Cutscenes;

/// <summary>A lesson's opening shot: down the street to the waiting car, under the lesson's name. It stands where the car does.</summary>
public sealed class MissionCutscene : Component
{
    private const float Seconds = 5;

    // Over the middle of the street, which is free of trees and lamps, and clear of the oncoming traffic.
    private static readonly Vector3 From = new(-1.2f, 4.6f, 19),
        To = new(-2, 2.2f, 4.2f);

    [Inject]
    private Devices _devices;

    [Inject]
    private InputSystem _input;

    [Inject]
    private Strings _strings;

    [Inject]
    private UiRoot _root;
    private VirtualCamera _virtualCamera = null!;
    private TitleCard? _title;
    private float _time;

    /// <summary>The player doesn't want to see it to its end.</summary>
    public event Action? OnSkipped;

    public required MissionConfiguration Mission { get; init; }

    public bool IsPlaying { get; private set; }

    private bool WantsToSkip =>
        _root.TakesInput
        && (
            _input.TouchControls.TouchPress1.WasPressed
            || _devices.WasPressed(Key.Enter)
            || _devices.WasPressed(Key.Space)
            || _devices.WasPressed(Key.Escape)
            || _devices.WasPressed(PadButton.South)
        );

    public void Play()
    {
        if (IsPlaying)
            return;

        (IsPlaying, _time, _virtualCamera.Object.Active) = (true, 0, true);
        GUIFader.FadeOutInstantly();
        Object.Add(new Screen { Content = _title = new TitleCard(Mission, Mission.Kind(_strings), _strings), Depth = ScreenDepth.Hud });
    }

    public void Skip()
    {
        if (!IsPlaying)
            return;

        _virtualCamera.BlendOut = 0.5f;
        Stop();
        OnSkipped?.Invoke();
        Publish(Topics.Level.CINEMATIC_SKIPPED);
        Log.Info("SKIPPED");
    }

    // A bus needs more room than a hatchback.
    internal static Vector3 EyeAt(float share, Proportions size) =>
        Vector3.Lerp(From, To, share) + new Vector3(0, 0.5f * (size.Height - 1.4f), 1.6f * size.NoseZ);

    internal static Vector3 AimAt(Proportions size) => new(0, size.Height / 2, size.NoseZ / 3);

    // The camera is on from the start, so that the loading screen gives way to the shot's first picture.
    protected override void OnCreated() =>
        _virtualCamera = Object
            .AddChild("Camera")
            .Add(
                new VirtualCamera
                {
                    Priority = 50,
                    BlendOut = 1.5f,
                    BlendsAround = true,
                    FieldOfView = 42,
                    LookAt = Transform,
                    ScreenPosition = new(0.64f, 0.4f),
                }
            );

    protected override void OnFrame()
    {
        if (IsPlaying)
            _time += Time.Delta;
        Pose(MathF.Sin(MathF.Min(1, _time / Seconds) * MathF.PI / 2));
        if (IsPlaying && WantsToSkip)
            Skip();
        else if (IsPlaying && _time >= Seconds)
            Stop();
    }

    private void Pose(float share)
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { Design.Size: var size })
            return;

        _virtualCamera.Transform.LocalPosition = EyeAt(share, size);
        _virtualCamera.AimOffset = AimAt(size);
    }

    private void Stop()
    {
        IsPlaying = _virtualCamera.Object.Active = false;
        _title?.LeaveAfter(0);
        GUIFader.FadeIn();
        Publish(Topics.Level.CINEMATIC_STOPPED);
        Log.Info("STOPPED");
    }
}
