namespace Engine;

/// <summary>What a text in the content can stand for, besides a file.</summary>
public enum Named
{
    /// <summary>A scene's file name without its ending.</summary>
    Scene,

    /// <summary>The key of something that players read.</summary>
    Text,

    /// <summary>The path of a sound's event.</summary>
    Sound,
}

/// <summary>Marks a text, or a list of texts, that is looked up while the game runs, so that a check can look for it earlier.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NamesAttribute(Named kind) : Attribute
{
    public Named Kind => kind;
}

/// <summary>A name that a content file gave to a field with a <see cref="NamesAttribute"/>.</summary>
/// <param name="Place">Where it stands; without a message yet.</param>
public sealed record Mention(Named Kind, string Name, ContentProblem Place);
