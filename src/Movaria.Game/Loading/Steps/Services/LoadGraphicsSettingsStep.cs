namespace Movaria.Game.Loading.Steps.Services;

/// <summary>Applies the saved quality and picture effects.</summary>
internal sealed class LoadGraphicsSettingsStep : EmptyStep;
