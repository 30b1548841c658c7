/*
 * Checks Transform against separate arithmetic: world poses in a changing tree, the meaning of
 * angles, and the Version number. The first test makes 2,000 random changes among 40 objects and
 * after each rebuilds the expected matrix from the local parts and the parent's matrix.
 * AssertClose is the common measure for positions and directions.
 */
namespace Movaria.Engine.Tests;

public sealed class TransformTests
{
    [Fact]
    public void World_poses_agree_with_matrices_however_the_tree_is_changed()
    {
        using var game = new TestGame();
        var random = new Random(7);
        var objects = Enumerable.Range(0, 40).Select(i => game.World.Create($"{i}")).ToArray();
        for (int round = 0; round < 2_000; round++)
        {
            var (one, other) = (objects[random.Next(40)], objects[random.Next(40)]);
            // Needed for the reparenting case, where the world position must stay as it was.
            var before = one.Transform.Matrix;
            switch (random.Next(5))
            {
                case 0:
                    one.Transform.LocalPosition = RandomVector(10);
                    break;
                case 1:
                    one.Transform.LocalAngles = RandomVector(360);
                    break;
                case 2:
                    // The scale lies between 0.5 and 1.5 and is equal on all axes, so it can be
                    // undone by ToLocal and causes no shear under turned parents.
                    one.Transform.LocalScale = new Vector3(0.5f + random.NextSingle());
                    break;
                case 3:
                    one.SetParent(null);
                    break;
                // A parent from the object's own subtree would close a loop. Such a round changes
                // nothing but is still checked.
                case 4 when !IsBelow(other, one):
                    one.SetParent(other);
                    AssertClose(before.Translation, one.Transform.Position);
                    // Replaces the offset that came from keeping the world position, so that it
                    // does not carry over into later rounds.
                    one.Transform.LocalPosition = RandomVector(10);
                    break;
            }

            // These matrices apply from left to right: scale, rotation, translation, and then the
            // parent's matrix.
            var local =
                Matrix4x4.CreateScale(one.Transform.LocalScale)
                * Matrix4x4.CreateFromQuaternion(one.Transform.LocalRotation)
                * Matrix4x4.CreateTranslation(one.Transform.LocalPosition);
            var expected = one.Parent is { } parent ? local * parent.Transform.Matrix : local;
            var point = RandomVector(3);
            AssertClose(Vector3.Transform(point, expected), one.Transform.ToWorld(point));
            AssertClose(point, one.Transform.ToLocal(one.Transform.ToWorld(point)));
        }

        Vector3 RandomVector(float size) => size * new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle());

        static bool IsBelow(SceneObject? candidate, SceneObject top)
        {
            for (; candidate is not null; candidate = candidate.Parent)
            {
                if (candidate == top)
                    return true;
            }

            return false;
        }
    }

    /// <summary>
    /// The last three numbers are the expected forward direction. For pitch 30 and yaw 300, x is
    /// sin 300 * cos 30 = -0.75, y is -sin 30 = -0.5 and z is cos 300 * cos 30 = 0.433. Roll turns
    /// about that direction and leaves it alone.
    /// </summary>
    [Theory]
    [InlineData(0, 90, 0, 1, 0, 0)] // Yaw turns to the right,
    [InlineData(90, 0, 0, 0, -1, 0)] // pitch puts the nose down.
    [InlineData(0, 180, 0, 0, 0, -1)]
    [InlineData(30, 300, 20, -0.75f, -0.5f, 0.433f)]
    public void Degrees_mean_what_a_driver_expects(float pitch, float yaw, float roll, float x, float y, float z)
    {
        using var game = new TestGame();
        var transform = game.World.Create("car").Transform;
        transform.Angles = new Vector3(pitch, yaw, roll);
        AssertClose(new Vector3(x, y, z), transform.Forward);

        var rotation = transform.Rotation;
        transform.Angles = transform.Angles;
        // A quaternion and its negative mean the same rotation, so only the size of the dot
        // product counts.
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(rotation, transform.Rotation)), 3);

        transform.LookAt(transform.Position + 5 * new Vector3(x, y, z));
        AssertClose(new Vector3(x, y, z), transform.Forward);
    }

    [Fact]
    public void The_version_tells_whether_a_parent_has_moved()
    {
        using var game = new TestGame();
        var car = game.World.Create("car");
        // The wheel hangs two levels below the car, so a move must be noticed through the axle.
        var wheel = car.AddChild("axle").AddChild("wheel").Transform;
        uint seen = wheel.Version;
        game.Frames(1);
        Assert.Equal(seen, wheel.Version);
        car.Transform.LocalPosition = Vector3.One;
        Assert.NotEqual(seen, wheel.Version);
    }

    /// <summary>
    /// The tolerance is 0.002 up to length 1 and then grows with the length: at 50 it is 0.1.
    /// </summary>
    private static void AssertClose(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 2e-3f * Math.Max(1, expected.Length()), $"{expected} is not {actual}");
}
