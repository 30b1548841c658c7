namespace Movaria.Engine.Host;

/// <summary>
/// Random numbers for what changes the course of a game. Plays and tests get the same ones in every run, so that a
/// failure can be repeated. What only changes a look or a sound may use <see cref="Random.Shared"/>.
/// </summary>
public sealed class Chance(GameOptions options)
{
    private readonly Dictionary<string, Random> _streams = [];

    /// <summary>Each subject has numbers of its own: how often one draws doesn't change what another gets.</summary>
    public static Random Of(string subject) => GameHost.Current.Get<Chance>().StreamOf(subject);

    private Random StreamOf(string subject)
    {
        if (_streams.TryGetValue(subject, out var stream))
            return stream;

        return _streams[subject] = options.Repeats
            ? new Random(subject.Aggregate(17 + options.Seed, (hash, letter) => hash * 31 + letter))
            : new Random();
    }
}
