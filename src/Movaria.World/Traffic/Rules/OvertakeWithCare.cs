using Movaria.Traffic.Obstacles;

namespace Movaria.Traffic.Rules;

/// <summary>On a detour a car goes slowly, and brakes for whatever is ahead in the lane that it borrows, or comes towards it there.</summary>
internal static class OvertakeWithCare
{
    public static void Advise(Vehicle vehicle, Detour detour, TrafficState state, ref Advice advice)
    {
        advice.LimitSpeed(Detour.TopSpeed);
        if (detour.Beside is not { } beside || beside.Road != vehicle.Lane.Road)
            return;

        foreach (var other in state.On(beside).Vehicles)
            Mind(other.Tail, other.Along, other.Speed, ref advice);
        foreach (var obstacle in state.On(beside).Obstacles)
            if (obstacle.Source != detour.Around && !obstacle.Source.IsTraffic)
                Mind(obstacle.Rear, obstacle.Front, obstacle.Speed, ref advice);

        void Mind(float rear, float front, float speed, ref Advice advice)
        {
            var (a, b) = (vehicle.Lane.Abreast(beside, rear), vehicle.Lane.Abreast(beside, front));
            var (near, isOncoming) = (MathF.Min(a, b), b < a);
            // What stands beyond the place where the car turns back in is not in its way.
            if (near > vehicle.Along && (near < detour.End || speed > 1 && isOncoming))
                advice.Follow(near - vehicle.Along, isOncoming ? -speed : speed);
        }
    }
}
