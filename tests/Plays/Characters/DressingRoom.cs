/*
 * Plays several visits to the dressing room, each of which leaves behind what the next one needs.
 * The mouse buys the man a shirt and an emote, the keys change to the woman and try on shoes
 * without paying, the gamepad gives her another skin, and a special car brings its own driver for
 * a while. Look reads what is saved, Driver what stands in the garage. A ride then shows who was
 * kept, and ComeBack, handed out by NextDay, checks that it has all lasted.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cockpit;
using Movaria.Game.Economy;
using Movaria.Game.FreeRide;
using Movaria.Game.Garage.Dressing;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Results;
using Movaria.Game.Menus;
using Movaria.Game.Startup;
using Movaria.Plays.Cameras;
using Movaria.Plays.Garage;

namespace Movaria.Plays.Characters;

/// <summary>The driver is changed, dressed and taught to dance: by mouse, by keys and by gamepad. What isn't paid for doesn't stay.</summary>
internal sealed class DressingRoom : Play
{
    /// <summary>
    /// ComeBack isn't called by Run but relies on what Run has saved: the woman as driver and the
    /// man's polo shirt.
    /// </summary>
    public override Func<Player, Task> NextDay => ComeBack;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        // ByMouse compares with this same sum after the purchase. It asks only for less, so the
        // price of the shirt may change.
        GameEconomyManager.Instance.SetMoney(20_000);
        await player.Wait(1);
        await player.Picture("menu");
        await player.Click("Garage");
        await player.UntilInGarageScreen();

        await ByMouse(player);
        await ByKeys(player);
        await ByPad(player);
        await BesideASpecialCar(player);

        // The ride makes its driver from the saved choice, so this shows that the woman was kept,
        // and not the racing driver who came in between.
        await new FreeRideOpening { Car = "tumble" }.Open(player.Game);
        await player.SeeDriver();
        player.Check("the same person drives", player.Game.World.Find<CharacterPlacer>()!.Character is { CharacterName: "Female" });
    }

    private static async Task ByMouse(Player player)
    {
        await player.Click("CustomizeCharacter");
        await player.Until("the driver stands", () => player.Driver().Act == "StandingIdle", atMost: 60);
        await player.Wait(1.5f);
        await player.Picture("driver");
        await player.Click("Top");
        await player.SeePictures("Male_Top_Polo");
        await player.TryOn("Male_Top_Polo");
        await player.Click("Swatch0");
        // The shirt is already on the model, but Look reads the saved wardrobe, which mustn't have
        // it before it is paid for.
        player.Check("what is tried on isn't saved", !player.Look("Male").ContainsKey("Male_Top_Polo"));
        await player.Click("TuningButton");
        player.Check("the shirt is paid for", GameEconomyManager.Instance.GetMoney() < 20_000 && player.Look("Male").ContainsKey("Male_Top_Polo"));
        await player.Wait(0.6f);
        await player.Picture("applause");
        var shine = player.Find("SmoothnessSlider")!;
        await player.Drag(player.PlaceIn(shine), player.PlaceIn(shine, 1));
        // The value is read from the saved look right after the drag: for a shirt he owns, the
        // slider needs no further purchase.
        player.Check("it shines", player.Look("Male")["Male_Top_Polo"].Smoothness > 0.9f);
        // Read after the shirt is paid for, so that both clicks below can be compared with it. The
        // hoodie comes first: it makes the polo a real change again, and the polo is what he must
        // be wearing when ComeBack looks.
        int money = GameEconomyManager.Instance.GetMoney();
        foreach (string owned in (string[])["Male_Top_Hoodie", "Male_Top_Polo"])
        {
            await player.Click(owned);
            await player.Click("TuningButton");
            player.Check(
                "what is his already costs nothing",
                player.Look("Male").ContainsKey(owned) && GameEconomyManager.Instance.GetMoney() == money
            );
        }

        await player.Click("Emotes");
        await player.SeePictures("Emote_Cheer");
        await player.Click("Emote_Cheer");
        await player.Click("TuningButton");
        player.Check("the emote is his", InventoryManager.Instance.HasAnimation("Emote_Cheer"));
        await player.Click("Emote_Cheer");
        await player.Wait(0.6f);
        await player.Picture("cheer");
    }

    private static async Task ByKeys(Player player)
    {
        await player.Click("Hair");
        await player.Press(Key.E);
        // Her name alone isn't enough, as the builder can bear it before her body is complete.
        await player.Until("Maya comes", () => player.Driver().Builder is { CharacterName: "Female", IsSpawnComplete: true }, atMost: 60);
        await player.Wait(1.5f);
        await player.Picture("maya");
        // Down to the shoes, one further, and on.
        foreach (var key in (Key[])[Key.Down, Key.Down, Key.Down, Key.Enter, Key.Right, Key.Right, Key.Enter])
        {
            await player.Press(key);
            await player.Wait(0.3f);
        }

        // IsTryingOn tells that the shoes are only shown and not yet bought. Without this, the
        // check after leaving would also pass if the keys had reached nothing.
        player.Check("other shoes are on", player.Driver().Builder.OutfitController.IsTryingOn);
        await player.Wait(0.5f);
        await player.Picture("shoes");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);
        await player.UntilInGarageScreen();
        // The saved look still has the high-tops, and six entries in all show that the shoes she
        // tried on weren't added beside them.
        player.Check("they stay in the shop", player.Look("Female").ContainsKey("Female_Shoes_Hightops") && player.Look("Female").Count == 6);
        await player.Until("she sits down", () => player.Driver().Act == "SittingIdle", atMost: 5);
        await player.Picture("seated");
    }

    private static async Task ByPad(Player player)
    {
        await player.Wait(0.4f);
        // The focus is still on the button that led there.
        await player.Press(PadButton.South);
        // The type of the current screen is asked for, since the press works only if the focus was
        // kept on the right button.
        await player.Until("the dressing room is open", () => UIManager.Instance.CurrentScreen is CustomizeCharacterScreen, atMost: 3);
        await player.Wait(1);
        // The skin is free.
        foreach (var button in (PadButton[])[PadButton.Down, PadButton.Down, PadButton.Down, PadButton.Down, PadButton.Down, PadButton.South])
        {
            await player.Press(button);
            await player.Wait(0.2f);
        }

        foreach (var button in (PadButton[])[PadButton.Right, PadButton.Right, PadButton.South, PadButton.Up, PadButton.South])
        {
            await player.Press(button);
            await player.Wait(0.4f);
        }

        // Asks only that the old skin is gone from the saved look, so it doesn't matter which of
        // the other tiles the focus reached.
        player.Check("another skin is hers", !player.Look("Female").ContainsKey("Female_Skin_Olive"));
        await player.Picture("skin");
        await player.Press(PadButton.East);
        await player.Press(PadButton.East);
        await player.UntilInGarageScreen();
    }

    private static async Task BesideASpecialCar(Player player)
    {
        InventoryManager.Instance.AddCarToInventory("stallard-68");
        // The choice is published as a message, so no carousel has to be turned. The same message
        // with the ordinary car must bring the woman back at the end.
        player.Game.Get<Messenger>().Publish(Game.Topics.UI.CAROUSEL_CAR_SELECTED, "stallard-68");
        await player.Until("the racing driver comes with his car", () => player.Driver().Builder.CharacterName == "Race_Driver", atMost: 60);
        await player.Wait(2);
        await player.Picture("special");
        await player.Click("CustomizeCharacter");
        await player.Wait(2);
        await player.Picture("special-dressing");
        await player.Press(Key.Escape);
        await player.UntilInGarageScreen();
        player.Game.Get<Messenger>().Publish(Game.Topics.UI.CAROUSEL_CAR_SELECTED, "tumble");
        // The special car only lends its driver: the choice made in ByKeys has to survive his
        // visit.
        await player.Until("Maya is back", () => player.Driver().Builder.CharacterName == "Female", atMost: 20);
    }

    private static async Task ComeBack(Player player)
    {
        await player.Open<GarageOpening>();
        await player.Wait(2);
        // The name shows that the choice of driver has lasted. The shirt belongs to the man, who
        // isn't chosen now, and shows that looks are kept for each character.
        player.Check(
            "the next day she stands there as she was left",
            player.Driver().Builder.CharacterName == "Female" && player.Look("Male").ContainsKey("Male_Top_Polo")
        );
        await player.Picture("next-day");

        // A lesson is another way into a car than the free ride of the day before, and must seat
        // the same person.
        await new LessonOpening { Number = 2 }.Open(player.Game);
        await player.SeeDriver();
        player.Check("she is at the wheel again", player.Game.World.Find<CharacterPlacer>()!.Character is { CharacterName: "Female" });
        player.Game.World.Find<UIDriversLicense>()!.Show();
        await player.Wait(0.8f);
        await player.Picture("licence");
    }
}
