namespace Movaria.Rendering;

/// <summary>Gives the bytes that were once made from the same inputs, or has them made and keeps them.</summary>
public delegate byte[] Keep(string name, string inputs, Func<byte[]> make);
