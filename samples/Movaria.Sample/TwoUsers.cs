/*
 * Plays through the sample with two users against a server process of its own, and checks what
 * they see on the way. Run starts the server on an empty folder, signs both in and calls the steps
 * one after the other. Each step relies on what the last one left behind: the two become friends,
 * meet in a room, part and are friends again, then Anna saves a game state and deletes her
 * account. Steps act by clicking and typing on named elements, and wait with Until for what the
 * server's answer changes.
 */
using Movaria.Engine.Playing;
using Movaria.Engine.Window;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Sample.GameStates;
using Movaria.Sample.Start;
using Movaria.Services.Clients;

namespace Movaria.Sample;

/// <summary>Anna and Ben meet on a real server and use all that the sample shows.</summary>
internal sealed class TwoUsers : Play
{
    /// <summary>
    /// The server is another process and goes by the real clock.
    /// </summary>
    public override bool KeepsRealTime => true;

    public override async Task Run(Player anna)
    {
        // A new folder for each run means an empty database, so the names Anna and Ben are free.
        string folder = Directory.CreateTempSubdirectory("movaria-sample-").FullName;
        using var server = await ServerProcess.Start($"--Data={folder}/data.db", "--CallsPerSecond=1000");
        await SignIn(anna, server, "Anna");
        // Ben's game has no display, and pictures are taken of Anna only.
        var ben = await anna.BringOther(() => Program.Create(new GameOptions { Display = DisplayKind.None }));
        await ben.Does(player => SignIn(player, server, "Ben"));
        await anna.Picture("profile");

        await AskToBeFriends(anna, ben);
        await MeetInRoom(anna, ben);
        await PartAndInvite(anna, ben);
        await KeepGameState(anna);
        // Comes last, since it takes away the account that the other steps work with.
        await Delete(anna);
        // Both still listen to it.
        await anna.Wait(1);
        anna.ExpectInLog("[Online]");
        anna.ExpectInLog("[PushNotificationsModule]");
        // The database lies in the folder, so the server has to end before the folder is deleted.
        server.Kill();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Asks the login module and not the screen, so it can confirm what the screen shows. It is
    /// also part of button names, as in "Remove" followed by the friend's id.
    /// </summary>
    private static string IdOf(Player player) => player.Game.Get<ILoginModule>().LoginData?.UserData?.UserId ?? "";

    /// <summary>
    /// An element that isn't there, one without text and one of another kind all give an empty
    /// string. Where the difference matters, callers ask Sees as well.
    /// </summary>
    private static string TextOf(Player player, string name) =>
        player.Find(name) switch
        {
            Label label => label.Text,
            TextField field => field.Text,
            _ => "",
        };

    /// <summary>
    /// The click puts the cursor into the field and Set empties it, so that the typed text replaces
    /// the old one: 99 over 12 gives 99 and not 1299. The name has to belong to a TextField, or the
    /// cast fails.
    /// </summary>
    private static async Task Write(Player player, string name, string text)
    {
        await player.Click(name);
        ((TextField)player.Find(name)!).Set("");
        await player.Type(text);
    }

    private static async Task SignIn(Player player, ServerProcess server, string name)
    {
        // Has to come before the root scene is loaded, because GameRoot starts the services and
        // signs in from there.
        player.Game.Get<CloudChoice>().Server = $"{server.Address}";
        await player.Game.World.LoadScene(SampleScenes.Root);
        // The length is checked too, because before the sign-in both ids are empty and would count
        // as equal.
        await player.Until($"{name} is signed in as a guest", () => TextOf(player, "UserId") is { Length: > 0 } id && id == IdOf(player));

        await player.Click("EditUser");
        // A single space is the name that the server refuses; the error must come up while the
        // input stays open for another try.
        await Write(player, "NicknameInput", " ");
        await player.Click("SaveProfile");
        await player.Until("a name that the server refuses stays in the panel", () => player.Sees("ErrorMessage") && player.Sees("NicknameInput"));
        await player.Click("ErrorClose");
        await Write(player, "NicknameInput", name);
        await player.Click("AvatarDropdown");
        await player.Click("Avatar 3");
        await player.Click("SaveProfile");
        await player.Until($"the profile says {name}", () => TextOf(player, "Nickname") == name && !player.Sees("NicknameInput"));
    }

    private static async Task AskToBeFriends(Player anna, Player ben)
    {
        await Write(anna, "FindNickname", "nobody at all");
        await anna.Click("FindByNickname");
        await anna.Until("who isn't there isn't found", () => TextOf(anna, "ErrorMessage") == "User not found!");
        await anna.Click("ErrorClose");
        // Written in small letters although he is called Ben, so the search has to find him
        // regardless of case.
        await Write(anna, "FindNickname", "ben");
        await anna.Click("FindByNickname");
        await anna.Until("Ben is found", () => TextOf(anna, "FoundUserId") == IdOf(ben));
        await anna.Click("SendFriendRequest");

        string id = IdOf(anna);
        await ben.Does(player => player.Click($"Deny {id}"));
        // The first request must have left Ben's screen before the second is sent, or the old
        // buttons could be taken for the new ones.
        await anna.Until("Ben declines", () => !ben.Sees($"Deny {id}"));
        await anna.Click("SendFriendRequest");
        await ben.Does(player => player.Click($"Accept {id}"));
        await anna.Until("Ben accepts, and both see each other", () => anna.Sees($"Remove {IdOf(ben)}") && ben.Sees($"Remove {id}"));
        anna.Check("the request is gone", !ben.Sees($"Accept {id}"));
    }

    private static async Task MeetInRoom(Player anna, Player ben)
    {
        string annasId = IdOf(anna),
            bensId = IdOf(ben);
        // Ben enters the room before he invites, so that there is a room for the invitation to
        // name.
        await ben.Does(async player =>
        {
            await Write(player, "RoomName", "harbour");
            await Write(player, "RoomPass", "secret");
            await player.Click("JoinRoom");
            await player.Click($"Invite {annasId}");
        });
        await anna.Until("Ben's invitation comes up", () => anna.Sees("AcceptRoom"));
        // Escape reaches OnBack of the topmost popup by way of GenericUIWrapper.
        await anna.Press(Key.Escape);
        await anna.Until("whoever closes it stays where he is", () => !anna.Sees("AcceptRoom") && TextOf(anna, "RoomName") == "");
        await ben.Does(player => player.Click($"Invite {annasId}"));
        await anna.Until("Ben asks again", () => anna.Sees("AcceptRoom") && TextOf(anna, "InvitedRoom") == "harbour");
        await anna.Picture("room-invitation");
        await anna.Click("AcceptRoom");
        // Accepting only fills in the two fields; Anna still has to click JoinRoom herself.
        await anna.Until("it brings the room and its password", () => TextOf(anna, "RoomName") == "harbour" && TextOf(anna, "RoomPass") == "secret");
        await anna.Click("JoinRoom");
        await anna.Click("ExitRoom");

        await anna.Click($"Join {bensId}");
        await anna.Click("DialogNo");
        // The name is empty already, so Until would be content at once. Waiting a second first
        // gives a wrong change time to show.
        await anna.Wait(1);
        anna.Check("who says no stays where he is", TextOf(anna, "RoomName") == "");
        await anna.Click($"Join {bensId}");
        await anna.Picture("join");
        await anna.Click("DialogYes");
        await anna.Until("a friend's room is found without an invitation, its password isn't", () => TextOf(anna, "RoomName") == "harbour");
        anna.Check("only an invitation carries the password", TextOf(anna, "RoomPass") == "");
        await ben.Does(player => player.Click("ExitRoom"));
        // The pattern needs the button to be there and disabled; a missing one gives null and
        // doesn't match.
        await anna.Until("he has left it", () => anna.Find($"Join {bensId}") is { Enabled: false });
    }

    private static async Task PartAndInvite(Player anna, Player ben)
    {
        // The friendship has to end on both sides first, or the link couldn't be shown to bring it
        // back.
        await anna.Click($"Remove {IdOf(ben)}");
        await anna.Until("they aren't friends any more", () => !anna.Sees($"Remove {IdOf(ben)}") && !ben.Sees($"Remove {IdOf(anna)}"));

        await anna.Click("SendInviteLink");
        await anna.Until("Anna has a link", () => TextOf(anna, "Shared") != "");
        // Each player has a game and a clipboard of his own, so the link is taken from Anna's and
        // typed into Ben's field.
        string link = anna.Game.Get<UiRoot>().Clipboard.Text;
        await ben.Does(async player =>
        {
            await Write(player, "InviteId", link);
            await player.Click("CheckInvite");
            await player.Until("Ben opens it", () => TextOf(player, "InvitedBy") == "Anna");
            await player.Click("AcceptInvite");
        });
        await anna.Until("they are friends again", () => anna.Sees($"Remove {IdOf(ben)}") && ben.Sees($"Remove {IdOf(anna)}"));
        await anna.Picture("friends");
    }

    private static async Task KeepGameState(Player anna)
    {
        // Belongs to the refusal that the -1 below brings about.
        anna.ExpectInLog("XpPoints param has a negative value");
        await anna.Click("GameBadge");
        await Write(anna, nameof(GameStateData.XpPoints), "-1");
        await anna.Click("SaveGame");
        await anna.Until("a wrong number is refused and stays in the panel", () => anna.Sees("ErrorMessage") && anna.Sees("SaveGame"));
        await anna.Click("ErrorClose");
        await Write(anna, nameof(GameStateData.XpPoints), "12");
        await Write(anna, nameof(GameStateData.LevelsInfo), "a");
        await anna.Click("SaveGame");
        await anna.Until("the game state is saved", () => !anna.Sees("SaveGame"));
        // Saving has closed the panel, so it is opened again.
        await anna.Click("GameBadge");
        // Without the 99 the field could still hold the 12 from before, and loading would prove
        // nothing.
        await Write(anna, nameof(GameStateData.XpPoints), "99");
        await anna.Click("LoadGame");
        await anna.Until("and loaded", () => TextOf(anna, nameof(GameStateData.XpPoints)) == "12");
        await anna.Picture("game-state");
        await anna.Click("CloseGame");
    }

    private static async Task Delete(Player anna)
    {
        // Kept from before, to show after the refusal that the account is still the same.
        string id = IdOf(anna);
        await anna.Click("EditUser");
        await anna.Click("DeleteUser");
        await anna.Click("DialogNo");
        await anna.Wait(1);
        anna.Check("who says no keeps his account", IdOf(anna) == id && anna.Sees("DeleteUser"));
        await anna.Click("DeleteUser");
        await anna.Click("DialogYes");
        await anna.Until("the account is gone, with friends and name", () => TextOf(anna, "UserId") == "" && !anna.Sees("NicknameInput"));
        // Answers a second dialog, which follows the deletion and lets her sign in anew.
        await anna.Click("DialogYes");
        // The new user has a nickname from the start, and it must not be the deleted one's.
        await anna.Until("Anna begins as a new user", () => TextOf(anna, "UserId") != "" && TextOf(anna, "Nickname") is not ("" or "Anna"));
    }
}
