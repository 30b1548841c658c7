using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>One of the copies of a <see cref="GpuTable"/>, and the pages in which it lags behind.</summary>
internal sealed class TableCopy(GL gl)
{
    /// <summary>Pages that lie closer together go in one call: a call costs more than a few kilobytes.</summary>
    private const int Gap = 4;

    private bool[] _isMissing = [];

    public TextureBuffer<Vector4> Buffer { get; } = new(gl, SizedInternalFormat.Rgba32f);

    public void Miss(int firstPage, int lastPage, int pages)
    {
        if (_isMissing.Length < pages)
            Array.Resize(ref _isMissing, pages);
        for (var page = firstPage; page <= lastPage; page++)
            _isMissing[page] = true;
    }

    public void CatchUp(Vector4[] rows, int pageRows)
    {
        if (Buffer.Holds(rows.Length))
            SendMissingPages(rows, pageRows);
        else
            Buffer.Upload(rows);
        Array.Clear(_isMissing);
    }

    private void SendMissingPages(Vector4[] rows, int pageRows)
    {
        for (var first = Array.IndexOf(_isMissing, true); first >= 0; )
        {
            var (last, next) = (first, Array.IndexOf(_isMissing, true, first + 1));
            while (next >= 0 && next - last <= Gap)
                (last, next) = (next, Array.IndexOf(_isMissing, true, next + 1));
            Buffer.UploadRange(rows, first * pageRows, (last + 1 - first) * pageRows);
            first = next;
        }
    }
}
