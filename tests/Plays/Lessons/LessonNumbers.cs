using Movaria.Game.Cars;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.States;

namespace Movaria.Plays.Lessons;

internal static class LessonNumbers
{
    extension(MissionsCatalog catalog)
    {
        /// <summary>
        /// The number of the driving test in the first city, and how many lessons there are for cars. Ask for it instead of writing
        /// it down: then a new lesson breaks no test and no play.
        /// </summary>
        public (int Exam, int Count) CarLessons
        {
            get
            {
                var lessons = catalog.GetMissions(VehicleType.Car, LevelManager.DEFAULT_MAP_NAME);
                return (lessons.First(lesson => lesson.IsExam).Place, lessons.Count);
            }
        }
    }
}
