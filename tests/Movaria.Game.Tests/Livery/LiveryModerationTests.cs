/*
 * Follows a livery from the car to the moderation service and checks what the player may then do.
 * PutOnLivery saves a livery as the editor would and returns its text, whose fingerprint names it
 * to the service. The service is either the game's own cloud, which can be told to block a
 * fingerprint, or after FallSilent a server that never replies. Host.Finish runs the game until a
 * task is done, so asynchronous calls can be tested in order. Answers are kept, which is why it
 * matters whether a livery was checked before the silence began.
 */
using System.Net;
using System.Net.Sockets;
using Movaria.Game.Garage;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Livery.Moderation;
using Movaria.Game.Menus;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Game.Tests.LiveryStudio;
using Movaria.Services.Clients;
using Movaria.Services.Requests;
using SkiaSharp;

namespace Movaria.Game.Tests.Livery;

/// <summary>A car with a livery, on its way from the garage to where others get to see it.</summary>
public sealed class LiveryModerationTests : IDisposable
{
    /// <summary>Game seconds: they fly by while a real call waits.</summary>
    private const float Patience = 100_000;

    /// <summary>
    /// xUnit makes a new instance for each case, so no answers are carried over from one test to
    /// the next.
    /// </summary>
    private readonly StartedGame _game = StartedGame.InGarage();

    /// <summary>Takes calls and never answers.</summary>
    private readonly TcpListener _silence = new(IPAddress.Loopback, 0);

    private GameHost Host => _game.Host;

    private UiRoot Ui => Host.Get<UiRoot>();

    public void Dispose()
    {
        _game.Dispose();
        _silence.Dispose();
    }

    [Theory]
    [InlineData(true, "LIVERY_BLOCKED_IN_PHOTOS")]
    [InlineData(false, "LIVERY_NOT_CHECKED")]
    public void ARefusedCarStaysInAGarageThatGoesOn(bool isBlocked, string reason)
    {
        string livery = PutOnLivery("Circle");
        // Either the service answers with a refusal or it gives no answer. The car has to stay in
        // both cases, only the reason shown differs.
        if (isBlocked)
            Host.Get<CloudChoice>().Own!.BlockLivery(LiveryModerationSnapshot.Fingerprint(livery));
        else
            FallSilent();
        UIManager.Instance.OpenScreen<UIGarage>();
        Host.StepFor(1);
        // What the player had planned before pressing the button. The assertions at the end check
        // that the refusal left both the map and the next state alone.
        LevelManager.Instance.SetMap("Chosen");
        GameStateManager.Instance.SetNextState("FreeRoamGameState");

        var button = Ui.Layers.Select(layer => layer.Content.Find<Button>("photoStudioButton")).OfType<Button>().First();
        button.Click();
        // The refusal is known once a popup shows its text, which can take a real network call.
        Host.Finish(
            Until(() => Ui.Popups.Current is not null && TextsIn(Ui.Popups.Current.Content).Contains(Host.Get<Strings>().Get(reason))),
            Patience
        );
        // Gives the screen a few frames to take input again after the popup came up.
        Host.StepFor(0.1f);

        // An inert parent would block the button although it is enabled itself, so the whole chain
        // is looked at.
        Assert.True(GameStateManager.Instance.IsGarageState && button.Enabled && !WithParents(button).Any(element => element.Inert));
        Assert.Equal((GameStateID.FreeRide, "Chosen"), (GameStateManager.Instance.NextState!.ID, GameStateManager.Instance.Plan.SceneName));
    }

    [Fact]
    public void AnAnswerHoldsAsLongAsTheLiveryStaysTheSame()
    {
        Assert.True(Check().IsAllowed);
        // Who starts over as a new player shows his next livery, too.
        Host.Finish(Host.Get<ILoginModule>().DeleteAccount());
        PutOnLivery("Circle");
        Assert.True(Check().IsAllowed);
        var (car, snapshots) = (Host.World.Find<LiveryTarget>()!, Host.Get<LiveryModerationSnapshotStore>());
        var known = Snapshot();
        // As long as the livery stays the same, the store hands out the same snapshot. Only after
        // Clear with its key is a new one taken.
        Assert.Same(known, Snapshot());
        snapshots.Clear(known.LiveryKey);
        Assert.NotSame(known, Snapshot());

        FallSilent();
        // The service cannot be reached any more, so this comes from the answer given before. It
        // was asked for a photo and holds for multiplayer, too.
        Assert.True(Check(LiveryModerationMode.Multiplayer).IsAllowed);
        PutOnLivery("Square");
        // A livery that was not seen before has no answer to fall back on. A failed request must
        // also not remain in flight, or it would stand in the way of the next.
        Assert.True(Check().IsUnavailable);
        Assert.False(Host.Get<LiveryModerationService>().IsRequestInFlight(LiveryModerationMode.Photo));

        LiveryModerationSnapshot Snapshot()
        {
            LiveryModerationSnapshot? taken = null;
            Host.Finish(Take(), Patience);
            return taken!;

            // The result leaves through a variable of the outer method, which is set by the time
            // Finish returns.
            async Task Take() => taken = await snapshots.Take(car);
        }
    }

