/*
 * Damages, locks and blocks the save files in turn, and checks that the game says so and keeps its
 * data. Two background sessions first fill the folder, and the running game then starts on it. The
 * steps build on each other: the second session's extra write makes the previous copy from which
 * the damaged file is restored, and the later sums count on the restored money.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Options;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.Texts;

namespace Movaria.Plays.Saving;

/// <summary>Two earlier sessions in the same folder, then one in which all goes wrong that can go wrong with saves.</summary>
internal sealed class NothingIsLost : Play
{
    public override async Task Run(Player player)
    {
        string folder = player.SaveFolder;
        await player.InSession(folder, ChangeAndBuy);
        player.Check("a second session finds settings, language, money and car", await player.InSession(folder, FindAllAgain));

        player.ExpectInLog("Damaged saved data, Restored: EconomyData");
        player.ExpectInLog("The saved data can't be opened");
        // Text that breaks off in the middle, as after an interrupted write. Only the current file
        // is hit, so the previous copy can stand in.
        File.WriteAllText(Path.Combine(folder, "EconomyData.json"), "{ \"Vers");
        Task start;
        using (File.Open(Path.Combine(folder, "InventoryData.json"), FileMode.Open, FileAccess.Read, FileShare.None))
        {
            // Not awaited yet: the start waits for an answer to its question, which comes only
            // further down.
            start = player.Open<StartOpening>();
            await player.Until("a locked file stops the start with a question", () => player.Sees("SaveTryAgain"));
            await player.Wait(1);
            await player.Picture("locked");
        }

        // Pressed after the block has released the file, so that the new attempt can open it.
        await player.Press(Key.Enter);
        await start;
        await Read(player, "SAVE_RESTORED", "restored");
        player.Check("the previous copy has the money", GameEconomyManager.Instance.GetMoney() == 8_500);
        player.Check("the car is still there", InventoryManager.Instance.HasCar("pip"));
        player.Check("the game speaks German", player.Game.Get<Strings>().Locale == "de");

        player.ExpectInLog("The data could not be saved");
        // A directory with this name prevents a file from being created there, which makes the
        // write fail without touching the existing save.
        var obstacle = Directory.CreateDirectory(Path.Combine(folder, "EconomyData.json.new"));
        GameEconomyManager.Instance.AddMoney(100);
        await Read(player, "SAVE_FAILED", "not-saved");
        GameEconomyManager.Instance.AddMoney(100);
        await player.Wait(1);
        // Read has closed the first message, so any popup seen now would be a second one.
        player.Check("a failing disk is mentioned only once", !player.Sees("PopupMessage"));

        obstacle.Delete();
        PersistentDataManager.Instance.SaveData();
        await player.Until("the next flush makes up for it", () => !player.Game.Get<SaveManager>().HasFailedToWrite);
        // 8,500 and twice 100: both sums were added while writing failed, and one successful flush
        // has to bring both.
        player.Check("the money is on disk", File.ReadAllText(Path.Combine(folder, "EconomyData.json")).Contains("8700"));
    }

    private static bool ChangeAndBuy(GameHost game)
    {
        SettingsManager.Instance.GetCurrentSettings().MusicVolume = 0.25f;
        game.Get<LocalizationSelector>().ChangeLocale("de");
        GameEconomyManager.Instance.AddMoney(2_500);
        GameEconomyManager.Instance.BuyItem("pip", () => InventoryManager.Instance.AddCarToInventory("pip"));
        return true;
    }

    private static bool FindAllAgain(GameHost game)
    {
        // 0.25 has an exact binary form, so it can be compared without a tolerance after its way
        // through the file.
        bool isThere =
            SettingsManager.Instance.GetCurrentSettings() is { MusicVolume: 0.25f, Language: (int)LanguageType.GERMAN }
            && game.Get<Strings>().Locale == "de"
            && GameEconomyManager.Instance.GetMoney() == 8_500
            && InventoryManager.Instance.HasCar("pip");
        // One more write, so that the previous copy holds the purchase.
        GameEconomyManager.Instance.AddCoins(1);
        return isThere;
    }

    /// <summary>
    /// Compares the whole text, folder included, so no other popup will do, and closes it to leave
    /// the screen free for the next check.
    /// </summary>
    private static async Task Read(Player player, string key, string picture)
    {
        await player.Until($"the player is told: {picture}", () =>
            player.Find("PopupMessage") is Label message && message.Text == Localized.Text(key, player.SaveFolder)
        );
        await player.Wait(1);
        await player.Picture(picture);
        await player.Click("PopupYes");
    }
}
