using System.Security.Cryptography;
using Engine;
using Nexarch.Compression;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Sandbox;
using Nexarch.Serialization;
using Tharn.Common.Logger;

namespace Session.Models;

/// <summary>
/// Keeps a backend's catalog in one file, so that the next start has to ask only for what has changed. A file that belongs to another
/// backend, or isn't as it was written, counts as none.
/// </summary>
/// <param name="folder">Of the device.</param>
/// <param name="backend">Versions of different backends have nothing to do with each other.</param>
public sealed class CatalogStorage(string folder, string backend) : ICatalogPartsStorage
{
    private const string FileName = "Catalogs";

    private static readonly Lock LockObject = new();

    private readonly string _path = Path.Combine(folder, FileName);

    /// <summary>There is a file, whatever it may hold: the next start downloads less.</summary>
    public bool IsCatalogCashed => File.Exists(_path);

    /// <summary>Whichever backend they belong to.</summary>
    public static void DeleteAll(string folder)
    {
        lock (LockObject) File.Delete(Path.Combine(folder, FileName));
    }

    public IReadOnlyCollection<ICatalogPart> LoadAll()
    {
        lock (LockObject)
        {
            try
            {
                return File.Exists(_path) ? Load() : [];
            }
            catch (Exception exception)
            {
                Log.Warning($"[CatalogStorage] The stored catalog can't be read: {exception.Message}");
                return [];
            }
        }
    }

    /// <summary>The old file stays until the new one is whole.</summary>
    public void StoreAll(IReadOnlyCollection<ICatalogPart> parts)
    {
        lock (LockObject)
        {
            try
            {
                Store(parts);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Exception(exception);
            }
        }
    }

    private CatalogPart[] Load()
    {
        var whole = File.ReadAllBytes(_path);
        if (whole.Length < SHA256.HashSizeInBytes || !Hash(whole).SequenceEqual(whole[..SHA256.HashSizeInBytes]))
            throw new InvalidDataException("it isn't as it was written.");
        using var file = new BinaryReader(new MemoryStream(whole));
        file.BaseStream.Position = SHA256.HashSizeInBytes;
        if (file.ReadString() != backend) return [];
        var length = file.ReadInt32();
        using var body = new BinaryReader(new MemoryStream(Codec.Decode(file.ReadBytes(whole.Length), length)));
        var parts = new List<CatalogPart>();
        while (body.BaseStream.Position < length)
        {
            var (id, version) = (CatalogPartId.ValueOf(body.ReadString()), CatalogVersion.ValueOf(body.ReadInt32()));
            parts.Add(new CatalogPart(id, version, Serializer.CatalogFromBytes(body.ReadBytes(body.ReadInt32())), deleted: false));
        }

        Log.Info($"[CatalogStorage] {parts.Count} parts of the catalog were stored.");
        return [.. parts];
    }

    private void Store(IReadOnlyCollection<ICatalogPart> parts)
    {
        var body = Write(writer =>
        {
            foreach (var part in parts)
            {
                writer.Write(part.Id.Value);
                writer.Write(part.Version.Value);
                var data = Serializer.CatalogToBytes(part.Data);
                writer.Write(data.Length);
                writer.Write(data);
            }
        });
        var whole = Write(writer =>
        {
            writer.Write(new byte[SHA256.HashSizeInBytes]);
            writer.Write(backend);
            writer.Write(body.Length);
            writer.Write(Codec.Encode(body));
        });
        Hash(whole).CopyTo(whole, 0);
        StoredFile.Replace(_path, whole);
    }

    /// <summary>Of all that follows it in the file.</summary>
    private static byte[] Hash(byte[] whole) => SHA256.HashData(whole.AsSpan(SHA256.HashSizeInBytes));

    private static byte[] Write(Action<BinaryWriter> write)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        write(writer);
        return stream.ToArray();
    }
}
