namespace Movaria.Engine.Scenes;

/// <summary>
/// Fills a component's field with the service of its type before <c>OnCreated</c>. A field of a nullable type
/// is optional; any other must have its service registered.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class InjectAttribute : Attribute;
