using System.Xml;
using System.Xml.Serialization;
using VX.Common.Utils;

namespace VX.Common.Net;

/// <summary>What a broken download left: its parts, and the address that they came from. It lies beside them as XML.</summary>
public sealed class NetConfig
{
    private static readonly XmlSerializer Serializer = new(typeof(NetConfig));

    /// <summary>Files, oldest first.</summary>
    public List<string> Parts { get; set; } = [];

    public string? Url { get; set; }

    public string? Path { get; set; }

    /// <summary>Bytes that the last transfer announced.</summary>
    public long Total { get; set; }

    /// <summary>Forgets the parts from the first missing one on: what follows a gap fits nowhere.</summary>
    public void InitParts()
    {
        var whole = Parts.FindIndex(static part => !File.Exists(part));
        if (whole >= 0)
        {
            Parts.Skip(whole).ToList().ForEach(static part => FileTools.DeleteFile(part));
            Parts.RemoveRange(whole, Parts.Count - whole);
        }
    }

    public void AddPart(string path) => Parts.Add(path);

    public long GetSize() => Parts.Where(File.Exists).Sum(static part => new FileInfo(part).Length);

    public bool ValidateUrl(string url) => Url == url;

    public void Save(string path)
    {
        using var file = FileTools.CreateStreamWriter(path, FileMode.Create);
        using var writer = XmlWriter.Create(file, new XmlWriterSettings { Indent = true });
        Serializer.Serialize(writer, this);
    }
}
