namespace Movaria.Rendering.Materials.Painting;

/// <summary>One painted point. Colour is sRGB; height is in texture widths; mask: see each pattern (facades: 0 wall, 0.5 frame, 1 pane).</summary>
internal record struct Texel(Vector3 Colour, float Height, float Roughness, float Mask = 1, float Occlusion = 1);
