/*
 * Runs trains of four cars round each elevated line, two in each direction. OnStarted spreads them
 * over the line; after that each late frame moves a train by Drive and then sets its cars behind
 * the front by Place. Distances are counted in the train's own direction of travel, and only On
 * and ToNextStop translate them to the line's direction. All of them wrap at the line's length,
 * since the track is treated as a loop.
 */
using Movaria.City.Plan;
using Movaria.Rendering;
using Movaria.Rendering.Scene;
using Movaria.Roads.Geometry;

namespace Movaria.Game.City.Ambient;

/// <summary>Trains go round on the elevated tracks in both directions, and halt at each station.</summary>
internal sealed class ElevatedTrains : Component
{
    private const int CarsInTrain = 4,
        TrainsEachWay = 2;

    private const float CarLength = 14.8f,
        Bogies = 9.8f,
        TopSpeed = 13,
        Gain = 1.1f,
        Halt = 9;

    [Inject]
    private Renderer _renderer;

    private readonly List<Train> _trains = [];

    private sealed class Train(ElevatedLine line, int way, DrawnObject[] cars)
    {
        public ElevatedLine Line => line;

        /// <summary>
        /// 1 along the line, -1 against it; also picks the side of the track.
        /// </summary>
        public int Way => way;

        public DrawnObject[] Cars => cars;

        /// <summary>Of the front, in the direction of travel.</summary>
        public float Along { get; set; }

        public float Speed { get; set; }

        /// <summary>
        /// Seconds left at the platform. It keeps falling below zero while the train drives, and
        /// only a new halt sets it again.
        /// </summary>
        public float Waits { get; set; }
    }

    protected override void OnStarted()
    {
        var map = CityMap.Instance;
        foreach (var line in map.Generated.Plan.Elevated)
        foreach (int way in (int[])[1, -1])
            for (int i = 0; i < TrainsEachWay; i++)
            {
                var cars = new DrawnObject[CarsInTrain];
                for (int car = 0; car < CarsInTrain; car++)
                    cars[car] = _renderer.Add(map.Scene.ModelOf("ElevatedTrain"), Matrix4x4.Identity);
                // Trains of one direction are half a line apart: at 0 and 0.5 of its length one
                // way, at 0.15 and 0.65 the other, each counted in its own direction.
                _trains.Add(new Train(line, way, cars) { Along = (i + (way > 0 ? 0 : .3f)) * line.Line.Length / TrainsEachWay });
            }
    }

    protected override void OnLateFrame()
    {
        foreach (var train in _trains)
        {
            Drive(train, Time.Delta);
            // The middles of the cars lie 7.4, 22.2, 37 and 51.8 behind the front.
            for (int i = 0; i < train.Cars.Length; i++)
                train.Cars[i].Transform = Place(train, train.Along - (i + .5f) * CarLength);
        }
    }

    // Before the city frees their model.
    protected override void OnDisabled()
    {
        foreach (var train in _trains)
        foreach (var car in train.Cars)
            car.Remove();
        _trains.Clear();
    }

    private static void Drive(Train train, float seconds)
    {
        if ((train.Waits -= seconds) > 0)
            return;

        // The greatest speed from which Gain can still brake to zero in the distance left, by v² =
        // 2as. From 13 the braking starts about 169 / 2.2 = 77 metres before the stop.
        float toStop = ToNextStop(train),
            mayDrive = MathF.Min(TopSpeed, MathF.Sqrt(2 * Gain * toStop));
        train.Speed = MathF.Min(train.Speed + Gain * seconds, mayDrive);
        train.Along = (train.Along + train.Speed * seconds) % train.Line.Line.Length;
        // The push of half a metre carries the train past the stopping point. Without it the same
        // station would be found just ahead again after the wait, and the train would never leave.
        if (toStop < .15f)
            (train.Speed, train.Waits, train.Along) = (0, Halt, (train.Along + .5f) % train.Line.Line.Length);
    }

    /// <summary>The middle of the train halts in the middle of the platform.</summary>
    private static float ToNextStop(Train train)
    {
        float length = train.Line.Line.Length,
            nearest = length;
        for (int i = 0; i < train.Line.Stations.Count; i++)
        {
            // Against the line a station at 100 of 400 is met at 300. The front has to go half a
            // train, 29.6, beyond it for the middle to stand there.
            float station = train.Way > 0 ? train.Line.Stations[i] : length - train.Line.Stations[i],
                ahead = station + CarsInTrain * CarLength / 2 - train.Along;
            // The remainder of a negative number is negative in C#, hence the second one: 10 past
            // the stop on a line of 400 gives -10, then 390.
            nearest = MathF.Min(nearest, (ahead % length + length) % length);
        }

        return nearest;
    }

    /// <summary>
    /// Each car is hung between two points of the track, one per bogie, so it cuts across a bend as
    /// a rigid body. It turns about the upright axis only.
    /// </summary>
    private static Matrix4x4 Place(Train train, float middle)
    {
        Vector3 front = On(train, middle + Bogies / 2),
            back = On(train, middle - Bogies / 2);
        var ahead = Vector3.Normalize(front - back);
        return Matrix4x4.CreateRotationY(MathF.Atan2(ahead.X, ahead.Z)) * Matrix4x4.CreateTranslation((front + back) / 2);
    }

    private static Vector3 On(Train train, float along)
    {
        var line = train.Line.Line;
        // The rear cars have negative distances when the front has just passed the start of the
        // line, and they belong at its end.
        float at = (along % line.Length + line.Length) % line.Length;
        if (train.Way < 0)
            at = line.Length - at;
        // The right is that of the line's own direction, so multiplying by Way puts the two
        // directions on opposite sides.
        return line.At(at) + Ground.Right(line.DirectionAt(at)) * (ElevatedLine.TrackOffset * train.Way) + Vector3.UnitY * ElevatedLine.Height;
    }
}
