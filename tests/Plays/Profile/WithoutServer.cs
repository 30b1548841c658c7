/*
 * Plays the online features on two days, first with the game's own answers and then with a server
 * address where nobody listens. Run goes through friends, backup and account deletion and waits
 * only briefly for each answer. NextDay hands over WithServerAway, which visits friends and backup
 * again, adds invitations and the lobby, and calls Look after the actions. Look holds the shown
 * labels against Claims, and Reads looks for one exact text; both go by keys in the game's
 * Strings, not by wording.
 */
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.Startup;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Profile;

/// <summary>
/// Who plays alone sets nothing up: every online button answers at once, from the game itself. The next day he names a server
/// that is away. Then no text says anything that only the server could know.
/// </summary>
internal sealed class WithoutServer : Play
{
    /// <summary>
    /// The limit given to Until wherever the answer should need no waiting. Loading a backup gets 1
    /// instead.
    /// </summary>
    private const float AtOnce = 0.3f;

    /// <summary>What nobody can say without having asked the server.</summary>
    private static readonly string[] Claims =
    [
        "FRIENDS_NONE",
        "FRIENDS_NOT_FOUND",
        "FRIENDS_ASKED",
        "FRIENDS_NOT_ASKED",
        "PROFILE_SERVER",
        "PLAYER_ID",
        "BACKUP_SAVED",
        "BACKUP_SAVE_QUESTION",
        "BACKUP_KEPT",
        "BACKUP_LOADED",
        "BACKUP_NOT_LOADED",
        "ACCOUNT_DELETED",
        "ACCOUNT_NOT_DELETED",
        "INVITE_COPIED",
        "INVITE_TAKEN",
        "INVITE_TAKEN_AGAIN",
        "INVITE_NOT_TAKEN",
        "SESSION_INVITE_GONE",
        "SESSION_FULL",
        "SESSION_WRONG_PASSWORD",
        "BAD_NICKNAME",
        "BAD_NICKNAME_MSG",
    ];

    public override Func<Player, Task> NextDay => WithServerAway;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        var friends = player.Game.Get<FriendsModuleRefs>();
        // No click asks for this: the sign-in has to come about by itself once the garage is open.
        await player.Until("he is signed in", () => friends.IsSignedIn, AtOnce);

        await player.Click("TopFriends");
        await player.Click("Search");
        await player.Type("anna");
        await player.Click("Find");
        await player.Until("nobody else is here", () => Reads(player, "FRIENDS_NOT_FOUND"), AtOnce);
        await player.Picture("friends");
        // The search has answered by now, so a missing SendInvite comes from finding nobody and
        // not from looking too early.
        player.Check("nobody is asked to invite somebody who couldn't come", !player.Sees("SendInvite"));
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);

        await player.Click("TopProfile");
        await player.Click("Save");
        await player.Until("a copy is saved", () => Reads(player, "BACKUP_SAVED"), AtOnce);
        await player.Click("Load");
        await player.Click("PopupYes");
        await player.Until("and loaded", () => Reads(player, "BACKUP_LOADED"), 1);
        await player.Wait(1);
        await player.Picture("profile");
        await player.Click("Delete");
        await player.UntilFocusOn("PopupNo");
        await player.Click("PopupYes");
        await player.Until("the account can be deleted", () => Reads(player, "ACCOUNT_DELETED"), AtOnce);
        await player.Until("and he goes on as a new player", () => friends.IsSignedIn, AtOnce);
        // A second save shows that the account which follows the deleted one can be used, beyond
        // merely being signed in.
        await player.Click("Save");
        await player.Until("whose progress can be copied", () => Reads(player, "BACKUP_SAVED"), AtOnce);
    }

    private static async Task WithServerAway(Player player)
    {
        // These failures are provoked on purpose, so their log entries are announced before the
        // address changes and the first of them can come.
        foreach (string who in (string[])["[RemoteConfigModule]", "[Login Flow]", "[Online]", "Failed to Start"])
            player.ExpectInLog(who);
        // Nobody listens there.
        player.Game.Get<CloudChoice>().Server = "http://127.0.0.1:9";
        // The garage opens only after the address is set, so that whatever it asks for on opening
        // already meets the absent server.
        await player.Open<GarageOpening>();

        await player.Click("TopFriends");
        await player.Until("the list says that nobody can be reached", () => Reads(player, "SESSION_NO_ANSWER"));
        await player.Click("Search");
        await player.Type("anna");
        await player.Click("Find");
        await Look("friends");
        await player.Click("SendInvite");
        await player.Click("Copy");
        await Look("invite");
        await player.Click("Received");
        await player.Type("movaria:invite?inviteid=1234");
        await player.Click("Take");
        await Look("link");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);

        await player.Click("TopProfile");
        await player.Click("Save");
        await Look("save");
        await player.Click("Load");
        await player.Click("PopupYes");
        await Look("load");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);

        await player.Click("Multiplayer");
        await player.Wait(Tempo.Panel.Seconds);
        await player.Click("Nickname");
        await player.Type("Anna");
        await player.Press(Key.Enter);
        await Look("name");
        await player.Click("PopupYes");
        await player.Wait(Tempo.Panel.Seconds);
        // The lobby reports SESSION_NO_ANSWER instead of ONLINE_FAILED, and without a popup in the
        // way. The argument is worked out once, before Look starts; if it is false, Look waits for
        // ONLINE_FAILED after all.
        await Look("lobby", isTold: !player.Sees("PopupYes") && Reads(player, "SESSION_NO_ANSWER"));
        await player.Click("Drive");
        await player.Until("who sets off all the same comes back", () => player.Sees("PopupYes"));
        // The popup that Until has just seen must carry the lobby's message, so here it may be
        // open, unlike in the check before.
        await Look("drive", isTold: Reads(player, "SESSION_NO_ANSWER"));

        // Waits for ONLINE_FAILED unless the caller has already seen another message, then notes
        // all texts longer than one character, checks them against Claims and takes a picture.
        async Task Look(string picture, bool isTold = false)
        {
            if (!isTold)
                await player.Until($"{picture}: the player is told that it didn't work", () => Reads(player, "ONLINE_FAILED"));
            // Gives late texts time to appear, so that a claim which follows the error message is
            // caught too.
            await player.Wait(1);
            string[] texts = [.. player.Shown().OfType<Label>().Select(label => label.Text).Where(text => text.Length > 1)];
            player.Note($"{picture}: {string.Join(" | ", texts.Distinct())}");
            // A claim counts if a label merely begins with it, so added details don't hide it: the
            // claim "Saved" would be found in "Saved: 3 cars". The keys found go into the check's
            // message.
            string[] untrue =
            [
                .. Claims.Where(claim => texts.Any(text => text.StartsWith(player.Game.Get<Strings>().Get(claim, ""), StringComparison.Ordinal))),
            ];
            player.Check($"{picture}: nothing is said that nobody knows {string.Join(", ", untrue)}", untrue.Length == 0);
            await player.Picture(picture);
        }
    }

    /// <summary>
    /// The whole label must equal the text, whereas Look is content with its beginning. A text with
    /// something added to it is not found here.
    /// </summary>
    private static bool Reads(Player player, string key) =>
        player.Shown().OfType<Label>().Any(label => label.Text == player.Game.Get<Strings>().Get(key));
}
