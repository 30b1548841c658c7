/*
 * Steps a drifting menu camera until its speed has run down to zero and checks where it rests.
 */
using Movaria.Game.Scenarios.Cars;

namespace Movaria.Game.Tests.Scenarios;

public sealed class CarSelectionTests
{
    [Fact]
    public void TheDriftingCameraComesToRestAsSoonAsItIsOnTheLeft()
    {
        using var game = new GameHost();
        var rig = game.World.Create("Rig", at: Pose.At(new Vector3(1.2f, 0, 0)));
        var camera = rig.Add(new MovementCameraUI { Range = new Vector2(-9) });

        // The limit of 1000 frames turns a camera that keeps drifting into a failed assertion.
        for (int frame = 0; frame < 1000 && camera.LerpSpeed > 0; frame++)
            game.Step();

        Assert.Equal(0, camera.LerpSpeed);
        Assert.InRange(rig.Transform.Position.X, 0.9f, 1);
    }
}
