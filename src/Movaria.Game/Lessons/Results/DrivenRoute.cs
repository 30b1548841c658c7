using Movaria.Game.Core;
using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Navigation;
using Movaria.Game.Texts;

namespace Movaria.Game.Lessons.Results;

/// <summary>The lesson's route with a mark where each mistake was made, and how long and far the drive has been.</summary>
public sealed class DrivenRoute : Element
{
    public DrivenRoute(World world, int number, Strings strings)
    {
        var map = new RouteMap(MapNavigation.Instance.Profile, new Edges(36, 24, 44, 80))
        {
            Mistakes = [.. MissionManager.Instance.Scores.Where(score => score.Amount < 0).Select(score => score.Place)],
        };
        var route = world.Find<MissionLoader>()!.Route!;
        map.WhenAttached(_ => map.Show(route, number));

        var figures = new Row(Space.M)
        {
            Figure(Symbol.TimerOutline, TimeFormatter.Duration(world.Find<LessonClock>()!.Seconds)),
            Figure(Symbol.RoadVariant, TripFormat.Distance(Repository.Instance.Get<MissionCompleteModel>().TraveledDistance.Value, strings)),
        };
        this.Holding(
            map,
            new Shade(ShadeSide.Bottom, 0.3f, 245),
            figures.Packs(Align.Center, Justify.Between).Pin(Anchor.BottomEdge, left: 20, right: 20, bottom: Space.M)
        );
    }

    protected override void PaintOver(Painter painter) => painter.Outline(LocalBounds, Palette.Hairline);

    private static Row Figure(Symbol symbol, string value) =>
        new Row(6) { symbol.Icon(20, Palette.Mist), new Label(value, TypeScale.Figure) }.Packs(Align.Center);
}
