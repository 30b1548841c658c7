namespace Movaria.Game.Looks.Paint;

/// <summary>
/// The values of one surface as its materials take them, in linear light. It is filled anew from the stored ones
/// for each change, so an intensity of zero loses no colour.
/// </summary>
public sealed class PropertyBlock
{
    private readonly Dictionary<string, float> _floats = [];
    private readonly Dictionary<string, Vector4> _colors = [];

    public PropertyBlock(ColoredBodyPart part)
    {
        foreach (var property in part.ColorProperties)
            _colors[property.Keyword.PropertyName] = new Vector4(property.Color.ToLinear(), property.Color.A);
        foreach (var property in part.FloatProperties)
            ApplyProperty(property.Keyword, property.Value);
    }

    public float GetFloat(string name) => _floats[name];

    public Vector3 GetColor(string name) => _colors[name].AsVector3();

    public float GetAlpha(string name) => _colors[name].W;

    private void ApplyProperty(MaterialPropertyKeyword keyword, float value)
    {
        string name = keyword.PropertyName;
        switch (keyword.ModifierType)
        {
            case MaterialModifierType.Transparency:
                _colors[name] = _colors[name] with { W = value };
                break;
            case MaterialModifierType.HDRIntensity:
                float length = GetColor(name).Length();
                _colors[name] = new Vector4(length > 0.00001f ? GetColor(name) / length * value : Vector3.Zero, GetAlpha(name));
                break;
            default:
                _floats[name] = value;
                break;
        }
    }
}
