namespace VX.ResourceSystem;

/// <summary>Keeps files on disk in another form than the one that is used. Both ways rewrite the file in its place.</summary>
public interface IFileConverter
{
    /// <summary>To the form that is stored.</summary>
    void ConvertFile(string filePath);

    /// <summary>To the form that is used.</summary>
    void RestoreFile(string filePath);
}
