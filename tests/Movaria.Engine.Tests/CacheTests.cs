namespace Movaria.Engine.Tests;

public sealed class CacheTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("movaria-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void BytesAreMadeAgainOnlyForOtherInputsOrAfterDamage()
    {
        byte made = 0;
        byte Get(string inputs) => new Cache(new GameOptions { CacheFolder = _folder.FullName }).Get("thing", inputs, () => [++made, 0, 0])[0];

        Assert.Equal([1, 1, 2], [Get("a"), Get("a"), Get("b")]);
        foreach (var file in _folder.GetFiles())
            File.WriteAllBytes(file.FullName, File.ReadAllBytes(file.FullName)[..^1]);
        Assert.Equal([3, 3], [Get("a"), Get("a")]);
    }
}
