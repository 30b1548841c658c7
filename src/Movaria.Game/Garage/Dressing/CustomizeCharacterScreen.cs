/*
 * Runs the dressing room and joins its view to the character in the garage, the inventory and the
 * economy. Opening spawns the car's character; CHARACTER_SPAWNED leads through SelectCharacter to
 * ShowCharacter, which loads the tabs and opens the first. A press on a tile goes to TryOn or
 * Preview, which set up the buy button through Offer. Select and Buy then put the outfit on and
 * save, while a change of tab or closing the screen takes off what was only tried on.
 */
using Movaria.Game.Audio;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Economy;
using Movaria.Game.Garage.Drivers;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Online;

namespace Movaria.Game.Garage.Dressing;

/// <summary>The dressing room. Only what is selected or bought outlasts its category.</summary>
public sealed class CustomizeCharacterScreen : BaseScreen
{
    [Inject]
    private CharacterCustomizeManager _customization;

    [Inject]
    private CharacterSpawnableReferences _spawnableReferences;

    [Inject]
    private Figures _figures;

    [Inject]
    private Messenger _messenger;

    [Inject]
    private Assets _assets;

    private OutfitIcons _icons = null!;
    private OutfitSelectionView _view = null!;
    /// <summary>
    /// Gathers the subscriptions of the current view, so that they can be dropped together when the
    /// page is built again or the screen closes.
    /// </summary>
    private MessagingBase? _bus;
    private Element? _turnHint;

    /// <summary>The last one that was shown: it is chosen again when the player comes back to the emotes.</summary>
    private string? _emote;

    public enum Action
    {
        CustomizeCharacter,
    }

    public override Enum[] OpenedBy => [Action.CustomizeCharacter];

    public override bool LetsViewTurn => true;

    protected override bool RemembersFocus => false;

    private OutfitController? Outfits => _customization.GetActiveOutfitController();

    private GarageCharacterHolder Holder => World.Find<GarageCharacterHolder>()!;

    private SpecialCarDrivers Drivers => World.Find<SpecialCarDrivers>()!;

    /// <summary>The car whose driver is being dressed.</summary>
    private string Car => CarsManager.GetCarIdFromBodyKit(GarageCarSpawner.Instance.CurrentVehicleId);

    private bool IsCarSpecial => CarsManager.Instance.IsCarSpecial(Car);

    /// <summary>
    /// Free emotes are left out, so they get neither a tile nor a picture.
    /// </summary>
    private AnimationList.AnimationConfig[] Emotes => [.. _assets.Get<AnimationList>(AnimationList.Address).Animations.Where(emote => !emote.IsFree)];

    /// <summary>Keys and gamepad step back to the categories first.</summary>
    public override bool HandleBack() => Root.Focus.RingVisible && _view.ReturnToTabs();

    protected override void OnCreated()
    {
        base.OnCreated();
        // Made at creation and not through _bus, so SelectCharacter has to check for itself that
        // the screen is open.
        Listen(Topics.Customization.CHARACTER_SPAWNED, SelectCharacter);
    }

    protected override void OnOpen()
    {
        _figures.Fitting.Take(UntilClosed);
        // Made anew at each opening and tied to its token, so drawing ends with the screen.
        _icons = new OutfitIcons(_figures, UntilClosed);
        // Pictures arrive one by one, and the tiles look theirs up again after each.
        _icons.Drawn += () => _view.Tiles.Refresh();
        Holder.SpawnCharacterByCar(Car);
        // The character may still be on the way here; CharacterGarageAnimator waits for the spawn
        // before it reacts.
        Publish(Topics.CharacterGarageAnimation.CHARACTER_CUSTOMIZE_MENU_OPENED);
        Publish(Topics.Customization.FOCUS_CHARACTER_ANCHOR_CAMERA, GarageCharacterCamera.WHOLE_BODY);
    }

