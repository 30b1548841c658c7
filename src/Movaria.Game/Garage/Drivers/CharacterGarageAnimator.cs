/*
 * Plays the driver's acts in the garage in answer to messages from the menus. Once the builder has
 * dressed the character, Load creates the animator, and OnLateFrame applies it to the character in
 * each frame. Acts of the whole body are cross-faded, while clapping, texting and fist bumps are
 * faded in and out on layers of their own. A character with a stance starts in it and goes back to
 * it, and Reacts keeps it from standing up and from gestures.
 */
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.People.Animation.Acts;
using static Movaria.People.Animation.Acts.Animator;

namespace Movaria.Game.Garage.Drivers;

/// <summary>
/// Moves the driver in the garage: he or she stands up for the dressing room, looks at new shoes, applauds a new part now
/// and then. A special driver only waits, in a stance of his own.
/// </summary>
public sealed class CharacterGarageAnimator : Component
{
    private const float NORMAL_TRANSITION_TIME = 0.1f,
        SHORT_TRANSITION_TIME = 0.05f,
        SHORTEST_TRANSITION_TIME = 0.02f,
        GestureFade = 0.2f,
        WAIT_FOR_SECONDS = 1,
        MAX_RANDOM = 100,
        COMPARE = 90;

    [Inject]
    private Figures _figures;

    private Animator? _animator;
    private Routine? _layeredAnimation,
        _idle,
        _opening;
    /// <summary>
    /// Keeps the driver from standing up twice, since the end of Load, the spawn message and the
    /// opened menu can each be the first to ask for it.
    /// </summary>
    private bool _hasPlayedStandUp;

    public required CharacterBuilder Builder { get; init; }

    /// <summary>The act that goes on now; none before the character has come.</summary>
    public string? Act => _animator?.Act;

    private string? Stance => Builder.Character.Stance;

    /// <summary>
    /// True only for an active driver without a stance whose acts are loaded. Code behind this
    /// check may use _animator without asking for null.
    /// </summary>
    private bool Reacts => Object.ActiveInHierarchy && Stance is null && _animator is not null;

    /// <summary>
    /// The upper bound is exclusive, so the throw is 1 to 6 and the result is true one time in six.
    /// </summary>
    public static bool GetDiceChance() => Random.Shared.Next(1, 7) == 6;

    /// <summary>
    /// True if a random value between min and max lies above compare: 0, 100 and 90 give about one
    /// chance in ten.
    /// </summary>
    public static bool GetPercentChance(float min, float max, float compare) => compare < min + Random.Shared.NextSingle() * (max - min);

    protected override void OnCreated()
    {
        Builder.Dressed += Wake;
        Listen(Topics.CharacterGarageAnimation.ITEM_SELECTED_OR_BOUGHT, OnItemBoughtOrSelected);
        Listen(Topics.CharacterGarageAnimation.CHARACTER_CUSTOMIZE_MENU_OPENED, OnCharacterCustomizationMenuOpened);
        Listen(Topics.CharacterGarageAnimation.CHARACTER_CUSTOMIZE_MENU_CLOSED, OnCharacterCustomizationMenuClosed);
        Listen(Topics.CharacterGarageAnimation.NEW_CHARACTER_LOADED, NewCharacterLoaded);
        Listen(Topics.CharacterGarageAnimation.NEW_CAR_CUSTOMIZATION_PART_BOUGHT, NewCarPartBoughtOrSelected);
        Listen(Topics.CharacterGarageAnimation.NEW_CAR_CUSTOMIZATION_PART_SELECTED, NewCarPartBoughtOrSelected);
        Listen(Topics.CharacterGarageAnimation.NEW_NON_IAP_CAR_BOUGHT, BumpFist);
        Listen(Topics.Performance.TUNING_PART_INCREASE, _ => BumpFist());
        Listen(Topics.CharacterGarageAnimation.PURCHASABLE_ANIMATION_SELECTED, OnPurchasableAnimationSelected);
        Listen(Topics.Customization.CHARACTER_SPAWNED, TryPlayStandUp);
    }

    protected override void OnLateFrame()
    {
        if (_animator is not null)
            Builder.Animate(_animator);
    }

    private void Wake()
    {
        // Taken off at the first call, so that later changes of clothes don't make a new animator
        // and seat the driver again.
        Builder.Dressed -= Wake;
        Load().Forget();
    }

    private async Task Load()
    {
        if (Builder.Model is not { } model)
            return;

        var acts = await _figures.ActsOf(model, Builder.Character.Figure.Body);
        // The component may have been destroyed while the acts were loading.
        if (IsDestroyed)
            return;

        _animator = new Animator(acts);
        _animator.Play(Stance ?? Repertoire.Sitting);
        // If the spawn was complete before the acts were, CHARACTER_SPAWNED found no animator and
        // did nothing, so standing up is tried again here.
        if (Builder.IsSpawnComplete)
            TryPlayStandUp();
    }

    private void TryPlayStandUp()
    {
        if (_hasPlayedStandUp || !Reacts || !Builder.IsSpawnComplete)
            return;
        _hasPlayedStandUp = true;
        _animator!.CrossFade(Repertoire.StandUp, NORMAL_TRANSITION_TIME);
    }

    private void NewCharacterLoaded()
    {
        if (!Reacts)
            return;
        // Cleared first, or TryPlayStandUp would return at once for the new character.
        _hasPlayedStandUp = false;
        TryPlayStandUp();
    }

