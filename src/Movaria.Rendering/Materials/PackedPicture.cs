using System.Runtime.InteropServices;
using Movaria.Rendering.Materials.Painting;

namespace Movaria.Rendering.Materials;

/// <summary>A square colour picture with all its smaller copies, ready to be uploaded by a mere copy. Make it on a background thread.</summary>
public sealed class PackedPicture
{
    /// <param name="rgba">Rows from V = 0 upwards.</param>
    public PackedPicture(int size, ReadOnlySpan<byte> rgba)
    {
        Size = size;
        Texels = new uint[MipChain.Length(size, layers: 1)];
        MemoryMarshal.Cast<byte, uint>(rgba).CopyTo(Texels);
        MipChain.Fill(Texels, size, layers: 1, isColour: true);
    }

    public int Size { get; }

    internal uint[] Texels { get; }
}
