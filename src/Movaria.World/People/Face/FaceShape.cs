namespace Movaria.People.Face;

/// <summary>Features of a face, each from -1 to 1.</summary>
public sealed record FaceShape
{
    public float Jaw { get; init; }
    public float Chin { get; init; }
    public float Nose { get; init; }
    public float Lips { get; init; }
    public float Brows { get; init; }
}
