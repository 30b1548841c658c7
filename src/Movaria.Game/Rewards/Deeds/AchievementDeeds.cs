/*
 * Turns messages and events from the whole game into progress of achievements. OnCreated looks up
 * the managers and then connects each topic to a small handler, which filters or converts what it
 * hears and calls the achievements manager. Most handlers keep nothing; the exception is a flag
 * about the gearbox, which driving sets, the start of a level clears and a passed lesson reads.
 * Handlers for complete collections compare a catalogue with the inventory at each purchase
 * instead of counting.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Looks.Customize.States;
using Movaria.Game.Online.Friends;
using Movaria.Game.Progress;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Rewards.Deeds;

/// <summary>Hears what the player does anywhere in the game, and knows which achievements that counts towards.</summary>
public sealed class AchievementDeeds : Component
{
    [Inject]
    private CarsDatabase _catalogue;

    [Inject]
    private CharacterCustomizeManager _characters;

    [Inject]
    private FriendsModuleRefs _friends;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private Assets _assets;

    private AchievementsManager _achievements = null!;
    private InventoryManager _inventory = null!;
    /// <summary>
    /// Once set, it stays set until the next level begins. A player who drives a stretch in
    /// automatic and changes to manual before the finish therefore doesn't pass the lesson "in
    /// manual".
    /// </summary>
    private bool _hasDrivenInAutomatic;

    /// <summary>
    /// Null while the player has no living car; comparisons with it are then false, so neither
    /// gearbox is assumed.
    /// </summary>
    private static VehicleTransmission? Gearbox => LevelManager.Instance.PlayerCar.Alive?.Transmission;

    protected override void OnCreated()
    {
        // Must come before the Listen calls: the handler for broken records is a method of this
        // very instance, bound when it is passed on.
        _achievements = World.Find<AchievementsManager>()!;
        _inventory = World.Find<InventoryManager>()!;

        Listen(Topics.Level.LEVEL_INIT_COMPLETE, OnLevelBegun);
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, OnLevelBegun);
        Listen(Topics.Mission.MISSION_COMPLETED, OnLessonPassed, lesson => lesson.Success);
        Listen(Topics.Car.DISTANCE_DRIVEN_CHANGED, OnDriven);
        Listen(Topics.Character.DISTANCE_WALKED, OnWalked);
        Listen(Topics.Racing.RACE_COMPLETED, OnRaceFinished);
        Listen(Topics.Racing.RECORD_BROKEN, _achievements.SetNewRacetrackRecord);

        Listen(Topics.Garage.CAR_BOUGHT, OnCarBought);
        Listen(Topics.Garage.CAR_PART_ADDED, _ => _achievements.BoughtFirstCarItem(1));
        Listen(Topics.Customization.CAR_PART_BOUGHT, OnLookBought);
        Listen(Topics.Economy.ITEM_BOUGHT, OnPaid);
        Listen(Topics.Performance.TUNING_PART_INCREASE, OnPerformanceBought);
        Listen(Topics.Performance.ENGINE_EQUIPPED, OnEngineSwapped);

        Listen(Topics.Customization.CHARACTER_COLORED, OnClothesColored);
        Listen(Topics.UI.CHARACTER_CUSTOMIZATION_BOUGHT_PRESSED, OnClothesBought);
        Listen(Topics.Garage.EMOTE_BOUGHT, OnEmoteBought);

        // These are plain events and not topics, so OnDestroyed has to remove the same two
        // handlers.
        _friends.OnInviteSent += OnFriendAsked;
        _friends.OnInviteAccepted += OnFriendAccepted;
        Listen(Topics.Multiplayer.LOCAL_PLAYER_SPAWNED, OnSessionJoined);
        Listen(Topics.Multiplayer.DANCE, OnDanced);
        Listen(Topics.Multiplayer.SHOW_EMOTE, OnEmoteShown);
        Listen(Topics.DragRace.DRAG_INVITATION_SENT, OnDragInvitationSent);
        Listen(Topics.DragRace.DRAG_INVITATION_ACCEPTED, OnDragInvitationAccepted);
        Listen(Topics.DragRace.DRAG_RACE_DONE, OnDragRaceWon, race => race.Won);
    }

    protected override void OnDestroyed()
    {
        // Without this the events would keep a reference to the destroyed component and go on
        // counting for it.
        _friends.OnInviteSent -= OnFriendAsked;
        _friends.OnInviteAccepted -= OnFriendAccepted;
    }

    private void OnLevelBegun() => _hasDrivenInAutomatic = false;

    /// <summary>
    /// Rain and night are read from the level at the moment of passing. Manual needs two things: no
    /// automatic noticed since the level began, and a manual gearbox now. Without a living car it
    /// is false.
    /// </summary>
    private void OnLessonPassed((Guid, bool) lesson)
    {
        var level = LevelManager.Instance;
        _achievements.CompleteMissions(
            1,
            inRain: level.IsRaining(),
            atNight: level.GameStateConfiguration.DayTime == DayTime.Night,
            inManual: !_hasDrivenInAutomatic && Gearbox?.Type == TransmissionType.Manual
        );
    }

    /// <summary>
    /// The distance arrives in metres and is counted in kilometres: 250 becomes 0.25. In
    /// multiplayer the same stretch counts twice, once in general and once for driving with others.
    /// </summary>
    private void OnDriven(float metres)
    {
        _hasDrivenInAutomatic |= Gearbox?.Type == TransmissionType.Automatic;
        _achievements.DistanceDriven(metres / 1000d);
        if (GameStateManager.Mode?.ID == GameStateID.Multiplayer)
            _achievements.DriveInMultiplayer(metres / 1000d);
    }

    private void OnWalked(float kilometres) => _achievements.Walk(kilometres);

    /// <summary>
    /// Called after each finished race, whatever the name of the achievement's method suggests. It
    /// passes only the name of the map, so telling the tracks apart is up to the manager.
    /// </summary>
    private void OnRaceFinished() => _achievements.CompletedAllRacetrack(LevelManager.Instance.GameStateConfiguration.MapName);

    private void OnCarBought(string id)
    {
        // Body kits are announced on the same topic as cars. They leave here, so that they count
        // neither as a car nor towards the categories below.
        if (CarsManager.IsBodyKit(id))
        {
            _achievements.BoughtBodyKit(1);
            return;
        }

        _achievements.UnlockCars(1);
        var car = _catalogue.FindEntry(id)!.CarRepo;
        if (car.GetCarCategory() == CarCategory.Supercar)
            _achievements.UnlockFirstSupercar(1);
        if (car.GetCarCategory() == CarCategory.Hypercar)
            _achievements.UnlockFirstHypercar(1);
        // Independent of the category, so one purchase can count as a car, as a hypercar and as a
        // single-seater.
        if (car.Design.SingleSeater)
            _achievements.UnlockSingleSeater(1);
        // Relies on the new car being in the inventory already when the topic is heard; otherwise
        // the purchase that completes the collection would go unnoticed. Only the single-player
        // entries are needed.
        if (_catalogue.GetCarEntriesSingleplayer().All(entry => _inventory.HasCar(entry.CarRepo.GetCarId())))
            _achievements.UnlockAllCars(1);
    }

    /// <summary>
    /// Both achievements get the anchor, as nothing here sorts it into exterior or interior. The
    /// part itself plays no role.
    /// </summary>
    private void OnLookBought((string AnchorId, string PartId) part)
    {
        Log.Info(part.AnchorId);
        _achievements.BoughtExteriorCarItemFromEveryCategory(part.AnchorId);
        _achievements.BoughtInteriorCarItemFromEveryCategory(part.AnchorId);
    }

    /// <summary>Parts and paint, but no plates and no whole cars. What vouchers have paid for isn't among it.</summary>
    private void OnPaid(Purchase purchase)
    {
        // The subcategory is a text, so it is compared with the names of the enum's members. A
        // purchase in another subcategory never reaches the sum.
        bool isLook =
            purchase.Subcategory
            is nameof(ItemSubcategory.ExteriorCustomization)
                or nameof(ItemSubcategory.InteriorCustomization)
                or nameof(ItemSubcategory.BodyKit);
        // Each condition must hold. 500 of soft currency for an exterior part without a sink adds
        // 500; the same part paid with hard currency, or with any sink set, adds nothing.
        if (isLook && purchase is { Sink: null, Currency: CurrencyType.Soft, Item: not LicensePlateState.LICENSE_PLATE_ITEM_ID })
            _achievements.Spend100kOnCustomizations(purchase.Amount);
    }

    private void OnPerformanceBought((CarPart Part, CarEngine Engine) bought)
    {
        _achievements.BoughtFirstPerformance(1);
        // Both checks look at the state after the purchase, so the last step of a part can count
        // for all three achievements at once.
        if (bought.Part.IsMaxedOut)
            _achievements.MaximizedPerformanceCategory(1);
        if (bought.Engine.IsFullyUpgraded)
            _achievements.FullyUpgradedEngine(1);
    }

    private void OnEngineSwapped(CarEngine engine) => _achievements.SwapedEngine(1);

    private void OnClothesColored(OutfitCategory category) => _achievements.ColorEveryCategory(category.ToString());

    private void OnClothesBought(OutfitCategory category)
    {
        // The name of the category tells the manager which one has been served.
        _achievements.BoughtCharacterItemInEveryCategory(category.ToString());
        string[] drivers = [CharacterSpawnableReferences.Male, CharacterSpawnableReferences.Female];
        // The outfits of both drivers are joined into one list, so owning everything for one of
        // them isn't enough.
        if (drivers.SelectMany(_characters.GetOutfit).All(outfit => _inventory.HasCharacterPart(outfit.Name)))
            _achievements.BoughtAllCharacterItems(1);
    }

    private void OnEmoteBought(string emote)
    {
        // Which emote was bought doesn't matter: the whole list is checked against the inventory,
        // by trigger name.
        if (_assets.Get<AnimationList>(AnimationList.Address).Animations.All(known => _inventory.HasAnimation(known.TriggerName)))
            _achievements.BoughtAllAnimations(1);
    }

    private void OnFriendAsked(string userId)
    {
        // Counts only if the saved social data answers true for this user, so the event alone
        // isn't enough.
        if (_saves.GetDataHandler<SocialDataHandler>().AskForFriendship(userId))
            _achievements.AddFriend(1);
    }

    private void OnFriendAccepted() => _achievements.AcceptedFirstFriendInvite(1);

    private void OnSessionJoined() => _achievements.JoinedMultiplayerSessionForTheFirstTime(1);

    private void OnDanced(string dance) => _achievements.Danced(1);

    private void OnEmoteShown(string emote) => _achievements.Emote(1);

    private void OnDragInvitationSent() => _achievements.SendDragInvitation(1);

    private void OnDragInvitationAccepted() => _achievements.AcceptDragInvitation(1);

    private void OnDragRaceWon(DragRaceResults race) => _achievements.WinDragRace(1);
}
