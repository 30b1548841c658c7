using Movaria.Game.City;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Whole;

/// <summary>Pictures that are fit to be shown, at moments that are chosen by what is in them.</summary>
internal static class PhotoWords
{
    private const float ClearMetres = 8;

    private static readonly Vector3 TipOfObelisk = new(0, 70, 0);

    extension(Player player)
    {
        /// <summary>The car runs straight at a good pace, no other stands in the lens, and the obelisk is whole or out of sight.</summary>
        public bool IsAtItsBest
        {
            get
            {
                var (car, eye) = (player.Car, player.Game.Get<PictureModule>().Current!);
                return car.SpeedKmh > 28
                    && Vector3.Dot(car.Transform.Forward, Vector3.Normalize(eye.Transform.Forward with { Y = 0 })) > 0.998f
                    && CityMap.Instance.Traffic.Vehicles.All(other => Vector3.Distance(other.Pose.Position, eye.Transform.Position) > ClearMetres)
                    && !IsCutOff(eye.Transform.ToLocal(TipOfObelisk), eye.FieldOfView);
            }
        }

        /// <summary>When the screen has come to rest.</summary>
        public async Task PhotographScreen(string name)
        {
            await player.Wait(1.5f);
            await player.Picture(name);
        }

        /// <summary>The script drives by gamepad; a key without a job brings back the hints that most players see.</summary>
        public async Task PhotographDrive(string name)
        {
            await player.Press(Key.F12, seconds: 0.25f);
            await player.Picture(name);
        }
    }

    private static bool IsCutOff(Vector3 tip, float fieldOfView)
    {
        float halfHeight = tip.Z * MathF.Tan(float.DegreesToRadians(fieldOfView / 2));
        return tip.Z > 0 && MathF.Abs(tip.X) < 2 * halfHeight && tip.Y > halfHeight;
    }
}
