/*
 * Describes the sample's two scenes as builder methods and registers them under their names. The
 * root scene is loaded first; its GameRoot signs the user in, loads the main scene beside it and
 * then unloads the root. The shared panels and GameRoot outlive that, because both ask to be kept
 * across scenes. The main scene makes its panels by hand, puts them on objects and arranges their
 * views on one screen.
 */
using Movaria.Sample.Friends;
using Movaria.Sample.GameStates;
using Movaria.Sample.Profile;
using Movaria.Sample.Rooms;
using Movaria.Sample.Shared;

namespace Movaria.Sample.Start;

/// <summary>The first scene starts the services, the main one shows what they do.</summary>
public static class SampleScenes
{
    /// <summary>
    /// GameRoot takes these as its defaults and compares them with the names of loaded scenes, to
    /// see whether the main one is there and which one to unload.
    /// </summary>
    public const string Root = "Root",
        Main = "Main";

    public static void AddTo(Assets assets)
    {
        assets.Add<SceneBuilder>(Root, BuildRoot);
        assets.Add<SceneBuilder>(Main, BuildMain);
    }

    /// <summary>
    /// GameRoot later looks for the SplashPanel to hide it, and for the ErrorPanel of the
    /// GenericUIWrapper if the sign-in has failed.
    /// </summary>
    private static Task BuildRoot(Scene scene, CancellationToken cancel)
    {
        scene.Create("Splash").Add<SplashPanel>();
        scene.Create("Shared panels").Add<GenericUIWrapper>();
        scene.Create("Game root").Add<GameRoot>();
        return Task.CompletedTask;
    }

    private static Task BuildMain(Scene scene, CancellationToken cancel)
    {
        // Panels get each other through their constructors, so each is made after those it needs:
        // friends before invitedBy, and invitedBy before invite.
        var avatars = GameHost.Current.Get<AvatarSettings>();
        var editUser = new EditUserPanel(avatars);
        var user = new UserPanel(editUser);
        var room = new MultiplayerPanel();
        var friends = new FriendsPanel(room);
        var requests = new FriendRequestsPanel(friends);
        var invitedBy = new FriendInviteByPanel(friends, avatars);
        var invite = new InviteFriendPanel(invitedBy);
        var game = new GamePanel();
        var footer = new FooterPanel();

        var home = scene.Create("Main");
        // This only gives the panels their objects. Their views come onto the screen further down,
        // in the columns.
        foreach (var panel in (SamplePanel[])[user, room, friends, requests, invite, footer])
            home.AddChild(panel.GetType().Name).Add(panel);
        // Popups aren't part of the columns: Put gives each a Screen of its own.
        foreach (var popup in (PopupPanel[])[editUser, game, invitedBy, new MultiplayerInviteByPanel(room, avatars)])
            GenericUIWrapper.Put(home, popup);

        var badges = new Row(Space.S)
        {
            new BadgeButton("Game", Symbol.Layers, game).Named("GameBadge"),
            // These features have no panels yet.
            new BadgeButton("Shop", Symbol.CartOutline),
            new BadgeButton("Inventory", Symbol.TreasureChest),
            new BadgeButton("Garage", Symbol.GarageVariant),
            new BadgeButton("Events", Symbol.FlagCheckered),
        };
        var columns = new Row(Space.M)
        {
            friends.View.Grows(1.3f),
            new Column(Space.M) { requests.View.Grows(), room.View }.Grows(),
            invite.View.Grows(),
        };
        var screen = Plates
            .Ground(Palette.Asphalt)
            .Holding(new Column(Space.M) { user.View, columns.Grows(), new Row(Space.M) { footer.View.Grows(), badges }.Packs(Align.Center) })
            .Pad(Space.L);
        home.Add(new Screen { Content = screen });
        return Task.CompletedTask;
    }
}
