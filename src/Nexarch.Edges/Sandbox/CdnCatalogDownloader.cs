using System.Buffers.Binary;
using System.Diagnostics;
using Nexarch.Common.Logging;
using Nexarch.Compression;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Serialization;

namespace Nexarch.Sandbox;

/// <summary>Downloads parts of the catalog side by side. A file is the length of the data, then the data as one packed block.</summary>
internal static class CdnCatalogDownloader
{
    private static readonly ILog Log = LastingLog.Of(typeof(CdnCatalogDownloader));

    /// <summary>Fails when one part can't be had or read.</summary>
    public static Task<CatalogPart[]> DownloadParts(IHttpDownloader http, IEnumerable<CatalogPartExternal> parts) =>
        Task.WhenAll(parts.Select(part => Task.Factory.StartNew(
            () => Download(http, part), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default)));

    private static CatalogPart Download(IHttpDownloader http, CatalogPartExternal part)
    {
        var started = Stopwatch.GetTimestamp();
        Log.Debug($"Start download catalog part from: {part.Link}");
        var file = http.Get(part.Link) ?? throw new InvalidDataException($"Nothing to download at {part.Link}");
        Log.Debug($"Catalog part downloaded in {Stopwatch.GetElapsedTime(started).TotalMilliseconds:0}ms: {part.Link}");
        if (file.Length < sizeof(int)) throw new InvalidDataException($"No catalog part at {part.Link}");

        var data = Codec.Decode(file[sizeof(int)..], BinaryPrimitives.ReadInt32LittleEndian(file));
        return new(part.Id, part.Version, Serializer.CatalogFromBytes(data), deleted: false);
    }
}