    /// <summary>Whoever accepts an invitation can be in the middle of a change, and go on with it while the back end thinks.</summary>
    [Fact]
    public void WhatThePlayerComesWithWasChecked()
    {
        using var game = new StudioGame();
        game.Press("LIVERY_TEXT");
        game.Find<TextField>("LiveryText").Set("Good");
        game.Press("PlaceText", "LayerConfirm");
        // Written but not confirmed, so the check begins in the middle of a change.
        Write("Bad");
        var check = game.Host.Get<LiveryModerationService>().CheckCurrentVehicleAsync(LiveryModerationMode.Multiplayer);
        // The check is under way but not finished, since the game only goes on in Finish below.
        Write("Worse");
        game.Host.Finish(check, Patience);

        game.Press("Back");
        Assert.True(game.Host.Get<LiveryPersistence>().TryLoadJson("veyle", out string? livery));
        Assert.Contains("Worse", livery);
        var verdicts = game.Host.Get<PersistentDataManager>().GetData<LiveryModerationCacheData>().Entries;
        // A verdict's key begins with the fingerprint of the livery. One that fits the saved text
        // shows that "Worse" was checked, and not just the "Bad" that was there when the check
        // began.
        Assert.Contains(verdicts.Keys, key => key.StartsWith(LiveryModerationSnapshot.Fingerprint(livery!), StringComparison.Ordinal));

        void Write(string words)
        {
            game.Creator.Select(game.Layers.Layers[0]);
            game.Find<TextField>("LiveryText").Set(words);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatWasAllowedYesterdayCanBeBlockedToday(bool isThere)
    {
        string livery = PutOnLivery("Circle");
        LiveryModerationSnapshot? snapshot = null;
        Host.Finish(Take(), Patience);
        // Puts an earlier permission into the cache without asking the service. The key has to be
        // built as the service builds it, livery first and then its rendering, or the entry would
        // not be found.
        Host.Get<PersistentDataManager>()
            .GetDataHandler<LiveryModerationCacheDataHandler>()
            .StoreEntry($"{snapshot!.LiveryFingerprint}|{snapshot.RenderFingerprint}", new LiveryModerationResult(LiveryModerationCheck.Allowed));
        Host.Get<CloudChoice>().Own!.BlockLivery(LiveryModerationSnapshot.Fingerprint(livery));
        if (!isThere)
            FallSilent();
        // A kept permission does not spare the question: a service that can be reached has the
        // last word. Only when it is silent does the old answer count.
        Assert.Equal(isThere, Check().IsBlocked);
        Assert.Equal(!isThere, Check().IsAllowed);

        async Task Take() => snapshot = await Host.Get<LiveryModerationSnapshotStore>().Take(Host.World.Find<LiveryTarget>()!);
    }

    /// <summary>
    /// Waits without a limit of its own, so the limit given to Host.Finish is the one that counts.
    /// </summary>
    private static async Task Until(Func<bool> condition) => await Wait.Until(condition, Wait.Forever);

    /// <summary>
    /// Goes down through all children first and adds the element's own text last, if it is a label.
    /// </summary>
    private static IEnumerable<string> TextsIn(Element element) =>
        element.Children.SelectMany(TextsIn).Concat(element is Label label ? [label.Text] : []);

    /// <summary>
    /// Gives the element itself first, then its parent and so on up to the root.
    /// </summary>
    private static IEnumerable<Element> WithParents(Element element) =>
        element.Parent is { } parent ? WithParents(parent).Prepend(element) : [element];

    private LiveryModerationResult Check(LiveryModerationMode mode = LiveryModerationMode.Photo)
    {
        LiveryModerationResult? answer = null;
        Host.Finish(Ask(), Patience);
        return answer!;

        async Task Ask() => answer = await Host.Get<LiveryModerationService>().CheckCurrentVehicleAsync(mode);
    }

    /// <summary>
    /// Returns the text as it was saved, not as it was built, because the fingerprint is taken from
    /// the saved one. EndEditing is what saves, so it has to come before loading.
    /// </summary>
    private string PutOnLivery(string decal)
    {
        var car = Host.World.Find<LiveryTarget>()!;
        var layers = Host.Get<LayerManager>();
        car.BeginEditing(layers);
        layers.AddLayer(Host.Get<DecalCatalogue>().Find(decal), SKColors.Red, new(0.5f), new(2), 0);
        car.EndEditing();
        Assert.True(Host.Get<LiveryPersistence>().TryLoadJson(car.GetResolvedPersistentProjectId()!, out string? json));
        return json!;
    }

    private void FallSilent()
    {
        // The listener was made with port 0 and gets a real one only when it starts, so the
        // address can be read only afterwards.
        _silence.Start();
        var server = new Uri($"http://{_silence.LocalEndpoint}");
        // From here on each request goes to the silent server and gives up after 0.3 real seconds.
        Host.Get<LiveryModerationCheck.Request>().Initialize(new HttpCloud(server) { Patience = TimeSpan.FromSeconds(0.3) });
    }
}
