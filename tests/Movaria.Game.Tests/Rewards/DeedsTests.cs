/*
 * Drives a started game through deeds of many kinds and checks which achievements each group
 * grants. Some deeds go through the inventory, economy or performance objects, others are just
 * published as messages, as their features would do. Granted ids gather in one list, which the
 * local Expect compares and empties after each group, so the order of the groups matters: counts
 * carry on from one to the next, while an achievement may appear in one group only.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.Looks;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Progress.Goals;
using Movaria.Game.States;
using static Movaria.Game.Progress.Achievements.AchievementsId;

namespace Movaria.Game.Tests.Rewards;

/// <summary>What features tell of the player's deeds reaches the achievements, also those whose feature is still to come.</summary>
public sealed class DeedsTests
{
    [Fact]
    public void Deeds_of_all_kinds_reach_their_achievements_and_pay_for_milestones()
    {
        using var started = StartedGame.InGarage();
        var game = started.Host;
        var (world, messenger) = (game.World, game.Get<Messenger>());
        var inventory = world.Find<InventoryManager>()!;
        var granted = new List<AchievementsId>();
        // Both subscriptions must stand before the first deed, or grants and payments from the
        // cars would be missed.
        messenger.Subscribe(Topics.Achievements.ACHIEVEMENT_GRANTED, granted.Add);
        int money = 0;
        messenger.Subscribe(Topics.Economy.SOFT_CURRENCY_EARNED, amount => money += amount);

        foreach (var car in game.Get<CarsDatabase>().GetCarEntriesSingleplayer())
            inventory.AddCarToInventory(car.CarRepo.GetCarId());
        Expect(
            Unlocked_First_Car,
            Unlocked_3_Cars,
            Unlocked_5_Cars,
            Unlocked_10_Cars,
            Unlock_First_Supercar,
            Unlocked_First_Hypercar,
            Unlocked_Single_Seater,
            Unlocked_All_Cars
        );
        // The money heard so far must equal the rewards of the goals the cars have completed,
        // milestones and daily objectives together. ToList fixes the milestones at this moment,
        // before later deeds complete more of them.
        var goals = world.Find<MilestonesManager>()!.GetMilestones().Values.Where(goal => goal.IsCompleted).ToList();
        var objectives = world.Find<DailyObjectivesManager>()!.GetDailyObjectives().DailyObjectives.Values.Where(goal => goal.IsCompleted);
        Assert.Equal(3, goals.Count);
        Assert.Equal(goals.Concat<Goal>(objectives).Sum(goal => goal.MoneyReward), money);
        // A body kit can be owned as a car under its own id, and this grants a different
        // achievement from owning it as a part of "pip" below.
        inventory.AddCarToInventory("pip_Bodykit_1");
        Expect(Unlocked_A_Body_Kit);
        // However it was paid: alone, in a bundle, or with a car that another player has sold.
        inventory.AddCarPartToInventory("pip", "pip_Bodykit_1");
        Expect(Bought_First_Car_Customization_Element);

        // Each place on a car has something to buy.
        var places = game.Get<Assets>().Get<AchievementHolder>(AchievementHolder.Address).CarCustomization.SelectMany(info => info.Categories ?? []);
        foreach (string place in places)
            messenger.Publish(Topics.Customization.CAR_PART_BOUGHT, (place, "PaintBodyAnchor"));
        Expect(Bought_An_Element_In_Every_Exterior_Category, Bought_An_Element_In_Every_Interior_Category);
        // Vouchers may have paid for it; only money counts as spent.
        Repeat(1000, () => messenger.Publish(Topics.Customization.CAR_PART_BOUGHT, (AnchorNames.PAINT_ANCHOR, "PaintBodyAnchor")));
        Expect();
        var economy = world.Find<GameEconomyManager>()!;
        // The money must be there before the purchases, because this achievement follows what
        // BuyItem really spends, unlike the thousand messages above.
        economy.AddCurrency();
        Repeat(250, () => economy.BuyItem("PaintBodyAnchor"));
        Expect(Spend_More_Than_100k_On_Customization);

        var rig = world.Find<CarPerformanceManager>()!.Rig;
        foreach (var part in rig.InstalledEngine.EngineUpgrades)
        {
            // The tier is raised before the message goes out, so whoever hears it finds the part
            // already at its maximum.
            part.Upgrade(part.MaxTier);
            messenger.Publish(Topics.Performance.TUNING_PART_INCREASE, (part, rig.InstalledEngine));
        }

        messenger.Publish(Topics.Performance.ENGINE_EQUIPPED, rig.InstalledEngine);
        Expect(Bought_First_Performance_Upgrade, Maximized_A_Category, Fully_Upgraded_A_Car, Swaped_Engine_First_Time);

        var characters = game.Get<CharacterCustomizeManager>();
        foreach (var outfit in characters.GetOutfit("Male").Concat(characters.GetOutfit("Female")))
        {
            // The item is in the inventory before its purchase is announced. Colour is announced
            // only for outfits that can take it, and skin is left out.
            inventory.AddCharacterPartToInventory(outfit.Name);
            messenger.Publish(Topics.UI.CHARACTER_CUSTOMIZATION_BOUGHT_PRESSED, outfit.Category);
            if (outfit is { CanBeColored: true, Category: not OutfitCategory.Skin })
                messenger.Publish(Topics.Customization.CHARACTER_COLORED, outfit.Category);
        }

        foreach (var emote in game.Get<Assets>().Get<AnimationList>(AnimationList.Address).Animations)
            inventory.AddAnimationToInventory(emote.TriggerName);
        Expect(Change_Color_In_Every_Category, Unlocked_One_New_Item_In_Every_Category, Unlocked_All_Customization_Items, Unlocked_All_Dance_Moves);

        // A hundred repeats pass the steps at 1, 10, 25, 50 and 100 in one go. Walking adds 100
        // times 1, enough for Walk_100, and driving adds 10,000 times 1000, which is 10,000
        // thousands and just enough for Drive_10000.
        Repeat(100, () => messenger.Publish(Topics.Multiplayer.LOCAL_PLAYER_SPAWNED));
        Repeat(100, () => messenger.Publish(Topics.Multiplayer.DANCE, "Emote_Groove"));
        Repeat(100, () => messenger.Publish(Topics.Multiplayer.SHOW_EMOTE, "Emote_Wave"));
        Repeat(1, () => messenger.Publish(Topics.DragRace.DRAG_INVITATION_SENT));
        Repeat(1, () => messenger.Publish(Topics.DragRace.DRAG_INVITATION_ACCEPTED));
        Repeat(100, () => messenger.Publish(Topics.DragRace.DRAG_RACE_DONE, new DragRaceResults { Won = true }));
        Repeat(100, () => messenger.Publish(Topics.Character.DISTANCE_WALKED, 1f));
        Repeat(10_000, () => messenger.Publish(Topics.Car.DISTANCE_DRIVEN_CHANGED, 1000f));
        Expect(
            Joined_Multiplayer_Session,
            Danced_First_Time,
            Danced_10_Times,
            Danced_25_Times,
            Danced_100_Times,
            Emoted_First_Time,
            Emoted_10_Times,
            Emoted_25_Times,
            Emoted_100_Times,
            Sent_First_Invite_Dragrace,
            Accept_First_Dragrace_Invite,
            Won_First_Dragrace,
            Won_10_Drag_Races,
            Won_50_Drag_Races,
            Won_100_Drag_Races,
            Walk_10,
            Walk_50,
            Walk_100,
            Drive_100,
            Drive_250,
            Drive_500,
            Drive_1000,
            Drive_5000,
            Drive_10000
        );

        var level = LevelManager.Instance.GameStateConfiguration;
        foreach (var time in (DayTime[])[DayTime.Night, DayTime.Rain])
        {
            // The mission message doesn't tell the time of day or the weather, so the journey has
            // to be set first. Each flag value alone gives 25 missions at night, 25 in rain and 50
            // together, which reaches the highest step expected below.
            level.Play(new Journey { DayTime = time });
            Repeat(25, () => messenger.Publish(Topics.Mission.MISSION_COMPLETED, (Guid.Empty, true)));
            Repeat(25, () => messenger.Publish(Topics.Mission.MISSION_COMPLETED, (Guid.Empty, false)));
        }

        foreach (string track in (string[])["RaceTrack_01", "RaceTrack_02", "RaceTrack_03"])
        {
            // RACE_COMPLETED carries no track, so the level must already be on the right map,
            // while RECORD_BROKEN names its track itself.
            level.Play(new Journey { MapName = track });
            messenger.Publish(Topics.Racing.RACE_COMPLETED);
            messenger.Publish(Topics.Racing.RECORD_BROKEN, track);
        }

        Expect(
            Complete_5_Missions,
            Complete_10_Missions,
            Complete_20_Missions,
            Complete_50_Missions,
            Complete_25_Missions_In_Rain,
            Complete_25_Missions_At_Night,
            Completed_Every_Racetrack,
            Set_New_Record_On_Every_Racetrack
        );
        Assert.Empty(started.Complaints);

        // Order doesn't matter but number does, so an achievement granted twice fails. Without
        // arguments it demands that nothing was granted since the last call, and clearing the list
        // starts the next group.
        void Expect(params AchievementsId[] expected)
        {
            Assert.Equal(expected.Order(), granted.Order());
            granted.Clear();
        }

        static void Repeat(int times, Action deed)
        {
            for (int i = 0; i < times; i++)
                deed();
        }
    }
}