    private void OnCharacterCustomizationMenuOpened()
    {
        if (Object.ActiveInHierarchy)
            _opening = StartRoutine(Open());
    }

    private IEnumerator<Wait> Open()
    {
        // The menu can open before the character has come. The wait also ends at its limit, which
        // is why Reacts is checked after it.
        yield return Wait.Until(() => _animator is not null && Builder.IsSpawnComplete, atMost: 120);
        if (!Reacts)
            yield break;
        StopAndResetAllLayeredAnimation();
        // Only a seated driver, or one sitting down, is told to stand up; one who is already on
        // the way is not started again.
        if (_animator!.Act is Repertoire.Sitting or Repertoire.SitDown)
            _animator.CrossFade(Repertoire.StandUp, NORMAL_TRANSITION_TIME);
        _hasPlayedStandUp = true;
        // A second opening must not leave two idle loops running.
        _idle?.Stop();
        _idle = StartRoutine(Idle());
    }

    private void OnCharacterCustomizationMenuClosed()
    {
        // The opening routine may still be waiting; left alone, it would make a late driver stand
        // up after the menu has closed.
        _opening?.Stop();
        _idle?.Stop();
        StopAndResetAllLayeredAnimation();
        _animator?.CrossFade(Stance ?? Repertoire.SitDown, NORMAL_TRANSITION_TIME);
    }

    /// <summary>
    /// Has no end of its own and runs until it is stopped from outside.
    /// </summary>
    private IEnumerator<Wait> Idle()
    {
        while (true)
        {
            yield return Wait.Seconds(WAIT_FOR_SECONDS);
            // Only plain standing is interrupted, so other acts play to their end.
            if (!_animator!.IsPlaying(Repertoire.Standing))
                continue;
            // About one time in ten the first draw succeeds; for a driver who is not female it is
            // then spent without an act. The second draw comes only after the first has failed, so
            // shoulder rubbing has a chance of 0.9 * 0.1, or 9 percent, at each look.
            if (GetPercentChance(0, MAX_RANDOM, COMPARE))
            {
                if (Builder.Type == CharacterBuilder.CharacterType.FEMALE)
                    _animator.CrossFade("Dwarf Idle", SHORT_TRANSITION_TIME);
            }
            else if (GetPercentChance(0, MAX_RANDOM, COMPARE))
            {
                _animator.CrossFade("Shoulder Rubbing", SHORT_TRANSITION_TIME);
            }
        }
    }

    /// <summary>
    /// Shoes and gloves cross-fade the whole body to a look at them, while hair, bottoms and tops
    /// play a gesture on a layer. Skin brings no reaction.
    /// </summary>
    private void OnItemBoughtOrSelected(OutfitDatasheet outfit)
    {
        if (!Reacts)
            return;

        switch (outfit.Category)
        {
            case OutfitCategory.Shoes:
                _animator!.CrossFade("Look at feet", NORMAL_TRANSITION_TIME);
                break;
            case OutfitCategory.Glove:
                _animator!.CrossFade("Look at hand", NORMAL_TRANSITION_TIME);
                break;
            case OutfitCategory.Hair:
                Gesture(TextingWithBoth);
                break;
            case OutfitCategory.Bottom:
                Gesture(Texting);
                break;
            case OutfitCategory.Top:
                Gesture(Clapping);
                break;
        }
    }

    private void NewCarPartBoughtOrSelected()
    {
        if (Reacts && GetDiceChance())
            Gesture(Clapping);
    }

    private void BumpFist()
    {
        if (Reacts && GetDiceChance())
            Gesture(FistBump);
    }

    /// <summary>
    /// Reacts is not asked, so a chosen emote is played by a driver with a stance too. Before the
    /// acts are loaded, nothing happens.
    /// </summary>
    private void OnPurchasableAnimationSelected(string triggerName)
    {
        StopAndResetAllLayeredAnimation();
        _animator?.CrossFade(triggerName, SHORTEST_TRANSITION_TIME);
    }

    /// <summary>
    /// Ends the running gesture first, so there is one at a time. The weight of the layer rises
    /// from 0 to 1 within 0.2 seconds, stays for one second and falls again; 0.05 seconds into the
    /// rise it is 0.25.
    /// </summary>
    private void Gesture(int layer)
    {
        StopAndResetAllLayeredAnimation();
        _layeredAnimation = StartRoutine(Play());

        IEnumerator<Wait> Play()
        {
            for (float elapsed = 0; elapsed <= GestureFade; elapsed += Time.Delta)
            {
                _animator!.SetLayerWeight(layer, elapsed / GestureFade);
                yield return Wait.NextFrame();
            }

            // Frames seldom fall exactly on the end of the fade, so the full weight is set here.
            _animator!.SetLayerWeight(layer, 1);
            yield return Wait.Seconds(WAIT_FOR_SECONDS);
            for (float elapsed = 0; elapsed <= GestureFade; elapsed += Time.Delta)
            {
                _animator.SetLayerWeight(layer, 1 - elapsed / GestureFade);
                yield return Wait.NextFrame();
            }

            // Without this, a small rest of the gesture could stay on the body.
            _animator.SetLayerWeight(layer, 0);
        }
    }

    private void StopAndResetAllLayeredAnimation()
    {
        _layeredAnimation?.Stop();
        // A stopped routine doesn't reach its own fade-out, so the weights are cleared here.
        // Counting starts at 1 and takes in the last gesture layer; layer 0 is left as it is.
        for (int layer = 1; layer <= Animator.GestureLayers; layer++)
            _animator?.SetLayerWeight(layer, 0);
    }
}
