using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Texts;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Lessons;

/// <summary>
/// Writes down what is said, praised and blamed in a lesson, each with the seconds, the metres to a place, and the speed.
/// It is there from the start of the lesson, and writes once it is opened.
/// </summary>
internal sealed class LessonDiary(Player player, float place)
{
    /// <summary>What is gone sooner, nobody reads.</summary>
    private const float ReadingSeconds = 0.6f;

    /// <summary>Metres of the lesson's way that are ticked off together.</summary>
    private const float Piece = 20;

    private readonly HashSet<int> _driven = [];
    private double? _openedAt;
    private int _firstScore;

    public bool IsClosed { get; set; }

    /// <summary>Whether the car was off the way when the lesson ended.</summary>
    public bool EndsOffRoute { get; private set; }

    /// <summary>The share of the lesson's way that the car has been on.</summary>
    public float Driven => _driven.Count / MathF.Ceiling(player.Route.Length / Piece);

    /// <summary>Mistakes, and slips that cost nothing, in their order. To be put back is neither.</summary>
    public string Blames => string.Join(' ', from score in Scores where score is { Amount: <= 0, Reason: not "PUT_BACK" } select score.Reason);

    private IEnumerable<Score> Scores => MissionManager.Instance.Scores.Skip(_firstScore);

    public void Open() => (_openedAt, _firstScore) = (player.Game.Time.Now, MissionManager.Instance.Scores.Count);

    public async Task Keep()
    {
        var (time, route, scores) = (player.Game.Time, player.Route, 0);
        var (said, written, since) = ("", "", 0.0);
        for (; !IsClosed && player.IsInLesson && player.Game.World.Find<Instructor>() is { } instructor; await Wait.NextFrame())
        {
            if (Vector3.Distance(route.Nodes[player.NearestNode].worldPosition, player.Car.Transform.Position) < 12)
                _driven.Add((int)(player.Here / Piece));
            EndsOffRoute = player.IsOffRoute;
            if (_openedAt is null)
                continue;

            foreach (var score in Scores.Skip(scores))
                Write($"** {Localized.Text(score.Reason)} {score.Amount:+0;-0;0}");
            scores = Scores.Count();
            string now = Describe(instructor);
            if (now != said)
                (said, since) = (now, time.Now);
            if (said != written && time.Now >= since + ReadingSeconds)
                Write(written = said);
        }
    }

    private string Describe(Instructor instructor)
    {
        var words = from advice in (Advice?[])[instructor.Way, instructor.Care] where advice is not null select Localized.Text(advice.TextKey);
        string where = player.RunningEvent is { } running ? $"  [{running.GetType().Name["RouteEvent".Length..]}]" : "";
        return string.Join(" + ", words) + where + (player.IsOffRoute ? "  [off the way]" : "");
    }

    private void Write(string line) =>
        player.Note($"{player.Game.Time.Now - _openedAt, 5:0} s {player.Here - place, 6:0} m {player.Car.SpeedKmh, 4:0} km/h  {line}");
}
