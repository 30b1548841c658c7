namespace Movaria.Game;

/// <summary>
/// Everything that features tell each other through the <see cref="Messenger"/>, one file a group. A topic's type says
/// what comes with it; several values travel as a named tuple.
/// </summary>
public static partial class Topics;
