using System.Net.Http.Headers;

namespace VX.Common.Net;

/// <summary>A form of texts and files, as a browser would post it.</summary>
public sealed class WebForm
{
    private readonly MultipartFormDataContent _content = [];

    public byte[] Data => _content.ReadAsByteArrayAsync().GetAwaiter().GetResult();

    /// <summary>They name the boundary between the fields.</summary>
    public IReadOnlyDictionary<string, string> Headers =>
        new Dictionary<string, string> { ["Content-Type"] = _content.Headers.ContentType!.ToString() };

    public void AddField(string name, string value) => _content.Add(new StringContent(value), Quoted(name));

    public void AddFile(string name, byte[] bytes, string fileName, string contentType)
    {
        var file = new ByteArrayContent(bytes);
        file.Headers.ContentType = new MediaTypeHeaderValue(contentType);
        // Otherwise .NET adds the name in a second form, quotes and all, which some servers refuse.
        file.Headers.ContentDisposition = new("form-data") { Name = Quoted(name), FileName = Quoted(fileName) };
        _content.Add(file);
    }

    private static string Quoted(string text) => $"\"{text}\"";
}
