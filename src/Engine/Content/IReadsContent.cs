namespace Engine;

/// <summary>For a value that has a short form of its own in content files.</summary>
public interface IReadsContent
{
    /// <summary>Mistakes go to <see cref="ContentReader.Report"/>.</summary>
    void Read(ContentNode node, ContentReader reader);
}

/// <summary>For a component whose values must fit other objects of its file.</summary>
public interface IChecksContent
{
    /// <summary>Runs once for each file that holds the component, when all of it is read; mistakes go to the reader.</summary>
    void Check(ContentReader reader);
}