    protected override Element Build()
    {
        // Without this, the view of an earlier build would go on receiving messages beside the new
        // one.
        _bus?.UnsubscribeAll();
        _bus = new MessagingBase(_messenger);
        var selector = new CustomizationCharacterSelector(_customization, _spawnableReferences, _bus, _messenger);
        _view = new OutfitSelectionView(_bus, _messenger, selector);
        ShowCharacter();
        var page = Page("DRIVER", _view);
        _turnHint = page.TurnsWith(KeyHint.Page with { TextKey = "DRIVER" }, selector.ChangeCharacter);
        // ShowCharacter above may have opened a tab before this hint existed, so the selector's
        // state is carried over here.
        _turnHint.Visible = selector.Visible;
        page.Hints.Add(KeyHint.Turn);
        return page;
    }

    protected override void OnClose()
    {
        _bus?.UnsubscribeAll();
        // The steps below need the garage and its current car, so they are skipped once the screen
        // is destroyed or the spawner is gone.
        if (IsDestroyed || GarageCarSpawner.InstanceOrNull is null)
            return;

        TakeOffTryOn();
        Drivers.HandleWhatCharacterIsSelectedOnCar(Car);
        _customization.Save();
        Publish(Topics.CharacterGarageAnimation.CHARACTER_CUSTOMIZE_MENU_CLOSED);
        Drivers.HandleCharacterForSpacialCar(Car);
    }

    /// <summary>Another one has come.</summary>
    private void SelectCharacter()
    {
        if (!IsOpen)
            return;

        // The chosen character is activated only if the one standing in the garage bears the same
        // name, so a message that comes while another is there switches nothing. The view is
        // loaded again in either case.
        string name = _customization.GetCurrentCharactersCustomization().CharacterName;
        // A character without any clothes can't be shown, so the last one stays.
        bool changed = Holder.CharacterInstance.Alive?.CharacterName == name && _customization.ActivateCharacterByName(name);
        Log.Info($"CharacterCustomize: Switching to character '{name}' (changed={changed}).");
        ShowCharacter();
    }

    private void ShowCharacter()
    {
        if (!IsOpen)
            return;
        // Without a controller the view stays as it is; the next CHARACTER_SPAWNED brings another
        // attempt.
        if (Outfits is null)
        {
            Log.Warning("CharacterCustomize: OutfitSelectionView.Load called but no active outfit controller yet. Retrying when available.");
            return;
        }

        Holder.CharacterInstance.Alive?.PrepareTryOns().Forget();
        _view.Load(_customization.GetCharacter(_customization.GetCurrentCharactersCustomization().CharacterName), Open);
        // There is always a first tab, since Load appends the one for the emotes. The new tabs
        // come unselected, so one has to be opened here.
        Open(_view.Tabs.First());
        Focused(_view.Tabs.First());
        Publish(Topics.Customization.FOCUS_CHARACTER_ANCHOR_CAMERA, GarageCharacterCamera.WHOLE_BODY);
        // Load has thrown the old tabs away, and the focus may have gone with them. A focus that
        // is still inside the view is left where it is.
        if (Root.Focus.Current?.IsInside(_view) != true)
            TakeFocus();
    }

