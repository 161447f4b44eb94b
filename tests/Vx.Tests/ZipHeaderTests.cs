using System.IO.Compression;
using VX.Common.Utils;

namespace Vx.Tests;

public sealed class ZipHeaderTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void AnArchiveBehindAProgramIsListed()
    {
        using (var archive = ZipFile.Open(_folder["a.zip"], ZipArchiveMode.Create))
        {
            archive.Comment = new string('c', 100);
            archive.CreateEntry("assets/");
            using var writer = new StreamWriter(archive.CreateEntry("assets/größe.txt").Open());
            writer.Write("12345");
        }

        var bytes = File.ReadAllBytes(_folder["a.zip"]);
        File.WriteAllBytes(_folder["program"], [.. new byte[1000], .. bytes]);
        var reader = new ZipHeaderReader(_folder["program"]);
        Assert.Equal(100, reader.Comment.Length);
        Assert.Equal([("assets/", true, 0L), ("assets/größe.txt", false, 5L)],
            reader.Entries.Select(entry => (entry.Name, entry.IsDirectory, entry.Size)));

        File.WriteAllBytes(_folder["broken"], bytes[..^130]);
        Assert.Equal("Cannot find central directory",
            Assert.Throws<InvalidDataException>(() => new ZipHeaderReader(_folder["broken"])).Message);
    }
}
