using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// Anything with a name and an end: scene objects, their components, and assets. A reference may outlive the object, so test it
/// with <see cref="EngineObjectExtensions.IsGone"/> before use.
/// </summary>
public abstract class EngineObject
{
    private static int _lastInstanceId;

    public virtual string Name { get; set; } = "";

    /// <summary>Unique in the process and never reused.</summary>
    public int InstanceId { get; } = Interlocked.Increment(ref _lastInstanceId);

    public bool IsDestroyed { get; private protected set; }

    public override string ToString() => $"{Name} ({GetType().Name})";
}

public static class EngineObjectExtensions
{
    /// <summary>No object, or one that was destroyed.</summary>
    public static bool IsGone([NotNullWhen(false)] this EngineObject? candidate) => candidate is null || candidate.IsDestroyed;

    public static bool IsAlive([NotNullWhen(true)] this EngineObject? candidate) => candidate is { IsDestroyed: false };
}
