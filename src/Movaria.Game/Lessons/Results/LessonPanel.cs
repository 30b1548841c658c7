using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Results;

/// <summary>Takes the place of the driving display when a lesson is over. It stays until the next drive has been loaded.</summary>
public abstract class LessonPanel : BasePanel
{
    [Inject]
    private DrivingKeys _keys;

    protected static GameStateConfiguration Configuration => LevelManager.Instance.GameStateConfiguration;

    /// <summary>The configured lesson, or one that comes after it.</summary>
    protected static UIMissionInfoData? Lesson(int ahead = 0) =>
        UIMissionInfoData
            .AllOf(Configuration.VehicleType, Configuration.MapName)
            .SkipWhile(lesson => lesson.MissionIndex < Configuration.MissionIndex)
            .ElementAtOrDefault(ahead);

    protected static Panel Frost() => Plates.Frost(Palette.Ink.WithAlpha(150));

    /// <summary>Of two buttons pressed in one frame only the first counts.</summary>
    protected static void Leave(Action how)
    {
        if (SceneLoaderManager.IsRunning)
            return;
        RaycastHandler.Instance.DisableGlobalRaycast();
        how();
    }

    protected static void LoadMainMenu() => Leave(GameStateManager.Instance.LoadMainMenu);

    /// <summary>Which lesson it was, over one large word.</summary>
    protected Column Headline(string key, SkiaSharp.SKColor colour)
    {
        var lesson = Lesson()!;
        return new Column(0)
        {
            new Label($"{lesson.Kind(Strings)}  ·  {Text(lesson.Mission.TitleKey)}", TypeScale.Label, Palette.Mist),
            new Label(Text(key), TypeScale.Giant, colour).Shrinking(),
        }.Pin(Anchor.TopEdge, left: Space.Page, top: 40, right: 400);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, Close);
    }

    protected override void OnOpen()
    {
        _keys.Blocked.Take(UntilClosed);
        LevelManager.Instance.UI.Alive?.Hidden.Take(UntilClosed);
    }
}
