/*
 * Translates what the player does into the achievements it counts for. Each method only picks the
 * ids and hands them to UpdateNumberProgress, which adds an amount to a sum, or to
 * UpdateCategoryProgress, which ticks off one named category. Goals and categories aren't known
 * here; they come from the saved achievements. Amounts are added to what is there, so callers pass
 * what is new, not a total: three cars unlocked one by one are three calls with 1.
 */
using static Movaria.Game.Progress.Achievements.AchievementsId;

namespace Movaria.Game.Progress.Achievements;

// One method for each kind of deed. Whoever lets the player do it calls it; distances are in kilometres.
public sealed partial class AchievementsManager
{
    /// <param name="inManual">The player has changed gears himself.</param>
    public void CompleteMissions(double amount, bool inRain, bool atNight, bool inManual)
    {
        // Each of the four keeps its own sum, so one mission moves them all, and those already
        // granted are passed over.
        UpdateNumberProgress(amount, Complete_5_Missions, Complete_10_Missions, Complete_20_Missions, Complete_50_Missions);
        // The three conditions are independent: a mission at night in the rain with manual gears
        // counts for all three, besides the general ones.
        if (inRain)
            UpdateNumberProgress(amount, Complete_25_Missions_In_Rain);
        if (atNight)
            UpdateNumberProgress(amount, Complete_25_Missions_At_Night);
        if (inManual)
            UpdateNumberProgress(amount, Complete_25_Missions_In_Manual);
    }

    /// <summary>
    /// DistanceCounter publishes metres, so its value must be divided by 1000 first: 250 m is 0.25
    /// here.
    /// </summary>
    public void DistanceDriven(double distance) =>
        UpdateNumberProgress(distance, Drive_100, Drive_250, Drive_500, Drive_1000, Drive_5000, Drive_10000);

    /// <summary>
    /// Kilometres on foot, kept apart from those driven.
    /// </summary>
    public void Walk(double distance) => UpdateNumberProgress(distance, Walk_10, Walk_50, Walk_100);

    // Cars

    public void UnlockCars(double amount) => UpdateNumberProgress(amount, Unlocked_First_Car, Unlocked_3_Cars, Unlocked_5_Cars, Unlocked_10_Cars);

    /// <summary>
    /// Doesn't touch the sums of UnlockCars; a supercar that should count as a car as well needs
    /// both calls.
    /// </summary>
    public void UnlockFirstSupercar(double amount) => UpdateNumberProgress(amount, Unlock_First_Supercar);

    public void UnlockFirstHypercar(double amount) => UpdateNumberProgress(amount, Unlocked_First_Hypercar);

    /// <summary>
    /// Granted once the amounts add up to the goal stored with the achievement, which is not raised
    /// when the definition's goal later grows.
    /// </summary>
    public void UnlockAllCars(double amount) => UpdateNumberProgress(amount, Unlocked_All_Cars);

    public void UnlockSingleSeater(double amount) => UpdateNumberProgress(amount, Unlocked_Single_Seater);

    // Looks

    public void BoughtFirstCarItem(double amount) => UpdateNumberProgress(amount, Bought_First_Car_Customization_Element);

    /// <param name="anchorId">Where on the car it is.</param>
    public void BoughtExteriorCarItemFromEveryCategory(string anchorId) =>
        UpdateCategoryProgress(anchorId, Bought_An_Element_In_Every_Exterior_Category);

    /// <inheritdoc cref="BoughtExteriorCarItemFromEveryCategory"/>
    public void BoughtInteriorCarItemFromEveryCategory(string anchorId) =>
        UpdateCategoryProgress(anchorId, Bought_An_Element_In_Every_Interior_Category);

    /// <summary>
    /// Adds to the body kit's achievement alone; the one for buying in every exterior category
    /// needs its own call with the anchor.
    /// </summary>
    public void BoughtBodyKit(double amount) => UpdateNumberProgress(amount, Unlocked_A_Body_Kit);

