using Movaria.Game.Cameras;
using Movaria.Game.Driving;

namespace Movaria.Game.Scenarios.Authoring;

/// <summary>Puts the camera into the car's cabin, to see how the driver holds the wheel.</summary>
public sealed class ActivateInteriorCameraForIK : Component
{
    public async Task Activate()
    {
        if (World.Find<CameraController>() is not { } controller)
        {
            Log.Error("There was no active CameraController!");
            return;
        }

        Log.Info($"Activating interior camera for {controller.Object.GetInParents<VehicleController>()?.Design.Id}");
        // Switched off and on again, the rig begins anew; the view must come after that.
        await Wait.NextFrame(UntilDisabled);
        controller.Object.Active = false;
        await Wait.NextFrame(UntilDisabled);
        controller.Object.Active = true;
        controller.SetCameraState(CameraMode.Interior);
    }
}
