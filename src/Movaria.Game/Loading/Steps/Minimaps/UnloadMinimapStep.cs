namespace Movaria.Game.Loading.Steps.Minimaps;

/// <summary>Removes what <see cref="LoadMinimapStep"/> has made.</summary>
internal sealed class UnloadMinimapStep : EmptyStep;
