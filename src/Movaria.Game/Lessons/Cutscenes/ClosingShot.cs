using Movaria.Game.Cameras.Rig;
using Movaria.Game.City;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Cutscenes;

/// <summary>
/// When a lesson is passed, the view swings round the car as it comes to rest, to where the opening shot ended. On a full road
/// there is always somebody on that way, so whoever would fill the picture leaves it.
/// </summary>
public sealed class ClosingShot : Component
{
    /// <summary>How long the result leaves the picture to it.</summary>
    public const float Seconds = 1.9f;

    /// <summary>Metres round the line from the eye to the car.</summary>
    private const float KeptFree = 1.2f;

    [Inject]
    private CameraRig _rig;
    private VirtualCamera? _camera;

    protected override void OnCreated() => Listen(Topics.Mission.MISSION_COMPLETED, OnMissionCompleted);

    protected override void OnLateFrame()
    {
        if (_camera.Alive is { LookAt.Position: var car })
            _rig.Sight.Keep(CityMap.Instance.Eye, car + Vector3.UnitY * KeptFree, KeptFree);
    }

    private void OnMissionCompleted((Guid Id, bool IsPassed) mission)
    {
        if (!mission.IsPassed || LevelManager.Instance.PlayerCar.Alive is not { } car)
            return;

        _camera = Object.Add(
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
