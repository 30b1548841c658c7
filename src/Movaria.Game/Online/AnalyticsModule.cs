/*
 * Writes events and user properties as lines of the local log. Purchases arrive through the
 * messenger and go by way of AnalyticsEventsHandler and AnalyticsEvents, which add the car and
 * come back to LogEvent. The user's id arrives through the login listeners of the base class,
 * which call SetUserData after a sign-in.
 */
using System.Globalization;
using Movaria.Game.Economy;
using Movaria.Game.Online.Accounts;
using Movaria.Services.Requests;

namespace Movaria.Game.Online;

/// <summary>Writes what the player does into the local log, one line an event.</summary>
public sealed class AnalyticsModule(ILoginModule loginModule, LocalLog localLog, Messenger messenger) : ModuleLoginHandler(loginModule)
{
    public override async Task Initialize(SocialModule socialModule)
    {
        await base.Initialize(socialModule);
        messenger.Subscribe(Topics.Economy.ITEM_BOUGHT, LogPurchase);
        messenger.Subscribe(Topics.Level.MODE_ENTERED, static mode => FaultlogBreadcrumbs.SetGameMode($"{mode}"));
        SetupLoginListeners();
        SetInitialized();
    }

    protected override Task SetUserData(UserData? userData)
    {
        // Null can come from a failed deletion of the account; then no property is written.
        if (userData is not null)
            SetUserProperty("user_id", userData.UserId);
        return Task.CompletedTask;
    }

    /// <summary>Numbers stand as they are, everything else in quotes.</summary>
    public void LogEvent(string eventName, params (string Name, object? Value)[] parameters) =>
        localLog.Write($"event {eventName}{string.Concat(parameters.Select(parameter => $" {parameter.Name}={Shown(parameter.Value)}"))}");

    public void SetUserProperty(string key, string value) => localLog.Write($"property {key}={Shown(value)}");

    /// <summary>
    /// A purchase without a sink counts as a car upgrade and carries the car's id.
    /// </summary>
    private static void LogPurchase(Purchase purchase) =>
        AnalyticsEventsHandler.LogSpendVirtualCurrencyEvent(
            purchase.Sink ?? AnalyticsKeywords.Sink.CAR_UPGRADE,
            purchase.Item,
            purchase.Currency == CurrencyType.Soft ? AnalyticsKeywords.SOFT_CURRENCY : AnalyticsKeywords.HARD_CURRENCY,
            purchase.Amount,
            purchase.Category,
            purchase.Subcategory,
            logCarId: purchase.Sink is not (AnalyticsKeywords.Sink.CHARACTER or AnalyticsKeywords.Sink.CHARACTER_ANIMATION)
        );

    /// <summary>
    /// The invariant culture keeps the point in 0.5 whatever the player's language. Null gives
    /// empty quotes.
    /// </summary>
    private static string? Shown(object? value) =>
        value is int or long or float or double ? Convert.ToString(value, CultureInfo.InvariantCulture) : $"\"{value}\"";
}
