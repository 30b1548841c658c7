namespace Movaria.Game.Lessons.Loading;

/// <summary>Something that every lesson has along its route. A class that derives from it is found by being there.</summary>
public abstract class LessonFitting
{
    /// <summary>Runs before the lesson's objects wake, and before there is a car.</summary>
    public abstract void Fit(SceneObject lesson, LessonRoute route);
}
