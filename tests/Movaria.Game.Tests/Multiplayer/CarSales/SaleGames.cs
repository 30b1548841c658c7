using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.CarSales.Buying;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.CarSales.Zones;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Online;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Physics.Bodies;
using Movaria.Plays.Driving;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Scenes;

namespace Movaria.Game.Tests.Multiplayer.CarSales;

/// <summary>Two players in one room, each on a ground of his own: one may sell there, the other has money.</summary>
internal sealed class SaleGames : IDisposable
{
    public const int Price = 30_000,
        BuyersMoney = 100_000;

    private const float FrameSeconds = 1 / 30f;

    private const string SoldCar = "pip",
        NextCar = "tumble";

    private readonly RoughNetwork _network;
    private readonly List<(GameHost Game, RoughLink Link)> _links = [];
    private readonly int _sellersMoney;
    private readonly string? _folder;
    private readonly GameHost? _host;
    private GameHost? _joining;
    private double _now;

    /// <param name="folder">Where both games save; without one, nothing is written.</param>
    /// <param name="hasHost">A third game, without a car, holds the room. Else the seller's does.</param>
    public SaleGames(double delay = 0.05, string? folder = null, bool hasHost = false)
    {
        _folder = folder;
        _network = new(
            new Roughness
            {
                Delay = delay,
                Jitter = 0,
                Loss = 0,
                Duplicates = 0,
            }
        );
        if (hasHost)
            Join(_host = Start());
        Seller = Start(FolderOf("seller"));
        MakeNeighbours();
        InventoryManager.Instance.AddCarsToInventory([SoldCar, NextCar]);
        OpenSaleZone(Seller);
        Join(Seller);
        Buyer = Start(FolderOf("buyer"));
        MakeNeighbours();
        Join(Buyer);
        Assert.True(Run(1, () => Seen is not null));
        In(Buyer, () =>
        {
            GameEconomyManager.Instance.SetMoney(BuyersMoney);
            Buyer.Get<PersistentDataManager>().SaveData();
        });
        Run(0.1);
        _sellersMoney = SellersMoney;
    }

    /// <summary>The events of the sale, in their order.</summary>
    public IEnumerable<string> Steps =>
        Log.Select(line => line.Split("event car_sale_")).Where(parts => parts.Length > 1).Select(parts => parts[1].Split(' ')[0]);

    /// <summary>The sales, for whoever has to find out what went wrong.</summary>
    public string Story =>
        string.Join(
            '\n',
            Log.Where(line => line.Contains("event car_sale", StringComparison.Ordinal) || line.Contains("[CAR-SALE]", StringComparison.Ordinal))
        );

    /// <summary>What both games have logged.</summary>
    public List<string> Log { get; } = [];

    public GameHost Seller { get; private set; }

    public GameHost Buyer { get; private set; }

    /// <summary>Those that have been started.</summary>
    private IEnumerable<GameHost> Games => new[] { _host, Seller, Buyer }.OfType<GameHost>();

    /// <summary>What the buyer sees of the seller's car.</summary>
    public RemoteCar? Seen => Buyer.World.Find<RemoteCar>();

    public int SellersMoney => MoneyOf(Seller);

    public int MoneyLeft => MoneyOf(Buyer);

    public bool IsSold => !Seller.Get<PersistentDataManager>().GetData<InventoryData>().CarParts.ContainsKey(SoldCar);

    public IReadOnlyCollection<OwnedCarInstanceData> Bought => Buyer.Get<PersistentDataManager>().GetData<OwnedCarInstancesData>().Instances.Values;

    /// <summary>The seller gets out and names his price.</summary>
    public void List() => In(Seller, () =>
        {
            Leave();
            Assert.True(Seller.Get<CarSeller>().TryListActiveCarForSale(Price));
        });

