using System.Text;
using Engine;
using VX.Common.Utils;
using VX.Logs.Engine;
using VX.Logs.Infrastructure;

namespace VX.Logs.DefaultImplementations;

/// <summary>Appends records to a text file. It keeps no file open, so that others can read it at any time.</summary>
public sealed class TextFileTarget : ILogTarget
{
    private static readonly UTF8Encoding Encoding = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>A new file in the folder where the program keeps its data.</summary>
    public TextFileTarget()
        : this(Device.PersistentFolder, LogFilesManager.NewFileName())
    {
    }

    public TextFileTarget(string folder, string fileName)
    {
        Directory.CreateDirectory(folder);
        FolderPath = folder;
        FilePath = PathUtils.CorrectPath(Path.Combine(folder, fileName));
    }

    public string FilePath { get; }

    public string FolderPath { get; }

    public void Log(LogInfo log) => Log([log]);

    public void Log(List<LogInfo> logs)
    {
        using var writer = new StreamWriter(FilePath, append: true, Encoding);
        foreach (var log in logs)
        {
            writer.WriteLine(log);
            if (!string.IsNullOrEmpty(log.StackTrace)) writer.WriteLine(log.StackTrace);
        }
    }
}
