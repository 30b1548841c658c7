using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.Startup;

namespace Movaria.Plays.Profile;

/// <summary>Who plays alone sets nothing up: every online button answers at once, from the game itself.</summary>
internal sealed class WithoutServer : Play
{
    private const float AtOnce = 0.3f;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        var friends = player.Game.Get<FriendsModuleRefs>();
        await player.Until("he is signed in", () => friends.IsSignedIn, AtOnce);

        await player.Click("TopFriends");
        await player.Click("Search");
        await player.Type("anna");
        await player.Click("Find");
        await player.Until(
            "nobody else is here",
            () => player.Shown().OfType<Label>().Any(label => label.Text == Words("FRIENDS_NOT_FOUND")),
            AtOnce
        );
        await player.Picture("friends");
        player.Check("nobody is asked to invite somebody who couldn't come", !player.Sees("SendInvite"));
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);

        await player.Click("TopProfile");
        await player.Click("Save");
        await player.Until("a copy is saved", () => Says("BACKUP_SAVED"), AtOnce);
        await player.Click("Load");
        await player.Click("PopupYes");
        await player.Until("and loaded", () => Says("BACKUP_LOADED"), 1);
        await player.Wait(1);
        await player.Click("Delete");
        await player.Click("PopupYes");
        await player.Until("the account can be deleted", () => Says("ACCOUNT_DELETED"), AtOnce);

        bool Says(string key) => player.Find("Result") is Label result && result.Text == Words(key);

        string Words(string key) => player.Game.Get<Strings>().Get(key);
    }
}