    /// <summary>
    /// Switches the room to one tab: it ends the try-on, fills the tiles, points the camera and
    /// sets the colours. A tab without a category is that of the emotes, which have no colours and
    /// are shown with the whole body.
    /// </summary>
    private void Open(OutfitCategoryView tab)
    {
        foreach (var other in _view.Tabs)
            other.IsSelected = other == tab;
        _view.BuyButton.Hide();
        // The arrows belong to the hair tab alone, and Show can still hide them for a special
        // character.
        _view.Selector.Show(tab.Category == OutfitCategory.Hair && !IsCarSpecial);
        _turnHint?.Visible = _view.Selector.Visible;
        TakeOffTryOn();
        // Tabs are loaded only after ShowCharacter has found a controller, so one is expected
        // here.
        var controller = Outfits!;
        if (tab.Category is not { } category)
        {
            _view.Colors.Hide();
            _icons.AskForEmotes(Holder.CharacterInstance!, Emotes);
            _view.Tiles.SpawnMultipleParts(
                Emotes.Select(emote => new AnimationView(emote, _icons)).Select(tile => tile.OnClick(() => Preview(tile)))
            );
            Publish(Topics.Customization.FOCUS_CHARACTER_ANCHOR_CAMERA, GarageCharacterCamera.WHOLE_BODY);
            // Until an emote has been shown, _emote is null and matches no tile, so nothing is
            // played unasked.
            if (_view.Tiles.Tiles.OfType<AnimationView>().FirstOrDefault(tile => tile.AnimationConfig.TriggerName == _emote) is { } last)
                Preview(last);
            return;
        }

        var character = controller.Character;
        _icons.AskFor(character, category);
        // Unlocked outfits come first, and within each group the higher sorting order: an unlocked
        // one with order 1 stands before a locked one with order 9.
        _view.Tiles.SpawnMultipleParts(
            character
                .Outfits.Where(outfit => outfit.Category == category && controller.IsVisible(outfit))
                .OrderByDescending(controller.IsUnlocked)
                .ThenByDescending(outfit => outfit.SortingOrder)
                .Select(outfit => new OutfitView(outfit, controller, _icons))
                .Select(tile => tile.OnClick(() => TryOn(tile.Outfit)))
        );
        Publish(Topics.Customization.CHARACTER_OUTFIT_CATEGORY, category);
        Publish(Topics.Customization.DEFAULT_ELEMENT_SELECTED, category);
        Publish(Topics.Customization.FOCUS_CHARACTER_ANCHOR_CAMERA, category.ToString());
        ShowColors();
    }

    private void TakeOffTryOn()
    {
        if (Outfits is not { } controller)
            return;

        // Asked before the reset starts, because the reset is what ends the try-on.
        if (controller.IsTryingOn)
            TakenOffNote.Show();
        controller.ResetToDefaultOutfitsAsync().Forget();
    }

    private void TryOn(OutfitDatasheet outfit)
    {
        if (Outfits is not { } controller || !IsHis(outfit))
            return;

        controller.AddTemporaryOutfitToCharacterAsync(outfit).Forget();
        Publish(Topics.Customization.CHARACTER_ELEMENT_CHANGED);
        // A locked outfit can be tried on but is not offered. An unlocked one gets the select
        // button if it is owned and the buy button if not; when nothing is being tried on, there
        // is nothing to offer.
        if (controller.IsTryingOn && controller.IsUnlocked(outfit))
            Offer(outfit.Name, InventoryManager.Instance.HasCharacterPart(outfit.Name), () => Select(outfit), () => Buy(outfit));
        else
            _view.BuyButton.Hide();
        _view.Tiles.Refresh();
        ShowColors();
    }

    private void Preview(AnimationView tile)
    {
        string emote = _emote = tile.AnimationConfig.TriggerName;
        // AnimationView.Refresh doesn't set the selection as OutfitView.Refresh does, so the mark
        // is moved here by hand.
        foreach (var other in _view.Tiles.Tiles)
            other.IsSelected = other == tile;
        Publish(Topics.CharacterGarageAnimation.PURCHASABLE_ANIMATION_SELECTED, emote);
        // An owned emote needs no button, as there is nothing to put on. The empty select action
        // below is not reached, because isOwned is false there.
        if (InventoryManager.Instance.HasAnimation(emote))
            _view.BuyButton.Hide();
        else
            Offer(emote, isOwned: false, () => { }, () => BuyEmote(emote));
    }

    /// <summary>
    /// An owned item can be selected and one priced in soft or hard currency can be bought. For any
    /// other currency type the button is hidden and a warning logged.
    /// </summary>
    private void Offer(string itemId, bool isOwned, System.Action select, System.Action buy)
    {
        if (isOwned)
            _view.BuyButton.OfferSelect(select);
        else if (GameEconomyManager.Instance.GetCurrencyType(itemId) is CurrencyType.Soft or CurrencyType.Hard)
            _view.BuyButton.OfferBuy(GameEconomyManager.Instance.GetPriceData(itemId), buy);
        else
        {
            _view.BuyButton.Hide();
            Log.Warning($"\"{itemId}\" has no price and is not offered");
        }
    }

