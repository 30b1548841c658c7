namespace Movaria.Game.Loading.Steps.Services;

/// <summary>Reports which level begins.</summary>
internal sealed class LogLevelStartEventStep : EmptyStep;
