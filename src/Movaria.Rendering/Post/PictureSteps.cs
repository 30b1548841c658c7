namespace Movaria.Rendering.Post;

/// <summary>The steps from the world to a finished picture, in this order. Each needs the finished result of those before it.</summary>
[Flags]
internal enum PictureSteps
{
    /// <summary>One for each shadow map, the nearest first.</summary>
    Shadows0 = 1,
    Shadows1 = 2,
    Shadows2 = 4,
    Mirror = 8,
    Scene = 16,
    Occlusion = 32,
    Focus = 64,
    Bloom = 128,
    Grade = 256,
    Smooth = 512,

    /// <summary>The steps that draw objects of the world, so those in view have to be found first.</summary>
    World = Shadows0 | Shadows1 | Shadows2 | Mirror | Scene,
    All = World | Occlusion | Focus | Bloom | Grade | Smooth,
}
