using Movaria.Game.Cameras.Rig;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Cutscenes;

/// <summary>When a lesson is passed, the view swings round the car as it comes to rest, to where the opening shot ended.</summary>
public sealed class ClosingShot : Component
{
    /// <summary>How long the result leaves the picture to it.</summary>
    public const float Seconds = 1.9f;

    protected override void OnCreated() => Listen(Topics.Mission.MISSION_COMPLETED, OnMissionCompleted);

    private void OnMissionCompleted((Guid Id, bool IsPassed) mission)
    {
        if (!mission.IsPassed || LevelManager.Instance.PlayerCar.Alive is not { } car)
            return;

        Object.Add(
            new VirtualCamera
            {
                Priority = 50,
                BlendIn = Seconds + 0.5f,
                BlendsAround = true,
                FieldOfView = 42,
                Follow = car.Transform,
                FollowOffset = MissionCutscene.EyeAt(1, car.Design.Size),
                LookAt = car.Transform,
                AimOffset = MissionCutscene.AimAt(car.Design.Size),
                ScreenPosition = new(0.5f, 0.4f),
            }
        );
    }
}