    /// <param name="price">In money; coins don't count.</param>
    public void Spend100kOnCustomizations(double price) => UpdateNumberProgress(price, Spend_More_Than_100k_On_Customization);

    // Performance

    public void BoughtFirstPerformance(double amount) => UpdateNumberProgress(amount, Bought_First_Performance_Upgrade);

    /// <summary>A part has its last tier.</summary>
    public void MaximizedPerformanceCategory(double amount) => UpdateNumberProgress(amount, Maximized_A_Category);

    /// <summary>
    /// Goes to Fully_Upgraded_A_Car, while a single part at its last tier goes through
    /// MaximizedPerformanceCategory.
    /// </summary>
    public void FullyUpgradedEngine(double amount) => UpdateNumberProgress(amount, Fully_Upgraded_A_Car);

    public void SwapedEngine(double amount) => UpdateNumberProgress(amount, Swaped_Engine_First_Time);

    // The driver

    /// <param name="category">The name of the category of clothes.</param>
    public void ColorEveryCategory(string category) => UpdateCategoryProgress(category, Change_Color_In_Every_Category);

    /// <inheritdoc cref="ColorEveryCategory"/>
    public void BoughtCharacterItemInEveryCategory(string category) => UpdateCategoryProgress(category, Unlocked_One_New_Item_In_Every_Category);

    /// <summary>
    /// A sum, unlike the two methods above, which want a category name.
    /// </summary>
    public void BoughtAllCharacterItems(double amount) => UpdateNumberProgress(amount, Unlocked_All_Customization_Items);

    public void BoughtAllAnimations(double amount) => UpdateNumberProgress(amount, Unlocked_All_Dance_Moves);

    // Race tracks

    public void CompletedAllRacetrack(string mapName) => UpdateCategoryProgress(mapName, Completed_Every_Racetrack);

    /// <summary>
    /// The name must match a stored category exactly, or nothing is ticked off. A second record on
    /// the same map changes nothing.
    /// </summary>
    public void SetNewRacetrackRecord(string mapName) => UpdateCategoryProgress(mapName, Set_New_Record_On_Every_Racetrack);

    // With others

    public void JoinedMultiplayerSessionForTheFirstTime(double amount) => UpdateNumberProgress(amount, Joined_Multiplayer_Session);

    /// <summary>
    /// Has sums of its own and leaves those of DistanceDriven alone, so a kilometre counts for both
    /// only if both are called. Kilometres here too.
    /// </summary>
    public void DriveInMultiplayer(double distance) =>
        UpdateNumberProgress(
            distance,
            Drive_Multiplayer_50,
            Drive_Multiplayer_100,
            Drive_Multiplayer_250,
            Drive_Multiplayer_500,
            Drive_Multiplayer_1000
        );

    /// <summary>
    /// With goals of 1, 5, 10 and 50, the fifth call with 1 grants the second achievement while the
    /// last two stand at 5.
    /// </summary>
    public void AddFriend(double amount) => UpdateNumberProgress(amount, Added_First_Friend, Added_5_Friends, Added_10_Friends, Added_50_Friends);

    public void AcceptedFirstFriendInvite(double amount) => UpdateNumberProgress(amount, Accepted_First_Friend_Invite);

    public void SendDragInvitation(double amount) => UpdateNumberProgress(amount, Sent_First_Invite_Dragrace);

    public void AcceptDragInvitation(double amount) => UpdateNumberProgress(amount, Accept_First_Dragrace_Invite);

    /// <summary>
    /// The first win and the longer series are fed together, so a win needs just this one call.
    /// </summary>
    public void WinDragRace(double amount) =>
        UpdateNumberProgress(amount, Won_First_Dragrace, Won_10_Drag_Races, Won_50_Drag_Races, Won_100_Drag_Races);

    public void Danced(double amount) => UpdateNumberProgress(amount, Danced_First_Time, Danced_10_Times, Danced_25_Times, Danced_100_Times);

    public void Emote(double amount) => UpdateNumberProgress(amount, Emoted_First_Time, Emoted_10_Times, Emoted_25_Times, Emoted_100_Times);
}
