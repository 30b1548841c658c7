namespace Movaria.Game.Loading.Steps.Minimaps;

/// <summary>Gives a new car's own screen the markers of the running level.</summary>
internal sealed class HotReloadCarGPS : EmptyStep;
