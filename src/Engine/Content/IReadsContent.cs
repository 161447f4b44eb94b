namespace Engine;

/// <summary>For a value that has a short form of its own in content files.</summary>
public interface IReadsContent
{
    /// <summary>Mistakes go to <see cref="ContentReader.Report"/>.</summary>
    void Read(ContentNode node, ContentReader reader);
}