    public void Ask(string intent)
    {
        Run(1, () => OfferSeenBy(Buyer) is { IsCurrent: true });
        In(Buyer, () =>
        {
            Leave();
            Assert.True(Buyer.Get<NetworkCarSaleMessenger>().RequestBuyActiveCar(OfferSeenBy(Buyer)!, intent));
        });
    }

    /// <summary>The car is on its way to the buyer.</summary>
    public bool IsSent => Seller.Get<CarSeller>().HasPendingSale;

    public NetSession SessionOf(GameHost game) => game.Get<SessionModule>().Session!;

    /// <param name="isSold">Null if it may have come to either.</param>
    public void AssertFair(bool? isSold, string when = "")
    {
        string story = $"{when}\n{Story}";
        Assert.True(
            Bought.Count * Price == BuyersMoney - MoneyLeft && Bought.Count < 2,
            $"The buyer has paid {BuyersMoney - MoneyLeft} for {Bought.Count} cars: {story}"
        );
        Assert.True(SellersMoney == _sellersMoney + (IsSold ? Price : 0), $"The seller has got {SellersMoney - _sellersMoney}: {story}");
        Assert.True(!IsSold || Bought.Count == 1, $"The car is gone: {story}");
        Assert.True(isSold is null || isSold == IsSold, $"Sold: {IsSold}, {story}");
    }

    /// <summary>The buyer has answered for each car that went out, and the seller is back in his garage.</summary>
    public void AssertSettled(bool isSold, string when = "")
    {
        var open = Seller.Get<PersistentDataManager>().GetData<CarSalesData>().OpenSales;
        Assert.True(Run(30, () => open.Values.All(sale => sale.IsBought)), $"No answer: {when}");
        In(Seller, () => GameStateManager.Instance.LoadMainMenu());
        Run(1);
        AssertFair(isSold, when);
        Assert.Equal(isSold, Bought.Count == 1);
    }

    /// <summary>A game is gone from one moment to the next, and is started again with what was on its disk.</summary>
    public void Kill(GameHost game)
    {
        bool isSeller = game == Seller;
        string disk = FolderOf(isSeller ? "seller" : "buyer")!,
            found = FolderOf(Guid.NewGuid().ToString())!;
        foreach (var file in new DirectoryInfo(disk).EnumerateFiles("*", SearchOption.AllDirectories).Where(file => file.Name != "in-use.lock"))
        {
            string copy = Path.Combine(found, Path.GetRelativePath(disk, file.FullName));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            file.CopyTo(copy);
        }

        // Nobody hears it say good-bye.
        foreach (var (_, link) in _links.Where(known => known.Game == game))
            link.SilentUntil = double.PositiveInfinity;
        game.Dispose();
        Directory.Delete(disk, recursive: true);
        Directory.Move(found, disk);
        var again = Start(disk);
        (Seller, Buyer) = isSeller ? (again, Buyer) : (Seller, again);
        MakeNeighbours();
    }

    /// <summary>A folder in the place of the unfinished file makes each write fail, as a full disk does. Delete it to end that.</summary>
    public DirectoryInfo FillDisk(string game) => Directory.CreateDirectory(Path.Combine(FolderOf(game)!, "Journal.json.new"));

    /// <summary>The room ends with its host. The other two go on in another one by themselves.</summary>
    public void LoseHost()
    {
        NetSession[] ended = [SessionOf(Seller), SessionOf(Buyer)];
        In(_host!, _host!.Get<NetworkSessionManager>().Shutdown);
        Assert.True(
            Run(30, () =>
                new[] { Seller, Buyer }.All(game => game.Get<NetworkSessionManager>().Runner is { Players.Count: 2 } next && !ended.Contains(next))
            )
        );
    }

    /// <summary>Both are in one room again.</summary>
    public void Meet()
    {
        foreach (var game in (GameHost[])[Seller, Buyer])
        {
            if (game.Get<NetworkSessionManager>().Runner is null)
                Join(game);
        }

        Assert.True(Run(30, () => Seller.Get<NetworkPlayerSpawner>().Players.Count == 2), string.Join('\n', Log));
    }

