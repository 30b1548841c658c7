namespace Movaria.Engine.Messaging;

/// <summary>
/// Something that can be told to everybody who listens. Declare each topic once, in a table; sender and listener
/// then can't disagree about what comes with it. The same name with another kind of content is another topic.
/// </summary>
public sealed record Topic(string Name);

/// <inheritdoc cref="Topic"/>
public sealed record Topic<T>(string Name);
