/*
 * Checks that cached bytes are reused only while they are intact and belong to the same inputs,
 * that the size limit drops the right entry, and that a disposed cache writes nothing. The tests
 * share a temporary folder and spoil or age the files in it directly.
 */
namespace Movaria.Engine.Tests;

public sealed class CacheTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("movaria-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void BytesAreMadeAgainOnlyForOtherInputsOrAfterDamage()
    {
        byte made = 0;
        byte Get(string inputs) =>
            new Cache(new GameOptions { CacheFolder = _folder.FullName }).Get("thing", inputs, () => [++made, .. new byte[100_000]])[0];

        Assert.Equal([1, 1, 2], [Get("a"), Get("a"), Get("b")]);
        Damage(bytes => bytes[..^1]);
        Assert.Equal([3, 3], [Get("a"), Get("a")]);
        // The length stays the same here, so only a check of the content can notice the change.
        Damage(bytes => [.. bytes[..^1], 7]);
        Assert.Equal([4, 4], [Get("a"), Get("a")]);
        Damage(_ => [1]);
        Assert.Equal([5, 5], [Get("a"), Get("a")]);
    }

    [Fact]
    public void WhatWasPutIsFoundUnlessItIsDamaged()
    {
        var cache = new Cache(new GameOptions { CacheFolder = _folder.FullName });
        Assert.Null(cache.Find("room", "a"));
        cache.Put("room", "a", [1, 2, 3]);
        Assert.Equal([1, 2, 3], cache.Find("room", "a"));
        Assert.Null(cache.Find("room", "b"));
        Damage(bytes => bytes[..^1]);
        Assert.Null(cache.Find("room", "a"));
    }

    [Fact]
    public void WhatHasBeenUnusedForLongestMakesRoom()
    {
        var cache = new Cache(new GameOptions { CacheFolder = _folder.FullName }) { Limit = 250 };
        foreach (string name in (string[])["a", "b", "a", "c"])
        {
            cache.Get(name, "", () => new byte[100]);
            // Ageing all files after each use makes the order clear whatever the clock's
            // resolution: before "c" arrives, "a" is one minute old and "b" two, so "b" goes.
            foreach (var file in _folder.GetFiles())
                file.LastWriteTimeUtc -= TimeSpan.FromMinutes(1);
        }

        Assert.Equal([true, false, true], ((string[])["a", "b", "c"]).Select(name => cache.Has(name, "")));
    }

    [Fact]
    public void NothingIsWrittenOnceTheGameHasEnded()
    {
        var cache = new Cache(new GameOptions { CacheFolder = _folder.FullName });
        // Leaving the block disposes the cache, yet it can still be asked what it has.
        using (cache)
            cache.Put("map", "", [1]);
        cache.Put("late", "", [1]);
        Assert.Equal((true, false), (cache.Has("map", ""), cache.Has("late", "")));
    }

    private void Damage(Func<byte[], byte[]> how)
    {
        foreach (var file in _folder.GetFiles())
            File.WriteAllBytes(file.FullName, how(File.ReadAllBytes(file.FullName)));
    }
}