    /// <summary>Nothing comes or goes any more for so many seconds.</summary>
    public void Cut(double seconds) => _links.ForEach(known => known.Link.SilentUntil = _now + seconds);

    /// <summary>Large messages stand still for so many seconds: the players still hear each other, but no car arrives.</summary>
    public void HoldCars(double seconds) => _links.ForEach(known => known.Link.BulkSilentUntil = _now + seconds);

    /// <returns>Whether it has come true in time.</returns>
    public bool Run(double seconds, Func<bool>? until = null)
    {
        for (double end = _now + seconds; _now < end; _now += FrameSeconds)
        {
            if (until?.Invoke() == true)
                return true;
            _network.Step(_now);
            foreach (var game in Games)
                game.Step(FrameSeconds);
        }

        return until is null;
    }

    /// <summary>What the other player asks for his car, or asked last.</summary>
    public static SaleOffer? OfferSeenBy(GameHost game) =>
        game.World.Find<RemoteCar>() is { } car && game.Get<NetworkPlayerSpawner>() is var players && players.PlayerOf(car.Shared) is { } seller
            ? new SaleOffer(players.Share<SaleListing>(seller)!, car.Shared)
            : null;

    /// <summary>Around the place where that player's car stands.</summary>
    public static void OpenSaleZone(GameHost game)
    {
        var zone = game.World.Create("Sale zone");
        zone.Add(new TriggerZone { Shape = new BoxCollider(new Vector3(30)) });
        zone.Add(new MultiplayerCarSaleZoneTrigger());
    }

    public static int MoneyOf(GameHost game) => game.Get<PersistentDataManager>().GetData<EconomyData>().Money;

    public static void In(GameHost game, Action act)
    {
        game.Step(0);
        act();
    }

    public void Dispose()
    {
        foreach (var game in Games.Reverse())
            game.Dispose();
    }

    /// <summary>Of one of the two games.</summary>
    public string? FolderOf(string game) => _folder is null ? null : Path.Combine(_folder, game);

    private void MakeNeighbours()
    {
        var doors = Games.Select(game => (ScriptedDoor)game.Get<RoomDoor>()).ToArray();
        foreach (var door in doors)
        {
            door.Neighbours.Clear();
            door.Neighbours.AddRange(doors.Where(other => other != door));
        }
    }

    private static void Leave()
    {
        GameHost.Current.Get<NetworkPlayerSpawner>().LocalPlayer!.State = MPPlayerState.Character;
    }

    private GameHost Start(string? folder = null)
    {
        bool isNew = !Directory.Exists(folder);
        var game = new StartedGame(new GarageOpening(), new GameOptions { SaveFolder = folder }).Host;
        var progress = game.Get<PersistentDataManager>().GetDataHandler<ProgressDataHandler>();
        if (isNew)
            progress.SelectCar(SoldCar);
        game.Finish(new ProvingGround { Car = SoldCar }.Open(game));
        game.Log.Written += entry => Log.Add($"{_now:0.00} {entry}");
        game.Get<LocalLog>().Written += line => Log.Add($"{_now:0.00} {line}");
        ((ScriptedDoor)game.Get<RoomDoor>()).Wire = () =>
        {
            var (player, room) = _network.Connect();
            _links.Add((_joining!, player));
            return (player, room);
        };
        return game;
    }

    private void Join(GameHost game)
    {
        _joining = game;
        var joining = game.Get<NetworkSessionManager>().JoinSession(new SessionConfiguration { SessionName = "sale" }, CancellationToken.None);
        Assert.True(Run(20, () => joining.IsCompleted));
        if (game != _host)
            In(game, () => game.Get<NetworkPlayerSpawner>().SpawnPlayer(LevelManager.Instance.PlayerCar!));
    }
}
