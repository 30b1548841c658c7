using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters;
using Movaria.Game.Cockpit;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.Voice;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Multiplayer;

// The friend gets out of his car, and the player watches.
internal sealed partial class Together
{
    private const string GuestCharacter = "Female",
        GuestJacket = "Female_Top_RacingJacket";

    private static readonly StoredColor StoredRed = new(0.8f, 0.1f, 0.1f, 1);

    private static void Dress(Player guest)
    {
        var customization = guest.Game.Get<CharacterCustomizeManager>();
        customization.GetCurrentCharactersCustomization().CharacterName = GuestCharacter;
        var look = customization.GetCustomizeDictionary(GuestCharacter);
        look.Remove(look.Keys.First(outfit => outfit.Contains("_Top_")));
        look[GuestJacket] = new CustomizeData.MaterialData { _R_Color = StoredRed, _G_Color = StoredRed };
    }

    private static async Task MeetOnFoot(Player player, Player friend)
    {
        var seat = CarIn(player)!.Object.GetInChildren<CharacterPlacer>()!;
        player.Check("the friend's own character sits in his car", seat.Character?.CharacterName == GuestCharacter);
        await friend.Does(async guest =>
        {
            await guest.Press(DrivingAction.GetInOrOut);
            await guest.Until("the friend is out of his car", () => LevelManager.Instance.Walker is not null);
            guest.Hold(Key.D);
            await guest.Wait(1);
            guest.Release(Key.D);
        });
        await player.Until("the player sees him", () => player.Game.World.Find<RemoteCharacter>() is { IsShown: true });
        player.Check("nobody sits in his car any more", !seat.IsSeatTaken);
        var body = player.Game.World.Find<RemoteCharacter>()!;
        await player.Until("he is dressed", () => body.Figure!.Builder.IsSpawnComplete);
        player.Check(
            "in his own clothes",
            body.Figure!.Builder.CharacterName == GuestCharacter && body.Figure.Builder.OutfitController.ContainsOutfit(GuestJacket)
        );
        await friend.Does(async guest => guest.Hold(Key.W));
        await player.Wait(0.5f);
        await player.PictureFrom(body.Transform.ToWorld(new Vector3(-1.5f, 1.6f, 3.5f)), body.Transform.ToWorld(Vector3.UnitY), "friend-walks");
        await friend.Does(async guest =>
        {
            await guest.Picture("walks");
            guest.Release(Key.W);
            await guest.Press(Key.Space);
            await guest.Wait(0.3f);
        });
        player.Check($"he jumps ({body.Transform.Position.Y - player.Car.Transform.Position.Y:0.0} m)", !body.Figure.Grounded);
        await player.PictureFrom(body.Transform.ToWorld(new Vector3(-1.5f, 1.6f, 3.5f)), body.Transform.ToWorld(Vector3.UnitY), "friend-jumps");
        await player.Wait(1);
        var truth = await WalkerOf(friend);
        player.Check(
            $"he is where he really is ({Vector3.Distance(truth, body.Transform.Position):0.00} m off)",
            Vector3.Distance(truth, body.Transform.Position) < 0.3f
        );
        await player.Picture("friend-on-foot");
        await ShowFeelings(player, friend, body);
    }

    /// <summary>What only company needs takes no button from the belt.</summary>
    private static async Task UseGamepad(Player player)
    {
        bool wasOn = LevelManager.Instance.VehicleControllerManager.SeatbeltOn;
        await player.PressOnPad(DrivingAction.SeatBelt);
        player.Check("the belt has its button on the gamepad", LevelManager.Instance.VehicleControllerManager.SeatbeltOn != wasOn);
        player.Hold(PadButton.RightStick);
        await player.Until("while another one is held, he talks", () => player.Game.Get<VoiceChat>().IsTransmitting, atMost: 1);
        player.Release(PadButton.RightStick);
    }

    /// <summary>The player shows an emoji over his car, the friend dances beside his.</summary>
    private static async Task ShowFeelings(Player player, Player friend, RemoteCharacter body)
    {
        await UseGamepad(player);
        await player.PressOnPad(DrivingAction.Emotes);
        await player.Until("there is a wheel of emojis", () => player.Sees("Emoji4"));
        player.Check("but none of emotes at the wheel of a car", !player.Sees("Emote_Cheer"));
        await player.Wait(0.5f);
        await TurnWheel(player);
        await player.Click("Emoji4");
        await friend.Does(async guest =>
        {
            await guest.Press(DrivingAction.Emotes);
            await guest.Until("on foot there are emotes as well", () => guest.Sees("Emote_Cheer"));
            await guest.Wait(1.5f);
            await guest.Picture("wheels");
            await guest.Click("Emote_Cheer");
            await guest.Wait(0.3f);
            guest.Check("an emote that isn't his does nothing", guest.Sees("Emote_Cheer"));
            await guest.Click("Emote_Wave");
            await guest.Wait(0.8f);
            await guest.Picture("waves");
        });
        player.Check("the player sees him wave", body.Figure!.Act == "Emote_Wave");
        await player.Picture("friend-waves");
    }

    private static async Task TurnWheel(Player player)
    {
        var (first, fourth) = (PlaceOf("Emoji0"), PlaceOf("Emoji3"));
        await player.Drag(first, fourth);
        player.Check("dragged by a picture, the wheel turns", Vector2.Distance(PlaceOf("Emoji0"), first) > 20);
        await player.Wait(1);
        var rest = PlaceOf("Emoji0");
        await player.TurnWheel(-2);
        await player.Wait(0.2f);
        player.Check("the mouse wheel turns it, too", Vector2.Distance(PlaceOf("Emoji0"), rest) > 5);
        await player.Wait(1);
        rest = PlaceOf("Emoji0");
        player.Move(PadAxis.RightX, 0.8f);
        await player.Wait(0.3f);
        player.Move(PadAxis.RightX, 0);
        player.Check("and so does the gamepad's stick", Vector2.Distance(PlaceOf("Emoji0"), rest) > 5);
        await player.Wait(1);

        Vector2 PlaceOf(string name) => player.PlaceIn(player.Find(name)!);
    }

    private static async Task<Vector3> WalkerOf(Player friend)
    {
        var place = Vector3.Zero;
        await friend.Does(async _ => place = LevelManager.Instance.Walker!.Transform.Position);
        return place;
    }
}
