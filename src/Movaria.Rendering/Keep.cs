namespace Movaria.Rendering;

/// <summary>Opens the bytes that were once made from the same inputs, or has them made and keeps them.</summary>
public delegate Stream Keep(string name, string inputs, Func<byte[]> make);
