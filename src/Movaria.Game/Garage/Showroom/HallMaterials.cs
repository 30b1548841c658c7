/*
 * Describes the surfaces of the showroom under the names that Hall, Forecourt and GroundShadow
 * give to their mesh parts. Hall and yard share several of them, such as HallTrim, HallFin,
 * Cabinet and LineLamp, so a change made for one shows in the other. The list doesn't cover the
 * whole yard: Meadow, Asphalt and Hedge, for instance, aren't in it.
 */
using Movaria.Rendering.Materials;

namespace Movaria.Game.Garage.Showroom;

/// <summary>
/// Tints here go together with the spots in Hall.AddLights. Cove is warm, with red 5 over blue 1.7,
/// like the spots that graze the fins; BayLamp is cool, with red 6 under blue 7.2, like those that
/// fill the workshop. Change one and the other no longer fits it.
/// </summary>
internal static class HallMaterials
{
    /// <summary>
    /// Builds a new array with new materials at each read, so a caller that wants to keep using the
    /// same ones has to hold on to the result. GroundShadow is plain black because its meshes bring
    /// the fade in their vertex alpha.
    /// </summary>
    public static Material[] All =>
        [
            new("HallFloor")
            {
                // Floor and stand are the two polished surfaces and nearly equally smooth, at .17
                // and .13, but the floor's albedo is about fifteen times the stand's, .30 against
                // .020, which sets the disc off from it.
                Albedo = new(.30f, .30f, .31f),
                Roughness = .17f,
                Pattern = Pattern.Concrete,
                Kind = MaterialKind.Polished,
                UvScale = .16f,
                Bumpiness = .10f,
            },
            new("Stand")
            {
                Albedo = new(.020f, .021f, .023f),
                Roughness = .13f,
                Kind = MaterialKind.Polished,
            },
            new("GroundShadow")
            {
                Albedo = Vector3.Zero,
                Roughness = 1,
                Pass = DrawPass.Decal,
            },
            new("GateGlass")
            {
                Albedo = new(.05f),
                Emission = new(.75f, .58f, .36f),
                Roughness = .12f,
            },
            new("WarningLamp") { Albedo = new(.3f), Emission = new(5, 2.6f, .1f) },
            new("StandLight")
            {
                Albedo = new(.3f),
                Emission = new(.5f, .52f, .56f),
                Roughness = .5f,
            },
            new("HallWall")
            {
                Albedo = new(.10f, .10f, .105f),
                Roughness = .5f,
                Pattern = Pattern.Plaster,
                UvScale = .3f,
                Bumpiness = .5f,
            },
            new("HallCeiling") { Albedo = new(.018f), Roughness = .8f },
            new("HallTrim") { Albedo = new(.016f, .017f, .019f), Roughness = .35f },
            new("HallFin")
            {
                Albedo = new(.30f, .285f, .27f),
                Roughness = .5f,
                Pattern = Pattern.Wood,
                UvScale = .7f,
                Bumpiness = .4f,
            },
            new("BayWall") { Albedo = new(.36f, .37f, .38f), Roughness = .7f },
            new("Cabinet") { Albedo = new(.06f, .065f, .075f), Roughness = .35f },
            new("BenchTop")
            {
                Albedo = new(.8f),
                Roughness = .5f,
                Pattern = Pattern.Wood,
                UvScale = .6f,
            },
            new("HallAccent")
            {
                Albedo = Colour.Hex(0xE0561F),
                Roughness = .3f,
                ClearCoat = .5f,
            },
            new("SoftLamp")
            {
                Albedo = new(.5f),
                Emission = new(8.5f, 8.6f, 8.9f),
                Roughness = .9f,
            },
            new("LineLamp")
            {
                Albedo = new(.5f),
                Emission = new(10, 10.2f, 10.8f),
                Roughness = .9f,
            },
            new("LightWall")
            {
                Albedo = new(.5f),
                Emission = new(6.6f, 6.7f, 6.9f),
                Roughness = .9f,
            },
            new("LightLine")
            {
                Albedo = new(.5f),
                Emission = new(3.2f, 3.25f, 3.4f),
                Roughness = .9f,
            },
            new("Cove")
            {
                Albedo = new(.5f),
                Emission = new(5, 3.2f, 1.7f),
                Roughness = .9f,
            },
            new("BayLamp")
            {
                Albedo = new(.5f),
                Emission = new(6, 6.5f, 7.2f),
                Roughness = .9f,
            },
        ];
}
