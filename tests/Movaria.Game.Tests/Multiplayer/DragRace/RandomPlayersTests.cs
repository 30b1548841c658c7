/*
 * Lets three simulated players press buttons against each other for a given number of simulated
 * minutes per seed. One Random, made from the seed, sets the delay and loss of the connections and
 * picks each press, so a failing seed can be played again. While the day runs, the test checks
 * that no two races are well under way at once. Afterwards it lets races end, sends everybody
 * home, checks that all are free, and adds up by race the payments that each Presser has
 * collected.
 */
using System.Globalization;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Session.Timing;

namespace Movaria.Game.Tests.Multiplayer.DragRace;

/// <summary>
/// Three players press anything at any time, over poor connections. Whatever they do, money neither appears nor gets lost,
/// two races never share the strip, and in the end everybody is free and back where he was.
/// </summary>
public sealed class RandomPlayersTests
{
    /// <summary>More by hand: RANDOM_PLAYERS="first seed, seeds, minutes of each".</summary>
    private static readonly int[] Extent =
    [
        .. (Environment.GetEnvironmentVariable("RANDOM_PLAYERS") ?? "1,6,30")
            .Split(',')
            .Select(part => int.Parse(part, CultureInfo.InvariantCulture)),
    ];

    /// <summary>
    /// With "1,6,30" the seeds are 1 to 6, and each is played for 30 simulated minutes.
    /// </summary>
    public static TheoryData<int> Seeds => [.. Enumerable.Range(Extent[0], Extent[1])];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void WhateverTheyPress_MoneyAndStripAddUp(int seed)
    {
        var random = new Random(seed);
        using var day = new RaceDay(delay: random.NextDouble() * 0.4, loss: random.NextDouble() * 0.1, seed);
        var players = new[] { "Anna", "Ben", "Carl" }.Select(name => new Presser(name, day, random)).ToArray();
        for (double end = day.Now + 60 * Extent[2]; day.Now < end; )
        {
            players[random.Next(players.Length)].PressAnything(players);
            // Now and then nothing for a whole race.
            double pause = random.NextDouble() < 0.05 ? 25 : random.NextDouble() * random.NextDouble() * 3;
            // Outside the long waits the pause stays below 3 seconds and is 0.75 on average, as
            // the product of two random numbers leans towards zero. Presses can so come while
            // earlier messages are still on their way.
            for (double until = day.Now + pause; day.Now < until; )
            {
                day.Run(0.1);
                // Opponents share the same Race, so Distinct turns a pair into one entry, and two
                // entries mean two races.
                var running = players.Where(player => player.IsWellUnderWay).Select(player => player.Racer.Messenger.Race).Distinct();
                Assert.True(running.Count() < 2, $"two races on one strip\n{Story(day, day.Now)}");
            }
        }

        // Races that have begun get 40 seconds to end, and after GoHome the messages get another
        // 15 to arrive. Without these waits the checks could meet a strip that is still reserved.
        day.Run(40);
        foreach (var player in players)
            player.GoHome();
        day.Run(15);
        foreach (var player in players)
            player.AssertIsFree();
        AssertPaidFairly(players, day);
    }

    /// <summary>One of the two gets both stakes, or each gets back his own. Only whoever leaves the room may leave money behind.</summary>
    private static void AssertPaidFairly(Presser[] players, RaceDay day)
    {
        var races = players.SelectMany(player => player.Payments).GroupBy(payment => payment.Race).ToArray();
        TestContext.Current.SendDiagnosticMessage($"{races.Length} races for money");
        // A run with hardly any money at stake would prove little, so an Extent with too few
        // minutes can fail here.
        Assert.True(races.Length > 5);
        foreach (var race in races)
        {
            // Two stakes of 500 and a prize of 1000 add up to 0, and so do two stakes that are
            // both paid back. A sum above 0 fails in any case, a sum below 0 unless somebody has
            // left this very race.
            int sum = race.Sum(payment => payment.Money);
            bool hasSomebodyLeft = players.Any(player => player.Left.Contains(race.Key));
            Assert.True(sum == 0 || (sum < 0 && hasSomebodyLeft), StoryOf(race, day));
        }
    }

    private static string StoryOf(IGrouping<TickTimer, (TickTimer, int Money)> race, RaceDay day)
    {
        string payments = string.Join(' ', race.Select(payment => payment.Money));
        // Target counts ticks while the log is kept in seconds, hence the factor.
        return $"race {race.Key.Target}: {payments}\n{Story(day, race.Key.Target * TickTimer.TickSeconds)}";
    }

