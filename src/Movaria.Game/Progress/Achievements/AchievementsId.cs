/*
 * Names each achievement, as the key that ties its definition, its saved progress and the method
 * that counts towards it together. The numbers in the names are labels only: the sum to reach
 * comes from the Goal of the matching AchievementInfo. A new member does nothing until a
 * definition has it and a method of AchievementsManager passes it on.
 */
using System.Text.Json.Serialization;

namespace Movaria.Game.Progress.Achievements;

/// <summary>Saves know an achievement by its name here: never change one.</summary>
[JsonConverter(typeof(JsonStringEnumConverter))]
public enum AchievementsId
{
    Complete_5_Missions,
    Complete_10_Missions,
    Complete_20_Missions,
    Complete_50_Missions,

    /// <summary>
    /// Counted in kilometres, all six from the same call, each with its own sum.
    /// </summary>
    Drive_100,
    Drive_250,
    Drive_500,
    Drive_1000,
    Drive_5000,
    Drive_10000,

    Complete_25_Missions_In_Rain,
    Complete_25_Missions_At_Night,
    Complete_25_Missions_In_Manual,

    Unlocked_First_Car,
    Unlocked_3_Cars,
    Unlocked_5_Cars,
    Unlocked_10_Cars,
    Unlock_First_Supercar,
    Unlocked_First_Hypercar,
    Unlocked_All_Cars,
    Unlocked_Single_Seater,

    /// <summary>
    /// This one and the next are ticked off category by category; the two after them add up a
    /// number.
    /// </summary>
    Change_Color_In_Every_Category,
    Unlocked_One_New_Item_In_Every_Category,
    Unlocked_All_Customization_Items,
    Unlocked_All_Dance_Moves,

    Bought_First_Car_Customization_Element,
    Bought_An_Element_In_Every_Exterior_Category,
    Bought_An_Element_In_Every_Interior_Category,
    Unlocked_A_Body_Kit,
    Spend_More_Than_100k_On_Customization,

    Bought_First_Performance_Upgrade,
    Maximized_A_Category,
    Fully_Upgraded_A_Car,
    Swaped_Engine_First_Time,

    /// <summary>
    /// Both tracks achievements go by map name, one category for each map.
    /// </summary>
    Completed_Every_Racetrack,
    Set_New_Record_On_Every_Racetrack,

    Joined_Multiplayer_Session,
    Added_First_Friend,
    Added_5_Friends,
    Added_10_Friends,
    Added_50_Friends,
    Accepted_First_Friend_Invite,
    Sent_First_Invite_Dragrace,
    Accept_First_Dragrace_Invite,
    Won_First_Dragrace,
    Won_10_Drag_Races,
    Won_50_Drag_Races,
    Won_100_Drag_Races,
    Drive_Multiplayer_50,
    Drive_Multiplayer_100,
    Drive_Multiplayer_250,
    Drive_Multiplayer_500,
    Drive_Multiplayer_1000,
    Danced_First_Time,
    Danced_10_Times,
    Danced_25_Times,
    Danced_100_Times,
    Emoted_First_Time,
    Emoted_10_Times,
    Emoted_25_Times,
    Emoted_100_Times,

    Walk_10,
    Walk_50,
    Walk_100,
}
