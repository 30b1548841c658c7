/*
 * Checks player files against damage, bad names and deletion, and then the preferences and texts
 * that a game reads from its folders. The tests work in a temporary folder that is deleted
 * afterwards, and spoil files on disk behind the back of the class that wrote them. A save
 * consists of the file itself and a backup holding the previous version; reading reports through
 * its condition which of them was used.
 */
namespace Movaria.Engine.Tests;

public sealed class FileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movaria").FullName;
    private readonly PlayerFiles _files;

    public FileTests() => _files = new PlayerFiles(new GameOptions { SaveFolder = _folder });

    private string Save => Path.Combine(_folder, "save.json");

    [Theory]
    [InlineData("nothing", FileCondition.Good, 2)]
    [InlineData("file cut off", FileCondition.Restored, 1)]
    [InlineData("file gone", FileCondition.Restored, 1)]
    [InlineData("both damaged", FileCondition.Lost, null)]
    [InlineData("both gone", FileCondition.Missing, null)]
    [InlineData("crash while writing", FileCondition.Good, 2)]
    public void A_save_survives_damage(string damage, FileCondition expected, int? money)
    {
        Write(1);
        // The second write moves the first version into the backup, so 2 is current and 1 is what
        // a restore brings back.
        Write(2);
        switch (damage)
        {
            case "file cut off":
                File.WriteAllText(Save, "{\"Mon");
                break;
            case "file gone":
                File.Delete(Save);
                break;
            case "both damaged":
                // An empty file counts as damaged, not as missing, which is why this case ends in
                // Lost.
                File.WriteAllText(Save, "");
                File.WriteAllText(Save + ".backup", "\0\0\0");
                break;
            case "both gone":
                File.Delete(Save);
                File.Delete(Save + ".backup");
                break;
            case "crash while writing":
                // A leftover from an interrupted write is ignored, as the finished save beside it
                // is still whole.
                File.WriteAllText(Save + ".new", "{\"Mon");
                break;
        }

        // The tuple is evaluated from left to right, so the condition is set by Read before it is
        // compared.
        Assert.Equal((money, expected), (Read(out var condition)?.Money, condition));
        // Whatever happened before, the next write must give a good save again.
        Write(3);
        Assert.Equal((3, FileCondition.Good), (Read(out condition)!.Money, condition));
        // Unreadable files are kept under another name: one when only the save was cut off, two
        // when the backup was spoilt as well, none when files were just gone.
        int keptAside = Directory.GetFiles(_folder, "*damaged*").Length;
        Assert.Equal(
            damage switch
            {
                "file cut off" => 1,
                "both damaged" => 2,
                _ => 0,
            },
            keptAside
        );
    }

    /// <summary>
    /// The less obvious refusals are a trailing line break, which a pattern ending in $ would let
    /// through, and "nul", a device name on Windows even with an extension.
    /// </summary>
    [Theory]
    [InlineData("save.json", true)]
    [InlineData("liveries/Car_2-b.json", true)]
    [InlineData("../save.json", false)]
    [InlineData("liveries/../save.json", false)]
    [InlineData("/etc/passwd.txt", false)]
    [InlineData("a//b.json", false)]
    [InlineData("a\\b.json", false)]
    [InlineData("save.json\n", false)]
    [InlineData("save", false)]
    [InlineData("", false)]
    [InlineData("liveries/nul.json", false)]
    public void No_name_leads_out_of_the_save_folder(string name, bool isValid)
    {
        Assert.Equal(isValid, PlayerFiles.IsValidName(name));
        // Write has to apply the same rule itself, so a caller that skips the check still gets an
        // exception.
        if (isValid)
            _files.Write(name, "{}"u8);
        else
            Assert.Throws<ArgumentException>(() => _files.Write(name, "{}"u8));
    }

    [Fact]
    public void Files_can_be_replaced_and_deleted_on_disk_and_in_memory()
    {
        foreach (var files in new[] { _files, new PlayerFiles(new GameOptions()) })
        {
            files.WriteJson("liveries/a.json", "a");
            files.WriteJson("liveries/a.json", "a again");
            Assert.Equal("a again", files.ReadJson<string>("liveries/a.json", out _));
            // The second write left "a" in a backup, so deleting must remove that too, or the read
            // would report Restored instead of Missing.
            files.Delete("liveries/a.json");
            Assert.Null(files.ReadJson<string>("liveries/a.json", out var condition));
            Assert.Equal(FileCondition.Missing, condition);
        }
    }

    [Fact]
    public void Preferences_and_texts_last()
    {
        var options = new GameOptions { SaveFolder = _folder, ContentFolder = _folder };
        Directory.CreateDirectory(Path.Combine(_folder, "strings"));
        File.WriteAllText(
            Path.Combine(_folder, "strings", "all.json"),
            """{"play": {"en": "Play", "de": "Spielen"}, "pay": {"en": "Pay {sum}"}, "odd": {"en": "{1}"}}"""
        );

        using (var game = new TestGame(options))
        {
            var preferences = game.Host.Get<Preferences>();
            preferences.Set("volume", 0.25f);
            preferences.Set("name", "Ada");
            preferences.Set("sound", true);

            var strings = game.Host.Get<Strings>();
            int changes = 0;
            game.Host.Get<Messenger>().Subscribe(Strings.LocaleChanged, () => changes++);
            // The count is read after both calls: the known locale raises the message once, the
            // unknown one is refused without raising it.
            Assert.Equal((true, false, 1), (strings.SetLocale("de"), strings.SetLocale("xx"), changes));
            // "pay" has no German text and falls back to the English one, with 5 put in for its
            // named placeholder; "{1}" has no matching argument and stays; an unknown key is
            // returned as it is and logged.
            Assert.Equal(
                ["Spielen", "Pay 5", "{1}", "quit"],
                [strings.Get("play"), strings.Get("pay", 5), strings.Get("odd", 5), strings.Get("quit")]
            );
            Assert.Contains("quit", game.TakeErrors());
        }

        // A second game on the same folder sees only what the first one had saved by the time it
        // was disposed.
        using (var game = new TestGame(options))
        {
            var preferences = game.Host.Get<Preferences>();
            Assert.Equal((0.25f, "Ada", true), (preferences.Get("volume", 1f), preferences.Get("name", ""), preferences.Get("sound", false)));
            // The stored name is a string, so asking for a number yields the given default.
            Assert.Equal((7, false), (preferences.Get("name", 7), preferences.Has("speed")));
        }
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private void Write(int money) => _files.WriteJson("save.json", new Wallet { Money = money });

    private Wallet? Read(out FileCondition condition) => _files.ReadJson<Wallet>("save.json", out condition);

    private sealed class Wallet
    {
        public int Money { get; set; }
    }
}
