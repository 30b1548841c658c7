namespace Movaria.Services;

/// <summary>What one user may keep here and have going at once: his save, and less than 100 kB of everything else.</summary>
public static class Limits
{
    /// <summary>Bytes of the copy of his progress.</summary>
    public const int Save = 3_000_000;

    /// <summary>Bytes of what he tells about himself.</summary>
    public const int Profile = 1000;

    /// <summary>Requests and invitations that wait for an answer.</summary>
    public const int OpenRequests = 50;

    public const int Invitation = 1000;

    /// <summary>Links that invite whoever opens them; the oldest makes room for a new one.</summary>
    public const int GameInvites = 20;

    public const int GameInvite = 1000;

    public const int Friends = 200;

    /// <summary>Requests that somebody is shown at once, the newest: strangers could send him any number.</summary>
    public const int ShownRequests = 50;

    /// <summary>A message that pops up at a friend's. It also has to fit into a notice between two nodes.</summary>
    public const int Push = 1000;

    /// <summary>Letters of a word that says what a message or an invitation is.</summary>
    public const int Type = 40;

    /// <summary>Bytes of any other body.</summary>
    public const int Body = 16_000;

    /// <summary>The most streams of one player. His game has two: one for values and one for messages.</summary>
    public const int Streams = 8;

    public const int Watched = 500;
}
