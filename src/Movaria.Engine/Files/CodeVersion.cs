namespace Movaria.Engine.Files;

/// <summary>Tells builds of the code apart, for cached results that any change of it may change.</summary>
public static class CodeVersion
{
    /// <summary>The ids that the compiler gave the libraries of these types; it gives the same ones to the same code.</summary>
    public static string Of(params IEnumerable<Type> types) => string.Join(' ', types.Select(type => type.Module.ModuleVersionId));
}
