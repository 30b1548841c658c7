using System.Runtime.Intrinsics;
using Movaria.Rendering.Scene;

namespace Movaria.World.Tests;

public sealed class FrustumTests
{
    /// <summary>The light falls along Z. The fine shadow map is 50 m wide, its middle 40 m; leaves may sway by 2 m.</summary>
    [Theory]
    [InlineData(0, 0, 0, false)]
    [InlineData(0, 16, 200, false)] // how near it is to the light makes no difference
    [InlineData(-18, 0, 0, true)] // at the edge of the middle
    [InlineData(0, 18, 0, true)]
    [InlineData(60, 60, 0, true)] // outside the fine map
    [InlineData(102, 0, 0, false)] // outside the coarse one
    public void ACoarseShadowMapLeavesOutWhatAFinerOneShows(float x, float y, float z, bool isTaken)
    {
        var coarse = new Frustum(Matrix4x4.CreateScale(.01f, .01f, .001f), openTowardsEye: true);
        coarse.LeaveOutMiddleOf(Matrix4x4.CreateScale(.04f, .04f, .001f), .8f);
        var spheres = coarse.Touches(Vector256.Create(x), Vector256.Create(y), Vector256.Create(z), Vector256<float>.One);
        Assert.Equal(isTaken ? 255u : 0, spheres.ExtractMostSignificantBits());
        Assert.Equal(isTaken, coarse.Touches(new Vector3(x, y, z), Vector3.One));
    }
}
