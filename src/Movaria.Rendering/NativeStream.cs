using System.Runtime.InteropServices;

namespace Movaria.Rendering;

/// <summary>
/// A large block of memory that goes back as soon as it is disposed; an array would stay until the next full collection.
/// <see cref="UnmanagedMemoryStream.PositionPointer"/> leads to its start.
/// </summary>
internal sealed unsafe class NativeStream : UnmanagedMemoryStream
{
    private void* _block;

    public NativeStream(int length)
    {
        _block = NativeMemory.Alloc((nuint)length);
        Initialize((byte*)_block, length, length, FileAccess.Read);
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        NativeMemory.Free(_block);
        _block = null;
    }
}
