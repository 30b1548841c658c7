/*
 * Drives two running games through the sale of the car "pip", over a simulated network whose clock
 * moves only while SaleGames.Run steps it. The usual path is List, then Ask, then Run until
 * something has happened, with a test disturbing the link, a player's state or the messages in
 * between. Sale messages travel as transfers whose key has A = 3: B = 1 takes the car to the
 * buyer, B = 2 brings his answer back. AssertFair then compares money and cars on both sides, so a
 * test says only whether the car should be sold. Where a sale is left open, AssertSettled first
 * waits for the buyer's answer and takes the seller to the main menu.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Documents;
using Movaria.Game.Livery.Moderation;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.CarSales.Zones;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Session.Wire;

namespace Movaria.Game.Tests.Multiplayer.CarSales;

/// <summary>
/// Every test makes its own SaleGames, so money, logs and open sales don't carry over. What uses
/// the Instance singletons runs inside SaleGames.In, which first steps that game by 0 seconds to
/// make it the current one.
/// </summary>
public sealed class SaleTests
{
    /// <summary>
    /// Both intents must lead to the same events and the same balances.
    /// </summary>
    [Theory]
    [InlineData(MultiplayerCarSalePurchaseIntent.Drive)]
    [InlineData(MultiplayerCarSalePurchaseIntent.SendToGarage)]
    public void CarAndMoneyChangeHandsOnce(string intent)
    {
        using var games = new SaleGames();
        games.List();
        games.Ask(intent);

        Assert.True(games.Run(10, () => games.IsSold), string.Join('\n', games.Log));
        // IsSold turns true as soon as "pip" has left the seller's inventory. The further 25
        // seconds leave room for a late repeat to charge somebody again before the balances are
        // compared.
        games.Run(25);

        games.AssertFair(isSold: true);
        Assert.Equal("pip", Assert.Single(games.Bought).baseCarId);
        // After the sale, the car standing in the level and the selected one must be the same on
        // both sides; a game that swapped just one of them would go on with the wrong car.
        foreach (var game in (GameHost[])[games.Seller, games.Buyer])
            SaleGames.In(game, () => Assert.Equal(LevelManager.Instance.PlayerCar!.Design.Id, LevelManager.Instance.SelectedCarName()));
        // Steps reads the merged log of both games, and the whole list is compared, so one
        // unneeded retry or a second "finalized" fails here.
        Assert.Equal(["listed", "purchase_started", "buyer_commit_success", "ack_sent", "finalized"], games.Steps);
        Assert.All([games.Seller, games.Buyer], game =>
            Assert.Equal(1, game.Get<PersistentDataManager>().GetData<ProgressData>().playerStats.MultiplayerCarsTraded)
        );
        // Money and car are in one write, on both sides.
        Assert.Contains(games.Log, line =>
            line.Contains("EconomyData", StringComparison.Ordinal) && line.Contains("InventoryData", StringComparison.Ordinal)
        );
        // The seller's car leaves InventoryData and the buyer's arrives in OwnedCarInstancesData,
        // so this line of the log belongs to the buyer's write and the one before to the seller's.
        Assert.Contains(games.Log, line =>
            line.Contains("EconomyData", StringComparison.Ordinal) && line.Contains("OwnedCarInstancesData", StringComparison.Ordinal)
        );
    }

    [Fact]
    public void TwoWhoHaveTraded_HearEachOtherAgain_HoweverOftenTheyWereTurnedDownBefore()
    {
        // Each side is a game's own OthersRequests together with the key of the other player in
        // its session.
        using var games = new SaleGames();
        (OthersRequests Requests, string Other)[] sides =
        [
            .. from game in (GameHost[])[games.Seller, games.Buyer]
            let session = games.SessionOf(game)
            select (game.Get<OthersRequests>(), session.Players.Single(player => player.Id != session.LocalPlayer).Key),
        ];
        // The loop has no body because MayShow itself uses up what is allowed. It ends once the
        // other player is turned down, which is the state the trade has to lift.
        foreach (var (requests, other) in sides)
            while (requests.MayShow(other)) { }
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        Assert.True(games.Run(10, () => games.IsSold), games.Story);
        Assert.All(sides, side => Assert.True(side.Requests.MayShow(side.Other)));
    }

    /// <summary>Another buyer was quicker, or the seller has just got in.</summary>
    [Fact]
    public void WhoGetsNoCarIsToldAtOnce()
    {
        using var games = new SaleGames();
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        // No Run lies between the request and this line, so the network hasn't moved: the request
        // arrives when the seller is already back in his car.
        SaleGames.In(games.Seller, () => games.Seller.Get<NetworkPlayerSpawner>().LocalPlayer!.State = MPPlayerState.Car);
        Assert.True(games.Run(1, () => SessionGames.Sees(games.Buyer, "This offer no longer stands.")), games.Story);
        // The refusal is shown within a second; the rest of the time would bring to light a car or
        // a payment that came in spite of it.
        games.Run(5);
        games.AssertFair(isSold: false);
    }

    [Fact]
    public void APictureThatIsBlockedStaysUnseen_AlsoOnTheCarThatTheSellerGoesOnIn()
    {
        using var games = new SaleGames();
        var words = new LayerSaveData
        {
            isText = true,
            tx = "Bad",
            ca = 1,
            sx = 1,
            sy = 1,
        };
        string livery = new LiverySaveData { layers = [words] }.ToJson();
        // The block goes by the fingerprint of this very JSON, so the same string has to be saved
        // below. It is put on "tumble", the car the seller goes on in once "pip" is sold.
        games.Seller.Get<CloudChoice>().Own!.BlockLivery(LiveryModerationSnapshot.Fingerprint(livery));
        SaleGames.In(games.Seller, () => games.Seller.Get<LiveryPersistence>().SaveJson("tumble", livery));
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        // The buyer seeing "tumble" as the seller's car shows that the sale is through and the
        // next car has arrived.
        Assert.True(games.Run(20, () => games.Seen?.Shared.Variation.Value == "tumble"), games.Story);
        // The buyer's game asks once by itself, and gets no answer while the picture is being checked.
        games.Run(6);

        // Stays null until Look has its answer. An appearance with a null Livery therefore means
        // that the look came without its picture, not that no answer came.
        CarAppearance? seen = null;
        SaleGames.In(games.Buyer, () => Look().Forget());
        Assert.True(games.Run(30, () => seen is not null));
        Assert.Null(seen!.Livery);

        async Task Look() => seen = await games.Buyer.Get<CarCustomizationSync>().Fetch(games.Seen!.Shared, CancellationToken.None);
    }

    /// <summary>Whatever happens to the connection, nobody pays twice, and nobody pays without getting the car.</summary>
    [Fact]
    public void ALinkThatBreaksCostsNobodyMoney()
    {
        (string Moment, Func<SaleGames, bool> HasCome, double Silence, bool? IsSold)[] cases =
        [
            ("the request is on its way", _ => true, 6, true),
            ("the car is on its way", games => games.IsSent, 6, true),
            ("the buyer has paid", games => games.Bought.Count > 0, 6, true),
            ("the request is on its way", _ => true, 60, false),
            ("the car is on its way", games => games.IsSent, 60, false),
            ("the buyer has paid", games => games.Bought.Count > 0, 60, null),
        ];
        // Six seconds of silence are survived and the sale goes through. With 60 it fails, unless
        // the buyer has paid already: then his answer may or may not have got out before the cut,
        // hence the null.
        foreach (var (moment, hasCome, silence, isSold) in cases)
        {
            using var games = new SaleGames(delay: 0.1);
            games.List();
            games.Ask(MultiplayerCarSalePurchaseIntent.Drive);
            // Run asks its condition before it steps, so "_ => true" returns without a single
            // frame and the request is still on the link when it is cut.
            Assert.True(games.Run(10, () => hasCome(games)), moment);
            games.Cut(silence);
            // Thirty seconds outlast the short cut by 24, but end in the middle of the long one,
            // so fairness is checked there while the players still can't hear each other.
            games.Run(30);
            games.AssertFair(isSold, $"{moment}, {silence} s of silence");
            if (isSold is not null)
                continue;

            // Cut silences only the links that exist when it is called. A game that has lost its
            // room joins again over a new link, and the buyer's answer can come through.
            games.Meet();
            games.AssertSettled(isSold: true, moment);
        }
    }

    [Fact]
    public void ASilentBuyerIsAskedThreeTimesMore_ThenTheOfferEnds()
    {
        using var games = new SaleGames();
        games.List();
        // The buyer's game turns down the transfers of the sale and takes all others, so he stays
        // in the room as a player who just never answers.
        SaleGames.In(games.Buyer, () => games.SessionOf(games.Buyer).Transfers.Wants = (_, key, _) => key.A != 3);
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        games.Run(3);
        SaleGames.In(games.Seller, () => Assert.False(games.Seller.Get<CarSeller>().MayGetIn()));
        // Counted from the request, the offer still stands after 3 + 13 = 16 seconds and is over
        // after 21. The third retry and the wait for its answer have to fit in between.
        games.Run(13);
        Assert.True(games.Seller.Get<CarSeller>().IsListed);
        games.Run(5);

        Assert.Equal(["listed", "purchase_started", "retry_sent", "retry_sent", "retry_sent"], games.Steps);
        Assert.False(games.Seller.Get<CarSeller>().IsListed);
        Assert.True(games.Seller.Get<CarSeller>().MayGetIn());

        // He stays and keeps silent. After ten minutes the car may be offered again, but he can't block it a second time.
        SaleGames.In(games.Seller, () => Assert.False(games.Seller.Get<CarSeller>().TryListActiveCarForSale(SaleGames.Price)));
        games.Run(15);
        // Moves the sending time back instead of running 600 seconds, which would be 18,000
        // frames. Single also checks that the unanswered sale is still on record, although the
        // offer has ended.
        Assert.Single(games.Seller.Get<PersistentDataManager>().GetData<CarSalesData>().OpenSales.Values).SentAt -= TimeSpan.FromMinutes(10);
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        games.Run(5);
        // The same buyer's new request must not send the car out again: no sale is pending, and
        // the listing stays open for others.
        Assert.False(games.IsSent);
        Assert.True(games.Seller.Get<CarSeller>().IsListed);
        games.AssertFair(isSold: false);
    }

    /// <summary>Ten minutes after he has fallen silent, the car may go to another buyer. His money comes all the same, and costs no other car.</summary>
    [Fact]
    public void ABuyerWhoPaidAndAnswersTooLate_StillPaysTheSeller()
    {
        using var games = new SaleGames(delay: 0.1);
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        Assert.True(games.Run(10, () => games.Bought.Count > 0));
        games.Cut(60);
        // The link works again after 60 of these 70 seconds, yet the seller still has his car and
        // no money, while the buyer has paid.
        games.Run(70);
        games.AssertFair(isSold: false);
        int money = games.SellersMoney;
        // Plays the sale to somebody else by hand: "pip" goes for 1000 while "tumble" is selected.
        // Then another "pip" is put into the inventory, which the late answer could wrongly take
        // away.
        SaleGames.In(games.Seller, () =>
        {
            var sales = games.Seller.Get<OpenSales>();
            var car = sales.Identify(LevelManager.Instance.PlayerCar!);
            games.Seller.Get<PersistentDataManager>().GetDataHandler<ProgressDataHandler>().SelectCar("tumble");
            sales.Finish("to another buyer", car, livery: null, price: 1000);
            InventoryManager.Instance.AddCarsToInventory(["pip"]);
        });
        games.Meet();
        games.Run(30);
        SaleGames.In(games.Seller, () => GameStateManager.Instance.LoadMainMenu());
        games.Run(1);

        // Both payments count: 1000 from the other buyer and 30,000 from the late one. AssertFair
        // won't do here, as it allows the seller money only for a "pip" that is gone.
        Assert.Equal(money + 1000 + SaleGames.Price, games.SellersMoney);
        Assert.False(games.IsSold);
        Assert.Empty(games.Seller.Get<PersistentDataManager>().GetData<CarSalesData>().OpenSales);
    }

    [Fact]
    public void ABuyerWhoNeverTakesTheWholeCar_FreesItsSellerAfter300Seconds()
    {
        using var games = new SaleGames();
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        // Only large messages stand still, so the session lives on and the buyer doesn't count as
        // gone. The 400 seconds outlast the whole test, so the car can't arrive after all.
        games.HoldCars(400);
        Assert.True(games.Run(3, () => games.IsSent));
        // Counted from the moment the car went out, the seller is still held after 295 seconds and
        // free after 315, which brackets the limit of 300.
        games.Run(295);
        SaleGames.In(games.Seller, () => Assert.False(games.Seller.Get<CarSeller>().MayGetIn()));
        games.Run(20);

        SaleGames.In(games.Seller, () => Assert.True(games.Seller.Get<CarSeller>().MayGetIn()));
        Assert.False(games.Seller.Get<CarSeller>().IsListed);
        games.AssertFair(isSold: false);
    }

    /// <summary>The seller's next car is still being made then. Somebody else's departure is no fault of this game.</summary>
    [Fact]
    public void ABuyerWhoLeavesBeforeTheCarGoesOut_LeavesNoFaultBehind()
    {
        using var games = new SaleGames();
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        // The buyer leaves before the network has moved again, so no car can have been sent to him
        // yet.
        SaleGames.In(games.Buyer, () => games.Buyer.Get<NetworkSessionManager>().Shutdown());
        games.Run(20);

        Assert.True(games.Seller.Get<CarSeller>().IsListed);
        Assert.DoesNotContain(games.Log, line => line.Contains(" Error: ", StringComparison.Ordinal));
        games.AssertFair(isSold: false);
    }

    /// <summary>He may go on alone, and get out and in again there.</summary>
    [Fact]
    public void ASellerWhoLeavesTheRoomInTheMiddle_GetsIntoHisCar()
    {
        using var games = new SaleGames();
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        Assert.True(games.Run(10, () => games.IsSent));
        SaleGames.In(games.Seller, () =>
        {
            // The three lines run without a frame between them: it is Shutdown itself that frees
            // the seller, not a timeout that happens to pass.
            Assert.False(games.Seller.Get<CarSeller>().MayGetIn());
            games.Seller.Get<NetworkSessionManager>().Shutdown();
            Assert.True(games.Seller.Get<CarSeller>().MayGetIn());
        });
    }

    [Fact]
    public void TheLogTellsWhyACarIsNotForSale()
    {
        using var games = new SaleGames();
        var seller = games.Seller.Get<CarSeller>();
        var zone = games.Seller.World.Find<MultiplayerCarSaleZoneTrigger>()!.Object;
        // Has to come before the first List, which makes him get out: only now is he still in his
        // car, as the "state=Car" expected below demands.
        SaleGames.In(games.Seller, () => Assert.False(seller.TryListActiveCarForSale()));
        EndsListing(() => zone.Active = false, "no longer listed: sale zone disabled");
        SaleGames.In(games.Seller, () => Assert.False(seller.TryListActiveCarForSale(SaleGames.Price)));
        zone.Active = true;
        // The zone has to notice the car again after being switched on, or the next listing would
        // be refused.
        games.Run(1);
        EndsListing(
            () => games.Seller.Get<NetworkPlayerSpawner>().LocalPlayer!.State = MPPlayerState.Car,
            "no longer listed: seller entered active car"
        );
        EndsListing(zone.Destroy, "no longer listed: sale zone destroyed");

        AssertLogged("not listed: seller must be on foot; state=Car");
        AssertLogged("not listed: seller active car is not tracked in a sale zone");

        void EndsListing(Action act, string reason)
        {
            // List also puts the seller on foot, so the case that ends with him in the car doesn't
            // spoil the next one.
            games.List();
            SaleGames.In(games.Seller, act);
            games.Run(0.5);
            AssertLogged(reason);
        }

        void AssertLogged(string line) => Assert.Contains(games.Log, entry => entry.EndsWith($"[CAR-SALE] {line}", StringComparison.Ordinal));
    }

    [Fact]
    public void AnImpatientSellerIsPaidAllTheSame()
    {
        using var games = new SaleGames();
        games.List();
        // The buyer's game is busy for some seconds.
        var incoming = games.SessionOf(games.Buyer).Transfers;
        // Kept so that the buyer can take the car later. In between he turns down what belongs to
        // the sale, as if too busy.
        var wants = incoming.Wants;
        SaleGames.In(games.Buyer, () => incoming.Wants = (_, key, _) => key.A != 3);
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        Assert.True(games.Run(3, () => games.IsSent));
        // Eight tries, half a second apart, make 4 seconds. Each must be refused, and none may
        // call off the sale, which a later retry then completes.
        for (int i = 0; i < 8; i++)
        {
            SaleGames.In(games.Seller, () => Assert.False(games.Seller.Get<CarSeller>().MayGetIn()));
            games.Run(0.5);
        }

        SaleGames.In(games.Buyer, () => incoming.Wants = wants);
        Assert.True(games.Run(10, () => games.IsSold), string.Join('\n', games.Log));
        games.AssertFair(isSold: true);
    }

    /// <summary>A payload that comes again, soon or late, gets the same answer and costs nothing.</summary>
    [Fact]
    public void WhatIsBoughtStaysBought()
    {
        using var games = new SaleGames();
        (DataKey Key, byte[] Message) payload = default;
        // Keeps the latest purchase payload that reached the buyer; a message with another key
        // leaves the value as it was.
        games.SessionOf(games.Buyer).Transfers.Received += (_, key, message) =>
            payload = SellerRules.IsPurchasePayloadReliableKey(key) ? (key, message) : payload;
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        Assert.True(games.Run(10, () => games.IsSold));

        SendAgain("cached");
        // The same bytes are sent twice: soon after the sale the answer must be logged as
        // "cached", and 300 seconds later as "reconstructed".
        games.Run(300);
        SendAgain("reconstructed");
        games.AssertFair(isSold: true);

        void SendAgain(string source)
        {
            SaleGames.In(games.Seller, () =>
                games.SessionOf(games.Seller).Transfers.Send(games.SessionOf(games.Buyer).LocalPlayer, payload.Key, payload.Message)
            );
            Assert.True(
                games.Run(2, () =>
                    games.Log.Any(line => line.Contains($"ack_replayed", StringComparison.Ordinal) && line.Contains(source, StringComparison.Ordinal))
                )
            );
        }
    }

    /// <summary>His next car can't take its place beside the sold one: he is paid in his garage, however often the buyer answers.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AHandoverThatStopsHalfway_PaysTheSellerOnce(bool hasGotIn)
    {
        using var games = new SaleGames();
        // Empty until the buyer's answer reaches the seller, so its length tells when it has come;
        // the same bytes are sent again later.
        byte[] answer = [];
        games.SessionOf(games.Seller).Transfers.Received += (_, key, message) =>
            answer = SellerRules.IsPurchaseAckReliableKey(key) ? message : answer;
        games.List();
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        Assert.True(games.Run(10, () => games.Bought.Count == 1));
        // The buyer has just got the car and his answer is still on its way. Getting in, or taking
        // away the level's GameplayContainer, keeps the seller's game from completing the handover
        // when it arrives.
        SaleGames.In(games.Seller, () =>
        {
            if (hasGotIn)
                games.Seller.Get<NetworkPlayerSpawner>().LocalPlayer!.State = MPPlayerState.Car;
            else
                typeof(LevelManager).GetProperty(nameof(LevelManager.GameplayContainer))!.SetValue(LevelManager.Instance, null);
        });
        Assert.True(games.Run(5, () => answer.Length > 0));

        var (session, seller) = (games.SessionOf(games.Buyer), games.SessionOf(games.Seller).LocalPlayer);
        for (int i = 0; i < 3; i++)
            SaleGames.In(games.Buyer, () => session.Transfers.Send(seller, new DataKey(3, 2, seller.Number, 1), answer));
        games.Run(2);
        // Neither sold nor for sale: the sale stays open in between, and the three repeated
        // answers must not finish it. Only the return to the main menu in AssertSettled does.
        Assert.False(games.IsSold || games.Seller.Get<CarSeller>().IsListed);
        games.AssertSettled(isSold: true);
    }

    [Fact]
    public void ACheatingSellerGetsNothing()
    {
        using var games = new SaleGames();
        games.List();
        var session = games.SessionOf(games.Seller);
        var buyer = games.SessionOf(games.Buyer).LocalPlayer;

        // Nobody has asked for it.
        Send(Payload("a", SaleGames.Price), 1);
        games.Run(1);
        // Asked for, but dearer, and another car.
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        // The buyer's real request is open at the same time, so these come when a car is expected
        // and must fail on their contents. Each has its own nonce and thus a key of its own.
        Send(Payload("b", SaleGames.Price + 1), 2);
        Send(Payload("c", SaleGames.Price, car: "tumble"), 3);
        games.Run(1);

        // The honest sale may or may not have come through by now, so the count is left open: no
        // car leaves 100,000 and one leaves 70,000. Had the dearer payload been taken, 69,999
        // would be left.
        Assert.Equal(SaleGames.BuyersMoney - games.Bought.Count * SaleGames.Price, games.MoneyLeft);
        Assert.All(games.Bought, car => Assert.Equal("pip", car.baseCarId));

        void Send(MultiplayerVehiclePurchasePayload payload, int nonce) =>
            SaleGames.In(games.Seller, () =>
                session.Transfers.Send(buyer, new DataKey(3, 1, session.LocalPlayer.Number, nonce), payload.Serialize())
            );

        // The buyer's number and the intent are right, so besides the made-up id only price and
        // car differ from an honest payload.
        MultiplayerVehiclePurchasePayload Payload(string id, int price, string car = "pip") =>
            new()
            {
                transactionId = id,
                buyerPlayerId = buyer.Number,
                baseCarId = car,
                lockedVariationId = car,
                salePrice = price,
                buyerPostPurchaseIntent = MultiplayerCarSalePurchaseIntent.SendToGarage,
            };
    }

    [Fact]
    public void ACheatingBuyerGetsNoCarTwice_AndTheSellerIsPaidOnce()
    {
        using var games = new SaleGames();
        games.List();
        var (session, seller) = (games.SessionOf(games.Buyer), games.SessionOf(games.Seller).LocalPlayer);
        // An answer to nothing.
        Answer("made up");
        games.Run(1);
        games.AssertFair(isSold: false);

        byte[] genuine = [];
        // The answer without a transaction passes through here too. The true one comes later,
        // since the car must first reach the buyer, and replaces it.
        games.SessionOf(games.Seller).Transfers.Received += (_, key, message) => genuine = key is { A: 3, B: 2 } ? message : genuine;
        games.Ask(MultiplayerCarSalePurchaseIntent.SendToGarage);
        Assert.True(games.Run(10, () => games.IsSent));
        // While the seller waits for the true answer, one comes without a transaction.
        Answer(null);
        Assert.True(games.Run(10, () => games.IsSold));
        // The log covers both games from the start, so neither the made-up answer nor the one with
        // a null id may have caused a warning.
        Assert.DoesNotContain(games.Log, line => line.Contains(" Warning: ", StringComparison.Ordinal));
        // The true answer comes three times more; the seller must still have been paid 30,000
        // once.
        for (int i = 0; i < 3; i++)
            SaleGames.In(games.Buyer, () => session.Transfers.Send(seller, new DataKey(3, 2, seller.Number, 1), genuine));
        games.Run(2);
        games.AssertFair(isSold: true);

        void Answer(string? id)
        {
            // Price and success look right, so an answer can be turned down only for its
            // transaction id.
            var ack = new MultiplayerCarSaleAckPayload
            {
                transactionId = id!,
                success = true,
                salePrice = SaleGames.Price,
                buyerDebitedSoftCurrency = true,
            };
            SaleGames.In(games.Buyer, () => session.Transfers.Send(seller, new DataKey(3, 2, seller.Number, 1), ack.Serialize()));
        }
    }

    [Fact]
    public void ACarWithTheLargestLiveryChangesHandsWithin5Seconds()
    {
        using var games = new SaleGames(delay: 0.075);
        SaleGames.In(games.Seller, () =>
        {
            // 950 layers of 190 letters make 180,500 characters of text alone; the other fields
            // bring the JSON into the range checked below, which keeps this a test of a large
            // livery.
            var layers = Enumerable
                .Range(0, 950)
                .Select(i => new LayerSaveData
                {
                    isText = true,
                    tx = new string((char)('A' + i % 26), 190),
                    ca = 1,
                    sx = 1,
                    sy = 1,
                });
            string livery = new LiverySaveData { layers = [.. layers] }.ToJson();
            Assert.InRange(livery.Length, 200_000, 330_000);
            games.Seller.Get<LiveryPersistence>().SaveJson("pip", livery);
        });
        games.List();
        // Everybody has got the look of his car by now.
        games.Run(10);
        games.Ask(MultiplayerCarSalePurchaseIntent.Drive);

        // The 5 seconds start when the request is made, and end when the seller has handled the
        // answer, so they include both the car's transfer and the way back.
        Assert.True(games.Run(5, () => games.IsSold), string.Join('\n', games.Log));
    }
}
