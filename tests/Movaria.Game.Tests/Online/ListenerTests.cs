/*
 * Drives DataListener from a fake back end and notes in _heard what its subscribers are told.
 * Watch makes a listener on a path, and Send passes JSON to the current watchers and then steps
 * the game, after which the notes can be compared. Values keeps the list of watchers, so a test
 * can also see which paths are being watched after a listener has moved.
 */
using System.Text.Json.Nodes;
using Movaria.Game.Online.Watching;
using Movaria.Services.Clients;
using ActionDisposable = Movaria.Game.Core.ActionDisposable;

namespace Movaria.Game.Tests.Online;

/// <summary>What is heard of watched values, whatever the back end sends.</summary>
public sealed class ListenerTests : IDisposable
{
    private readonly Values _values = new();
    private readonly GameHost _game = new();
    private readonly List<string> _heard = [];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_value_of_another_kind_comes_as_the_default_and_a_deleted_one_not_at_all()
    {
        using var node = Watch("users/anna");
        var numbers = new ValueChanged<long>();
        numbers.OnValueChanged += Hear;
        var records = new ValueChanged<Friend>();
        records.OnValueChanged += friend => _heard.Add(friend?.Name ?? "nobody");
        node.AddListeners([numbers, records]);
        Send("5", "2.5", null, """{ "name": "Ben" }""");
        // Each value reaches both listeners in the order they were added. 5 is a number but no
        // friend, 2.5 does not fit a long and gives 0, the null tells nobody anything, and the
        // object gives 0 and then Ben.
        Assert.Equal(["5", "nobody", "0", "nobody", "0", "Ben"], _heard);

        // Taking off one subscriber takes off the listener.
        node.ResetListener(numbers, Hear);
        Send("6");
        Assert.Equal("nobody", _heard[^1]);

        // This is a named function and not a lambda because ResetListener must be given the same
        // handler that was subscribed.
        void Hear(long value) => _heard.Add($"{value}");
    }

    [Fact]
    public void Children_are_told_when_they_come_and_when_they_change()
    {
        using var node = Watch("rooms", new LimitToLast(2));
        var added = new ChildAdded<int>();
        added.OnChildAdded += value => _heard.Add($"+{value}");
        var changed = new ChildChanged<int>();
        changed.OnChildChanged += value => _heard.Add($"~{value}");
        node.AddListeners([added, changed]);
        Send(
            """{ "a": 1, "b": 2 }""",
            """{ "a": 1, "b": 3 }""",
            // Only the last two count.
            """{ "a": 7, "b": 3, "c": 4 }""",
            """{ "b": 3 }""",
            """{ "b": 3, "c": 4 }"""
        );
        // Step by step: a and b are new; b changes to 3; then b and c are the last two, so c is
        // new and a's 7 goes unseen; then c disappears, which tells nothing; then c returns and
        // counts as new again.
        Assert.Equal(["+1", "+2", "~3", "+4", "+4"], _heard);

        // Elsewhere all children are new.
        _heard.Clear();
        // Moving to another path forgets the known children, so b with its unchanged 3 is told as
        // added.
        node.Update("games", new DatabaseReference(_values, ""));
        Send("""{ "b": 3 }""");
        Assert.Equal(["+3"], _heard);
        // There is one watcher for each of the two listeners, and those on "rooms" are gone.
        Assert.Equal(["games", "games"], _values.Watched);

        var whole = new ValueChanged<int>();
        whole.OnValueChanged += value => _heard.Add($"={value}");
        // The listener passed here joins the two that are already there, which makes three
        // watchers on "score".
        node.Update("score", new DatabaseReference(_values, ""), new DefaultPath(), [whole]);
        Send("7");
        Assert.Equal("=7", _heard[^1]);
        Assert.Equal(["score", "score", "score"], _values.Watched);
    }

    /// <summary>
    /// All values are told before the one step, so none may be swallowed by a later one; the tests
    /// compare every one of them in order.
    /// </summary>
    private void Send(params string?[] values)
    {
        _values.Tell(values);
        _game.Step();
    }

    private DataListener Watch(string path, IPathSolver? solver = null) =>
        new(path, new DatabaseReference(_values, ""), solver ?? new DefaultPath(), _game.Log);

    private sealed record Friend(string Name);

    /// <summary>A back end that tells what the test says.</summary>
    private sealed class Values() : Cloud(report: null)
    {
        private readonly List<(string Path, Action<JsonNode?> Changed)> _watchers = [];

        public IEnumerable<string> Watched => _watchers.Select(watcher => watcher.Path);

        protected override string Server => "";

        public void Tell(params string?[] values)
        {
            // The copy lets a watcher be removed while values are being told. JSON is parsed anew
            // for each watcher, so no two share a node, and null stands for a deleted value.
            foreach (string? value in values)
            foreach (var (_, changed) in _watchers.ToArray())
                changed(value is null ? null : JsonNode.Parse(value));
        }

        protected override IDisposable Listen(string path, Action<JsonNode?> changed)
        {
            var watcher = (path, changed);
            _watchers.Add(watcher);
            // Tuples are compared by their parts, so the path and the callback together find the
            // entry to remove, even if several watchers share a path.
            return new ActionDisposable(() => _watchers.Remove(watcher));
        }

        /// <summary>
        /// These tests only watch, so a call that sends something fails at once.
        /// </summary>
        protected override Task<TAnswer> Send<TAnswer>(string function, object request, string? token, CancellationToken cancel) =>
            throw new NotSupportedException();

        protected override Task SendValue(string path, JsonNode? value, string? token, CancellationToken cancel) => throw new NotSupportedException();
    }
}
