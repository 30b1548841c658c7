using System.Text;
using Movaria.Services.Accounts;
using Movaria.Services.Storage;

namespace Movaria.Services.Tests;

/// <summary>What stays of a session that is over, of a wrong clock, and of an account that is deleted.</summary>
public sealed class StolenSessionTests : IDisposable
{
    private const long Day = 24 * 3600 * 1000;

    private readonly Clock _clock = new();
    private readonly List<string> _journal = [];
    private readonly string _folder = Directory.CreateTempSubdirectory("movaria").FullName;
    private readonly Backend _backend;
    private readonly Installation _annas = new(),
        _mallorys = new();

    public StolenSessionTests() => _backend = new Backend(new SqliteDatabase($"{_folder}/data.db"), time: _clock, journal: _journal.Add);

    [Fact]
    public void Who_has_stolen_a_session_is_out_when_it_ends()
    {
        string stolen = Enter(_annas),
            own = Enter(_mallorys);
        var name = new { name = "mallory", password = "long enough" };
        // Neither a name of his own for her account …
        Refused(CallError.InvalidArgument, "auth-link", stolen, name);
        Refused(CallError.PermissionDenied, "auth-link", stolen, Sign(_mallorys, name.name));
        // … nor her machine into his.
        _backend.Ask("auth-link", own, Sign(_mallorys, name.name));
        _backend.Ask("auth-signIn", stolen, name);
        Refused(CallError.InvalidArgument, "auth-unlink", stolen, new { });

        _backend.Ask("auth-signOut", stolen, new { });
        Assert.Throws<CallFailed>(() => _backend.FindCaller(stolen));
        Assert.Equal(_annas.UserId, _backend.FindCaller(Enter(_annas)).User);
    }

    [Fact]
    public void Whoever_takes_the_name_off_is_alone_in_the_account()
    {
        string annas = Enter(_annas);
        _backend.Ask("auth-link", annas, Sign(_annas, "anna"));
        string guest = _backend.Ask("auth-signIn", Enter(_mallorys), Sign(_mallorys, "anna"))!["token"]!.ToString();
        Assert.Equal(_annas.UserId, _backend.FindCaller(guest).User);

        _backend.Ask("auth-unlink", annas, Sign(_annas, ""));
        Assert.Throws<CallFailed>(() => _backend.FindCaller(guest));
        Assert.Equal(_mallorys.UserId, _backend.FindCaller(Enter(_mallorys)).User);
        Assert.Equal(_annas.UserId, _backend.FindCaller(annas).User);
    }

    [Fact]
    public void A_strangers_guesses_do_not_keep_the_owner_out()
    {
        _backend.Ask("auth-link", Enter(_annas), Sign(_annas, "anna"));
        for (int i = 0; i < 12; i++)
            Assert.Throws<CallFailed>(() => _backend.Ask("auth-signIn", null, new { name = "anna", password = $"guess number {i}" }, "203.0.113.5"));
        _backend.Ask("auth-signIn", null, new { name = "anna", password = "long enough" }, "198.51.100.7");
    }

    [Fact]
    public void A_clock_that_was_a_year_ahead_leaves_nothing_behind()
    {
        _clock.Now += 365 * Day;
        string old = Enter(_annas);
        Online(old);
        string path = $"users/{_annas.UserId}/onlinetime";
        _clock.Now -= 365 * Day;
        _backend.TidyUp();
        Assert.Throws<CallFailed>(() => _backend.FindCaller(old));
        string token = Enter(_annas);
        Assert.Equal(0, Read());

        // From now on the time is right, and still newer than what others know.
        long heard = 0;
        using IDisposable watch = _backend.Watch(path, token, value => heard = value!.GetValue<long>());
        Online(token);
        Assert.Equal((_clock.Now, _clock.Now), (Read(), heard));

        void Online(string session) => _backend.Write($"users/{_annas.UserId}/onlinetime", session, 1);

        long Read() => _backend.Ask("users-getUserById", token, new { userId = _annas.UserId })!["userData"]!["onlinetime"]!.GetValue<long>();
    }

    [Fact]
    public void Nothing_of_a_deleted_account_can_be_read_in_the_files()
    {
        string token = Enter(_annas);
        string userId = _annas.UserId;
        _backend.Ask("login-changeUserInfo", token, new { userId, data = new { nickname = "Anna Secret" } });
        _backend.Ask(
            "gameState-setGameState",
            token,
            new { userId, data = new { more = string.Concat(Enumerable.Repeat("Anna's progress ", 3000)) } }
        );
        _backend.TidyUp();
        Assert.Contains("Anna Secret", Files());
        _backend.Ask("login-deleteUser", token, new { userId });
        _backend.TidyUp();
        Assert.DoesNotContain("Anna", Files());
        Assert.Contains($"{userId} has deleted the account", _journal);
        Assert.DoesNotContain(_journal, line => line.Contains("Secret"));

        string Files() =>
            string.Concat(
                Directory
                    .GetFiles(_folder)
                    .Select(file =>
                    {
                        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
                        using var reader = new StreamReader(stream, Encoding.Latin1);
                        return reader.ReadToEnd();
                    })
            );
    }

    [Theory]
    [InlineData("\u3164\u3164\u3164")] // Korean fillers
    [InlineData("\u2800\u2800\u2800")] // empty Braille signs
    [InlineData("\u200b\u202e\u2060")] // no width, other direction
    [InlineData("\ufe0f\ufe0f\ufe0f")] // variants of nothing
    [InlineData("\U000e0101\U000e0101\U000e0101")]
    public void A_nickname_can_be_seen(string nickname)
    {
        string token = Enter(_annas);
        Assert.False(Change(nickname));
        Assert.True(Change($"{nickname[..1]}민수 🚗"));

        bool Change(string name) =>
            _backend.Ask("login-changeUserInfo", token, new { userId = _annas.UserId, data = new { nickname = name } })!["changed"]!.GetValue<bool>();
    }

    public void Dispose()
    {
        _backend.Dispose();
        _annas.Dispose();
        _mallorys.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private string Enter(Installation installation) => _backend.Ask("auth-enter", null, Sign(installation, ""))!["token"]!.ToString();

    private object Sign(Installation installation, string name)
    {
        string challenge = _backend.Ask("auth-challenge", null, new { })!["challenge"]!.ToString();
        return new
        {
            installation.PublicKey,
            challenge,
            signature = installation.Sign(Backend.ThisMachine, challenge),
            name,
            password = "long enough",
        };
    }

    private void Refused(CallError error, string function, string token, object body) =>
        Assert.Equal(error, Assert.Throws<CallFailed>(() => _backend.Ask(function, token, body)).Error);

    private sealed class Clock : TimeProvider
    {
        public long Now { get; set; } = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

        public override DateTimeOffset GetUtcNow() => DateTimeOffset.FromUnixTimeMilliseconds(Now);
    }
}
