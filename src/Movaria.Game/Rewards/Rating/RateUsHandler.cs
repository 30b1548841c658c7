/*
 * Counts visits to the main menu in the preferences and, when one is due, returns a popup with
 * either a welcome gift or the question for a rating. Create makes the choice: the gift comes
 * first until the economy has it marked as taken, then the question, as long as tries are left and
 * the store link can be opened. Claiming the gift can also bring up the question. However the
 * question is closed, its Closed event leads to HandleIntent, which reports the answer and updates
 * the counters.
 */
using Movaria.Game.Economy;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Rating;

public enum RateUsIntent
{
    Yes,
    No,
    Close,
}

/// <summary>
/// Every second visit to the garage something is due: the first time a welcome gift, later twice the question for a rating,
/// if the configuration says where to rate.
/// </summary>
internal sealed class RateUsHandler() : MenuNotice(NoticePlace.Rating)
{
    private const int MIN_ENTRIES_BEFORE_RATE_US = 2,
        MAX_NATIVE_RATE_US_RETRIES = 2,
        GiftAmount = 10_000;

    /// <summary>Seconds in which the money is seen to leave before the gift's popup goes.</summary>
    private const float HideDelay = 2.2f;

    private const string RATED_KEY = "Rated",
        FIRST_TIME_RATING = "firstTimeRating",
        NATIVE_RATE_US_RETRY_COUNT = "NativeRateUsRetryCount",
        DISPLAY_COUNT = "RateUsDisplayCount";

    /// <summary>
    /// The menu counted last. Create may be called repeatedly for the same one, which must count as
    /// a single visit.
    /// </summary>
    private MainMenuScreen? _countedEntry;

    public override Popup? Create(GameHost game, MainMenuScreen menu)
    {
        if (_countedEntry == menu)
            return null;
        _countedEntry = menu;
        var preferences = game.Get<Preferences>();
        // A stored 0 becomes 1 and a stored 1 becomes 2; any other value starts again at 1.
        int entries = preferences.Get(RATED_KEY, 0) is var before and (0 or 1) ? before + 1 : 1;
        // Reaching 2 stores 0, so the visits run 1, 2, 1, 2 and each second one goes on below.
        preferences.Set(RATED_KEY, entries == MIN_ENTRIES_BEFORE_RATE_US ? 0 : entries);
        if (entries != MIN_ENTRIES_BEFORE_RATE_US)
            return null;
        if (!GameEconomyManager.Instance.HasTakenGift(FIRST_TIME_RATING))
            return WelcomeGift(game, preferences);

        int retries = preferences.Get(NATIVE_RATE_US_RETRY_COUNT, 0);
        // Leaves before the try is counted, so a visit without a usable store link uses up none.
        if (retries >= MAX_NATIVE_RATE_US_RETRIES || !Links.CanOpen(game.Get<RemoteLinks>().StoreUrl))
            return null;
        // Counted when the question is created, so closing it without an answer costs a try as
        // well.
        preferences.Set(NATIVE_RATE_US_RETRY_COUNT, retries + 1);
        return Question(game, preferences);
    }

    private static Popup WelcomeGift(GameHost game, Preferences preferences)
    {
        var (root, strings) = (game.Get<UiRoot>(), game.Get<Strings>());
        var claim = new Button(strings.Get("CHALLENGE_CLAIM"), ButtonKind.Primary, Symbol.Gift).Named("PopupYes");
        var dialog = new Dialog(Symbol.Gift, strings.Get("WELCOME_GIFT"), strings.Get("WELCOME_GIFT_MESSAGE"), claim);
        var money = CurrencyLook.Money.Icon(84);
        dialog.Body.Add(
            new Row(Space.L) { money, new Label(NumberFormatter.Format(GiftAmount), TypeScale.FigureLarge, CurrencyLook.Money.Color) }.Packs(
                Align.Center,
                Justify.Center
            )
        );
        var popup = new Popup(dialog);
        claim.Clicked += () =>
        {
            // The next frame's second click finds it taken; a gift that is only closed comes again.
            claim.Enabled = false;
            if (!GameEconomyManager.Instance.TakeGift(FIRST_TIME_RATING))
                return;
            // Paid only after TakeGift has returned true, which ties the money to the one call
            // that took the gift.
            GameEconomyManager.Instance.AddMoney(GiftAmount);
            MoneyEffectManager.LetFly(CurrencyType.Soft, money);
            // A good moment to ask: the question waits until the gift has gone.
            if (Links.CanOpen(game.Get<RemoteLinks>().StoreUrl))
                root.Popups.Show(Question(game, preferences));
            dialog.After(HideDelay, _ => root.Popups.Withdraw(popup));
        };
        return popup;
    }

    /// <summary>
    /// Create counts a try before it comes here, but WelcomeGift doesn't, so a question after the
    /// gift that isn't answered with yes leaves both later tries.
    /// </summary>
    private static Popup Question(GameHost game, Preferences preferences)
    {
        var (root, strings) = (game.Get<UiRoot>(), game.Get<Strings>());
        // Stays null unless a button is clicked; closing the popup in another way is then reported
        // as Close.
        RateUsIntent? answer = null;
        Button no = new Button(strings.Get("GARAGE_NOT_NOW")).Named("PopupNo"),
            yes = new Button(strings.Get("RATE_YES"), ButtonKind.Primary, Symbol.Star).Named("PopupYes");
        var popup = new Popup(new Dialog(Symbol.Star, strings.Get("RATE_TITLE"), strings.Get("RATE_MESSAGE"), no, yes));
        no.Clicked += () => Answer(RateUsIntent.No);
        yes.Clicked += () => Answer(RateUsIntent.Yes);
        popup.Closed += () => HandleIntent(game, preferences, answer ?? RateUsIntent.Close);
        return popup;

        void Answer(RateUsIntent intent)
        {
            // Must be stored before the popup is withdrawn, because the Closed handler reads it.
            answer = intent;
            root.Popups.Withdraw(popup);
        }
    }

    private static void HandleIntent(GameHost game, Preferences preferences, RateUsIntent intent)
    {
        // The number of questions closed before this one: the first is reported with 0, and the
        // new count is stored only afterwards.
        int count = preferences.Get(DISPLAY_COUNT, 0);
        game.Get<Messenger>().Publish(Topics.Rating.RATING_INTENT, (intent, count));
        preferences.Set(DISPLAY_COUNT, count + 1);
        // The next visit makes 1 out of either value, so another visit is needed before something
        // is due.
        preferences.Set(RATED_KEY, intent == RateUsIntent.Yes ? MIN_ENTRIES_BEFORE_RATE_US : 0);
        // Closing without an answer is still published above, but not logged as a yes or no.
        if (intent != RateUsIntent.Close)
            AnalyticsEvents.LogRateUsEvent(intent == RateUsIntent.Yes, count);
        if (intent != RateUsIntent.Yes)
            return;
        // Uses up the remaining tries, so Create doesn't ask again after a yes.
        preferences.Set(NATIVE_RATE_US_RETRY_COUNT, MAX_NATIVE_RATE_US_RETRIES);
        game.Get<Links>().Open(game.Get<RemoteLinks>().StoreUrl);
    }
}
