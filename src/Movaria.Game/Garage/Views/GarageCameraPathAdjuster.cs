using Movaria.Cars.Design;
using Movaria.Rendering;

namespace Movaria.Game.Garage.Views;

/// <summary>Leads the eye from one view to the next, round the car and as far out as it takes not to touch it.</summary>
public sealed class GarageCameraPathAdjuster
{
    private const float BEZIER_STEP_SIZE = 0.3f,
        SPHERE_RADIUS = 0.5f,
        WidestBend = 12;
    private const int NUMBER_OF_STEPS_ALONG_LINE = 25;

    private GarageView _from;
    private float _bend,
        _seconds,
        _progress = 1;

    /// <returns>What way it has found, for the log.</returns>
    public string CameraTransitionStarted(GarageView from, GarageView to, Proportions car, float seconds)
    {
        // There is no way into a closed car: that is a cut.
        (_from, _seconds, _bend, _progress) = (from, seconds, 0, from.IsInterior || to.IsInterior ? 1 : 0);
        int line = 0;
        for (; _progress < 1 && _bend < WidestBend && !IsFree(to, car); line++)
            _bend += BEZIER_STEP_SIZE;
        return line == 0
            ? "[TRANSITION] Path free. Ending transition."
            : $"Found a path at distance {_bend:0.0} with point: {At(0.5f, to).Eye} and line: {line}";
    }

    /// <summary>Cuts to the end.</summary>
    public void Finish() => _progress = 1;

    /// <summary>The view of this frame. The end may move meanwhile, as the player turns it.</summary>
    public GarageView Update(in GarageView to, float delta)
    {
        if (_progress >= 1)
            return to;
        _progress = MathF.Min(1, _progress + delta / _seconds);
        return At(Easing.Smooth(_progress), to);
    }

    private GarageView At(float share, in GarageView to)
    {
        var view = GarageView.Lerp(_from, to, share);
        return view with { Distance = view.Distance + _bend * 4 * share * (1 - share) };
    }

    private bool IsFree(GarageView to, Proportions car)
    {
        Vector3 low = new(-car.Width / 2, 0, car.TailZ),
            high = new(car.Width / 2, car.Height, car.NoseZ);
        return Enumerable
            .Range(1, NUMBER_OF_STEPS_ALONG_LINE - 1)
            .Select(step => At(step / (float)NUMBER_OF_STEPS_ALONG_LINE, to).Eye)
            .All(eye => Vector3.Distance(eye, Vector3.Clamp(eye, low, high)) > SPHERE_RADIUS);
    }
}
