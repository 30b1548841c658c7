using Movaria.Game.Cameras.Rig;
using Movaria.Game.States;

namespace Movaria.Game.Races.Results;

/// <summary>At the finish the view swings round to the car's front while it rolls out, before the result covers it.</summary>
public sealed class FinishShot : Component
{
    /// <summary>How long the result leaves the picture to it.</summary>
    public const float Seconds = 2.2f;

    private VirtualCamera? _finishCamera;

    protected override void OnCreated()
    {
        Listen(Topics.Racing.RACE_COMPLETED, Show);
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, End);
    }

    private void Show()
    {
        if (LevelManager.Instance.PlayerCar is not { } car)
            return;

        var size = car.Design.Size;
        _finishCamera = Object.Add(
            new VirtualCamera
            {
                Priority = 50,
                BlendIn = Seconds,
                BlendsAround = true,
                FieldOfView = 42,
                Follow = car.Transform,
                FollowOffset = new Vector3(-2.4f, 0.9f, size.NoseZ + 3.6f),
                LookAt = car.Transform,
                AimOffset = new Vector3(0, size.Height * 0.5f, 0),
                ScreenPosition = new(0.62f, 0.55f),
            }
        );
    }

    private void End()
    {
        _finishCamera.Alive?.Destroy();
        _finishCamera = null;
    }
}
