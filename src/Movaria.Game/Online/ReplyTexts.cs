using Movaria.Services.Requests;

namespace Movaria.Game.Online;

public static class ReplyTexts
{
    /// <summary>
    /// The key of what the player reads. A screen only says what a "yes" and a "no" mean there; that nobody has answered is said
    /// alike everywhere.
    /// </summary>
    public static string Say(this Reply reply, string no, string yes = "") =>
        reply switch
        {
            Reply.Yes => yes,
            Reply.No => no,
            _ => "ONLINE_FAILED",
        };
}