    private static string Story(RaceDay day, double about) =>
        string.Join(
            '\n',
            day.Log.Where(line => line.Time > about - 40 && line.Time < about + 30).Select(line => $"{line.Time - about:0.00} {line.Line}")
        );

    /// <summary>A player who presses the buttons that his screen offers him, and some that it doesn't.</summary>
    private sealed class Presser
    {
        private const int Rich = 10_000_000;

        private readonly RaceDay _day;
        private readonly Random _random;
        private int _resultsBefore;

        public Presser(string name, RaceDay day, Random random)
        {
            (_day, _random) = (day, random);
            Racer = Join(name);
        }

        public PaperRacer Racer { get; private set; }

        /// <summary>
        /// Payments and Left belong to the Presser and outlive his Racer, so races from before a
        /// ComeAgain still enter the sums.
        /// </summary>
        public List<(TickTimer Race, int Money)> Payments { get; } = [];

        /// <summary>The races that he has left without a result.</summary>
        public HashSet<TickTimer> Left { get; } = [];

        /// <summary>
        /// Looking only between 4 and 8 seconds after green leaves out the start and the end of a
        /// race, where delayed messages may let the players' views differ for a moment.
        /// </summary>
        public bool IsWellUnderWay => Racer is { IsStanding: false, Messenger: { Busy: true, SinceGreen: > 4 and < 8 } };

        private DragRaceMessenger Messenger => Racer.Messenger;

        /// <summary>
        /// A result counts for the present race only if it came after the last Prepared, which
        /// notes how many there were.
        /// </summary>
        private bool HasResult => Messenger.Busy && Racer.Results.Count > _resultsBefore;

        public void PressAnything(Presser[] players)
        {
            // He buys something in the middle of anything, or earns money again.
            if (_random.Next(15) == 0)
                Racer.Money = Racer.Money < Rich / 2 ? Rich : _random.Next(12_000);
            if (Racer.Invitation is not null && _random.Next(2) == 0)
            {
                Racer.Accept();
                return;
            }

            // Draws 0 to 8 invite, but a third of them hit himself and do nothing. 17 and 18 do
            // nothing without a result, and 19 comes again only once in three, so about one in 60
            // of these draws.
            switch (_random.Next(20))
            {
                case < 9:
                    var other = players[_random.Next(players.Length)].Racer;
                    if (other != Racer)
                        Messenger.InviteToRace(other.Session.LocalPlayer, DragRaceMessenger.Stakes[_random.Next(3)]);
                    break;
                case 9 or 10:
                    Messenger.RequestJoinAreaQueue(Racer.Strip);
                    break;
                case 11:
                    Messenger.RequestLeaveAreaQueue();
                    break;
                case 12:
                    Messenger.RequestSoloStartFromQueue(Racer.Strip);
                    break;
                case < 17:
                    Racer.WantRematch();
                    break;
                case < 19 when HasResult:
                    Racer.Exit();
                    break;
                case 19 when _random.Next(3) == 0:
                    ComeAgain();
                    break;
            }
        }

        public void GoHome()
        {
            Messenger.RequestLeaveAreaQueue();
            // Noted before Exit, while Race and HasResult still tell of the race that he gives up.
            Leave();
            if (Messenger.Busy)
                Racer.Exit();
        }

        public void AssertIsFree()
        {
            Assert.False(Messenger.Busy, $"{Racer.Name} is busy");
            Assert.False(Racer.Strip.IsReserved(), $"The strip belongs to {Racer.Strip.AllocatedBy.Value}");
            Assert.Equal(0, Racer.Strip.GetQueuePlayerCount());
            Assert.Equal(500, Racer.Place!.Value.Position.Z);
        }

        private void ComeAgain()
        {
            // The old Racer must be judged before he is replaced, since Leave reads the current
            // one.
            Leave();
            Racer.Session.Dispose();
            _day.Racers.Remove(Racer);
            Racer = Join(Racer.Name);
        }

        private void Leave()
        {
            if (Messenger.Race.IsRunning && !HasResult)
                Left.Add(Messenger.Race);
        }

        private PaperRacer Join(string name)
        {
            var racer = _day.Join(name);
            racer.Money = Rich;
            racer.Paid += (race, money) => Payments.Add((race, money));
            racer.Prepared += () =>
            {
                // About 3 in 100 races get null, the others a value between 9 and 17.
                racer.Takes = _random.NextDouble() < 0.03 ? null : 9 + 8 * _random.NextSingle();
                _resultsBefore = racer.Results.Count;
            };
            // The count of a former racer would be wrong for the new one, who starts without
            // results.
            _resultsBefore = 0;
            return racer;
        }
    }
}
