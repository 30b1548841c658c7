using Movaria.Game.Driving.Keys;
using Movaria.Game.Towing;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Towing;

/// <summary>What a play's player does with trailers.</summary>
internal static class TowingWords
{
    extension(Player player)
    {
        private TowTrailer Tow => player.Car.Object.GetRequired<TowTrailer>();

        /// <summary>Straight back to a trailer behind the car, which is then coupled.</summary>
        public async Task Fetch(TrailerController trailer)
        {
            var (bay, tow) = (trailer.Transform.Pose, player.Tow);
            await player.Reverse(bay, () =>
                tow.TrailerInRange == trailer || Vector3.Distance(tow.Transform.ToWorld(tow.Attachment), trailer.Coupling) < 0.7f
            );
            await player.Until("the trailer is in reach", () => tow.TrailerInRange == trailer, atMost: 3);
            await player.Wait(0.1f);
            await player.Press(DrivingAction.Trailer);
            await player.Until("it is coupled", () => tow.Trailer == trailer, atMost: 2);
        }

        /// <summary>Slowly back along the line of a bay, with a trailer as people do it: its angle to the car steers it, and the wheel sets that angle.</summary>
        public async Task Reverse(Pose bay, Func<bool> until, Func<Task>? picture = null)
        {
            // The brake that has stopped a car has to be pressed anew to reverse it.
            await player.Stop();
            var car = player.Car;
            double nextPicture = player.Game.Time.RealNow + 3,
                end = player.Game.Time.RealNow + 120;
            while (!until())
            {
                if (player.Game.Time.RealNow > end)
                    throw new PlayException($"Reversing has come to {bay.ToLocal(car.Transform.Position):0.0}");

                float steer;
                if (car.Get<TowTrailer>()?.Trailer is { } trailer)
                {
                    float length = trailer.Spec.DrawbarLength,
                        off = bay.ToLocal(trailer.Transform.Position).X,
                        heading = Angle(trailer.Transform.Forward),
                        hitch = heading - Angle(car.Transform.Forward);
                    // A long one comes in flatter, or its tail would sweep the pavement.
                    float calm = MathF.Min(1, 16 / (length * length)),
                        wantedHeading = Math.Clamp(off * 0.22f, -0.4f, 0.4f) * calm,
                        wantedHitch = Math.Clamp(-1.1f * (heading - wantedHeading), -0.45f, 0.45f);
                    steer = MathF.Atan(car.Design.Size.Wheelbase * (-0.9f * (hitch - wantedHitch) - MathF.Sin(hitch) / length));
                }
                else
                    steer = Angle(car.Transform.Forward) * 1.2f - Math.Clamp(bay.ToLocal(car.Transform.Position).X * 0.3f, -0.5f, 0.5f);

                player.CrawlBack(steer);
                await Wait.NextFrame();
                if (picture is not null && player.Game.Time.RealNow > nextPicture)
                {
                    nextPicture = player.Game.Time.RealNow + 3;
                    await picture();
                }
            }

            await player.Stop();

            // Radians that a direction points to the right of the bay's.
            float Angle(Vector3 direction)
            {
                var local = bay.ToLocal(bay.Position + direction);
                return MathF.Atan2(local.X, local.Z);
            }
        }
    }
}
