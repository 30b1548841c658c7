namespace Movaria.Game.Online;

/// <summary>
/// Orders versions part by part: 1.9 before 1.10, and 1.0 before 1.0.0. The game compares no versions itself; this is for a
/// back end that asks for a newer one.
/// </summary>
public sealed class VersionComparer : IComparer<string>
{
    public int Compare(string? x, string? y)
    {
        var (left, right) = ((x ?? "").Split('.'), (y ?? "").Split('.'));
        return left.Zip(right, CompareParts).FirstOrDefault(order => order != 0, left.Length.CompareTo(right.Length));
    }

    private static int CompareParts(string x, string y) =>
        int.TryParse(x, out int left) && int.TryParse(y, out int right)
            ? left.CompareTo(right)
            : string.Compare(x, y, StringComparison.CurrentCulture);
}
