using System.Net;
using System.Net.Http.Headers;
using System.Xml;
using VX.Common.Utils;

namespace VX.Common.Net;

/// <summary>
/// Downloads one address into one file and survives interruption: each attempt fills a part of its own beside the target and asks only
/// for what the parts before it lack. Make a new one for each attempt; one at a time for each target.
/// </summary>
public class NetClientDownload(
    string url,
    string filePath,
    byte[]? postData = null,
    IReadOnlyDictionary<string, string>? headers = null,
    string? checkSum = "",
    int preallocatedSize = NetClientDownload.ChunkSize)
    : NetClient(url, postData, headers)
{
    /// <summary>Bytes that are copied at once when the parts are joined.</summary>
    public const int ChunkSize = 8192;

    private const string ConfigFormat = "{0}_config.xml";
    private const string PartFormat = "{0}_part_{1}.tmp";

    private readonly string _fileConfigPath = string.Format(ConfigFormat, filePath);
    private NetConfig _config = new();
    private string _fileTmpPath = "";
    private bool _isWhole;

    /// <summary>Starts or goes on, and returns at once.</summary>
    public override void SendData(object? userToken = null)
    {
        _config = ReadConfig() ?? new NetConfig { Url = Url, Path = filePath };
        BytesBefore = _config.GetSize();
        _fileTmpPath = PartPath(_config.Parts.Count);
        _config.AddPart(_fileTmpPath);
        _config.Save(_fileConfigPath);
        Start(GetWebRequest(), () => new FileDownloadHandler(_fileTmpPath), userToken);
    }

    protected override HttpRequestMessage GetWebRequest()
    {
        var request = base.GetWebRequest();
        request.Content = null;
        if (BytesBefore > 0) request.Headers.Range = new RangeHeaderValue(BytesBefore, null);

        return request;
    }

    protected override void CheckResponse(HttpResponseMessage response)
    {
        // The last attempt broke off between the last byte and the joining of the parts.
        _isWhole = response.StatusCode == HttpStatusCode.RequestedRangeNotSatisfiable
            && response.Content.Headers.ContentRange?.Length == BytesBefore;
        if (_isWhole) throw new HttpRequestException("All bytes are here already");

        if (response.StatusCode == HttpStatusCode.RequestedRangeNotSatisfiable) DeleteAllParts();

        base.CheckResponse(response);
        if (BytesBefore > 0 && response.Content.Headers.ContentRange?.From != BytesBefore)
        {
            // The server sends the file from its start: the older parts are in the way.
            DeleteAllParts();
            _config.Parts = [_fileTmpPath = PartPath(0)];
            BytesBefore = 0;
        }

        _config.Total = response.Content.Headers.ContentLength ?? 0;
        _config.Save(_fileConfigPath);
    }

    protected override Exception? Finish(Exception? error)
    {
        // Nothing can go on from bytes of another file.
        if (error is InvalidDataException) DeleteAllParts();
        if (error != null && !_isWhole) return error;

        try
        {
            MergeFileParts();
            return CheckSum();
        }
        catch (Exception exception)
        {
            return exception;
        }
    }

    private string PartPath(int number) => string.Format(PartFormat, filePath, number);

    /// <summary>None when there is nothing to go on from.</summary>
    private NetConfig? ReadConfig()
    {
        NetConfig? config = null;
        try
        {
            config = FileTools.ReadAllText(_fileConfigPath) is { } text ? DeserializeXML<NetConfig>(text) : null;
        }
        catch (Exception exception) when (exception is XmlException or InvalidOperationException)
        {
            // It was cut short while it was written: the download begins anew.
        }

        // It names files to join and to delete: only our own.
        if (config == null || !config.Parts.SequenceEqual(config.Parts.Select((_, number) => PartPath(number))))
        {
            for (var number = 0; FileTools.DeleteFile(PartPath(number)); number++)
            {
            }

            return null;
        }

        config.InitParts();
        if (config.ValidateUrl(Url)) return config;

        _config = config;
        DeleteAllParts();
        FileTools.DeleteFile(filePath);
        return null;
    }

    private void MergeFileParts()
    {
        FileTools.DeleteFile(filePath);
        string[] parts = [.. _config.Parts.Where(part => !_isWhole || File.Exists(part))];
        if (parts is [var only])
        {
            // Most downloads end as they began, and then need no second place on the disk.
            File.Move(only, filePath);
            DeleteAllParts();
            return;
        }

        using (var target = FileTools.CreateStreamWriter(filePath, FileMode.Append))
        {
            foreach (var path in parts)
            {
                using var part = File.OpenRead(path);
                part.CopyTo(target, preallocatedSize);
            }
        }

        DeleteAllParts();
    }

    private Exception? CheckSum() =>
        string.IsNullOrEmpty(checkSum) || MD5.CalculateFileMD5(filePath) == checkSum
            ? null
            : new InvalidDataException("Wrong MD5 checksum");

    private void DeleteAllParts()
    {
        _config.Parts.ForEach(static part => FileTools.DeleteFile(part));
        FileTools.DeleteFile(_fileConfigPath);
    }
}