    private void ShowColors()
    {
        // Colours need an outfit worn in the open category that can be coloured and has no tone.
        // The emote tab has no category and so fails the first test.
        if (_view.OpenTab?.Category is { } category && Outfits?.WornIn(category) is ({ CanBeColored: true, Tone: null }, _))
            _view.Colors.Show();
        else
            _view.Colors.Hide();
        // Runs with the panel hidden too, so the channel chosen for the last outfit doesn't carry
        // over to the next.
        _view.Colors.StartAnew();
    }

    /// <summary>Another character can come in the moment of a press that was meant for the last one.</summary>
    private bool IsHis(OutfitDatasheet outfit) => Outfits?.Character.Outfits.Contains(outfit) == true;

    /// <summary>
    /// For an outfit that is owned already: it is put on and saved without touching the economy.
    /// </summary>
    private void Select(OutfitDatasheet outfit)
    {
        if (!IsHis(outfit))
            return;

        PutOn(outfit);
        _customization.Save();
        Finish(outfit);
    }

    private void Buy(OutfitDatasheet outfit)
    {
        // The action is handed to BuyItem, so that the outfit is added, put on and saved as part
        // of the purchase. If TryBuy gives false, there is no sound and no message, and the offer
        // stays.
        if (!IsHis(outfit) || !TryBuy(outfit.Name, AnalyticsKeywords.Sink.CHARACTER, () =>
            {
                InventoryManager.Instance.AddCharacterPartToInventory(outfit.Name);
                PutOn(outfit);
                _customization.Save();
            }))
            return;

        // Tops, shoes, gloves and skin share one sound.
        AudioManager.InstanceOrNull?.Play(
            outfit.Category switch
            {
                OutfitCategory.Hair => AudioElementID.UI_Buy_Hair,
                OutfitCategory.Bottom => AudioElementID.UI_Buy_Bottom,
                _ => AudioElementID.UI_Buy_Top,
            }
        );
        Publish(Topics.UI.CHARACTER_CUSTOMIZATION_BOUGHT_PRESSED, outfit.Category);
        Finish(outfit);
    }

    /// <summary>
    /// An emote is only added to the inventory. Finish is not called, so ITEM_SELECTED_OR_BOUGHT is
    /// not published and the driver makes no gesture over the emote.
    /// </summary>
    private void BuyEmote(string emote)
    {
        if (
            !TryBuy(
                emote,
                AnalyticsKeywords.Sink.CHARACTER_ANIMATION,
                () => InventoryManager.Instance.AddAnimationToInventory(emote),
                "animation",
                AnalyticsKeywords.Sink.NOT_EXPECTED
            )
        )
            return;
        AudioManager.InstanceOrNull?.Play(AudioElementID.Buy_Button_Positive);
        _view.BuyButton.Hide();
        _view.Tiles.Refresh();
    }

    /// <summary>Money and goods change hands in one write.</summary>
    private bool TryBuy(string itemId, string sink, System.Action handOver, string? category = null, string? subcategory = null)
    {
        var economy = GameEconomyManager.Instance;
        // Checked before BuyItem, so that the popup can name the currency that is short.
        if (!economy.CanAffordITem(itemId))
        {
            Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, economy.GetPriceData(itemId).CurrencyType);
            return false;
        }

        return economy.BuyItem(
            itemId,
            handOver,
            spendSinkDefinitionOverride: sink,
            spendCategoryOverride: category,
            spendSubcategoryOverride: subcategory
        );
    }

    /// <summary>
    /// Not awaited, so Finish can refresh the tiles while the clothes are still being put on. That
    /// is why OutfitView asks whether an outfit is equipped or equipping.
    /// </summary>
    private void PutOn(OutfitDatasheet outfit) => Outfits!.AddOutfitToCharacter(outfit).Forget();

    /// <summary>
    /// The common end of Select and Buy. The message lets CharacterGarageAnimator react according
    /// to the outfit's category.
    /// </summary>
    private void Finish(OutfitDatasheet outfit)
    {
        TakenOffNote.Remove();
        _view.BuyButton.Hide();
        _view.Tiles.Refresh();
        Publish(Topics.CharacterGarageAnimation.ITEM_SELECTED_OR_BOUGHT, outfit);
    }
}
