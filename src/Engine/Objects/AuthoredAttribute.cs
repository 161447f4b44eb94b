namespace Engine;

/// <summary>
/// Marks a private field or a property that content files may set. Public fields need no mark. Clones take over exactly the
/// authored values.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>Keeps a public field out of content files and clones.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotAuthoredAttribute : Attribute;

/// <summary>
/// Put on a component class to have the runtime keep its enabled components (derived classes included) in one flat list:
/// <see cref="Runtime.Tracked{T}"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TrackedAttribute : Attribute;
