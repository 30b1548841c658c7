using Movaria.Game.Driving;

namespace Movaria.Game.Parking;

/// <summary>Three sensors in each bumper of the player's car.</summary>
internal sealed class ParkingFitting : CarFitting
{
    private const float Height = 0.6f;

    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        // A car for the track has no bumpers to spare.
        if (role != CarRole.Player || blueprint.Design.SingleSeater)
            return;

        var size = blueprint.Design.Size;
        car.AddChild("ParkingSensors", sensors =>
        {
            AddRow("Front", size.NoseZ, yaw: 0);
            AddRow("Back", size.TailZ, yaw: 180);
            sensors.Add(new ParkingSensorsSystem());
            sensors.Add(new ParkingSensorsAudio());

            void AddRow(string row, float z, float yaw)
            {
                for (int side = -1; side <= 1; side++)
                {
                    var place = new Vector3(side * (size.Width / 2 - 0.3f), Height, z);
                    sensors
                        .AddChild(row + ParkingSensorUI.Sides[side + 1], at: Pose.At(place, new Vector3(0, yaw, 0)))
                        .Add(new ParkingSensor { IsRearSensor = yaw > 0 });
                }
            }
        });
    }
}
