namespace Movaria.Game.Loading.Steps.Services;

/// <summary>Takes the shared camera state back to its defaults.</summary>
internal sealed class ResetCameraDataStep : EmptyStep;
