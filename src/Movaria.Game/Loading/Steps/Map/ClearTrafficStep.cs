namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Empties the streets for a restart, and centres the traffic on the new car.</summary>
internal sealed class ClearTrafficStep : EmptyStep;
