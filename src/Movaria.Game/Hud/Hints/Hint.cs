using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Hints;

/// <summary>A few words and the keys that they are about.</summary>
internal sealed record Hint(string TextKey, params DrivingAction[] Actions);
