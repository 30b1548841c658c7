namespace Movaria.Rendering;

/// <summary>Opens cached data that was made from the same inputs, or has it made and caches it.</summary>
public delegate Stream Keep(string name, string inputs, Func<Stream> make);
