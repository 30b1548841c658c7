namespace Movaria.Game.Loading.Steps;

/// <summary>Keeps a place in the lists for something that has nothing to do at present. It costs no frame.</summary>
internal abstract class EmptyStep : ILoadSceneStep
{
    public Task Run(LoadRun load) => Task.CompletedTask;
}

// The driver compiles a shader when it is first drawn with, which happens behind the loading screen.
internal sealed class PrewarmGarageShaders : EmptyStep;

internal sealed class PrewarmTutorialShaders : EmptyStep;

internal sealed class SpawnLightsForShaderPrewarm : EmptyStep;

internal sealed class DestroyPrewarmLights : EmptyStep;

// The renderer culls by itself, background work has one priority, and the window keeps the screen awake.
internal sealed class ActivateOccluvoCamera : EmptyStep;

internal sealed class SetBackgroundLoadingPriority : EmptyStep;

internal sealed class ScreenSleepStep : EmptyStep;

// Windows and signs follow the sun by themselves.
internal sealed class EnableEmissiveMaterialsStep : EmptyStep;

// A car owns its meshes and frees them when it ends.
internal sealed class ReleaseCarFromMemoryStep : EmptyStep;

// There is no provider of advertisements, so nothing to consent to or to show.
internal sealed class ShowPolicyPopupStep : EmptyStep;

internal sealed class ShowInterstitialStep : EmptyStep;

internal sealed class LoadRewardedVideo : EmptyStep;

// Online sessions.
internal sealed class LoadMultiplayerScene : EmptyStep;

internal sealed class LoadVoiceChatStep : EmptyStep;

internal sealed class SetMPRenderScale : EmptyStep;

internal sealed class SpawnNetworkPlayerStep : EmptyStep;

// Race track, photo studio and tutorial.
internal sealed class AddRaceTrackCarDecoratorStep : EmptyStep;

internal sealed class LoadPhotoStudioCarStep : EmptyStep;

internal sealed class LoadTutorialCarStep : EmptyStep;

// Liveries, close-up cameras and overlays.
internal sealed class LoadLiveryCreatorStep : EmptyStep;

internal sealed class DisableCustomiationVCameras : EmptyStep;

internal sealed class LoadStatsCanvas : EmptyStep;

internal sealed class LoadVersionDisplay : EmptyStep;

// In no list: the interface resets itself, the renderer mirrors by itself, and assets go with their last holder.
internal sealed class ResetUIStep : EmptyStep;

internal sealed class LoadRektoStep : EmptyStep;

internal sealed class AssetryMemoryCleanup : EmptyStep;
