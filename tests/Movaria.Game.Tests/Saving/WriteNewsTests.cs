using Movaria.Game.Saving;

namespace Movaria.Game.Tests.Saving;

public sealed class WriteNewsTests : IDisposable
{
    private const string Drawing = "Drawings/one";

    private readonly string _folder = Directory.CreateTempSubdirectory("movaria-saves-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void WhatDependsOnAWriteWaitsUntilTheDiskHasTakenIt()
    {
        using var shop = new Shop(_folder);
        var saves = shop.Host.Get<SaveManager>();
        int told = 0;
        saves.SaveFile(Drawing, "{}"u8.ToArray());
        saves.SaveData(() => told++);
        WriteAndTell();
        Assert.Equal((1, 1), (told, saves.FilesIn("Drawings").Count));

        // An earlier write may end just now. The records that no longer name the file aren't in it.
        saves.DeleteFileAfterFlush(Drawing);
        saves.TestWriting();
        Assert.Single(saves.FilesIn("Drawings"));

        var obstacle = Directory.CreateDirectory(Path.Combine(_folder, "EconomyData.json.new"));
        shop.Economy.AddMoney(50);
        saves.SaveData(() => told++);
        WriteAndTell();
        Assert.Equal((1, 1), (told, saves.FilesIn("Drawings").Count));

        obstacle.Delete();
        saves.SaveData();
        WriteAndTell();
        Assert.Equal((2, 0), (told, saves.FilesIn("Drawings").Count));

        // Somebody holds a file that is no longer needed: the records are written all the same.
        Directory.CreateDirectory(Path.Combine(_folder, Drawing + ".json"));
        saves.DeleteFileAfterFlush(Drawing);
        saves.SaveData(() => told++);
        WriteAndTell();
        Assert.Equal((3, false), (told, saves.HasFailedToWrite));

        void WriteAndTell()
        {
            shop.EndFrame();
            // The news comes with the next frame.
            shop.EndFrame();
        }
    }
}
