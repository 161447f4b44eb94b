using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>
/// Many content files in one, read where they lie. While it is open the runtime's content has its files, so that others can refer
/// to them. Open and unload it on the main thread.
/// </summary>
public sealed class AssetBundle : EngineObject, IContentSource
{
    private const uint Mark = 0x31444E42; // "BND1"
    private const int LongestTable = 16 << 20;

    private readonly SafeFileHandle _file;
    private readonly Dictionary<string, Place> _places;
    private readonly ContentLibrary? _library;

    private AssetBundle(string path, ulong offset, ContentLibrary? library)
    {
        (Path, Offset, _library) = (path, offset, library);
        Name = System.IO.Path.GetFileName(path);
        _file = File.OpenHandle(path);
        try
        {
            _places = ReadTable((long)offset);
        }
        catch
        {
            _file.Dispose();
            throw;
        }
    }

    public string Path { get; }

    /// <summary>Where it begins in its file.</summary>
    public ulong Offset { get; }

    public IEnumerable<(string Key, string Name)> Files => _places.Select(place => (place.Key, place.Value.Name));

    /// <summary>Only as a source, for whoever puts a library together himself. Throws where the file is no bundle.</summary>
    public static AssetBundle Open(string path) => new(path, 0, null);

    /// <summary>Null, and a line in the log, where the file is no bundle or is open already.</summary>
    public static AssetBundle? LoadFromFile(string path, ulong offset = 0)
    {
        try
        {
            var library = Runtime.Current.Content;
            if (library?.Sources.OfType<AssetBundle>().FirstOrDefault(open => open.Path == path && open.Offset == offset) is not null)
                throw new InvalidOperationException($"The bundle {path} is open already.");
            var bundle = new AssetBundle(path, offset, library);
            library?.Add(bundle);
            return bundle;
        }
        catch (Exception mistake)
            when (mistake is IOException or UnauthorizedAccessException or InvalidDataException or InvalidOperationException)
        {
            EngineLog.Error($"The bundle {path} can't be opened: {mistake.Message}");
            return null;
        }
    }

    public static AssetBundleOpening LoadFromFileAsync(string path, ulong offset = 0) => new(LoadFromFile(path, offset));

    public static void Write(string path, IEnumerable<(string Name, byte[] Data)> files)
    {
        var all = files.ToList();
        using var table = new MemoryStream();
        using (var writer = new BinaryWriter(table, Encoding.UTF8, true))
        {
            writer.Write(all.Count);
            foreach (var (name, data) in all)
            {
                writer.Write(name);
                writer.Write(data.Length);
            }
        }

        using var file = File.Create(path);
        using var head = new BinaryWriter(file);
        head.Write(Mark);
        head.Write((int)table.Length);
        head.Write(table.GetBuffer(), 0, (int)table.Length);
        foreach (var (_, data) in all) head.Write(data);
    }

    public bool Contains(string name) => _places.ContainsKey(name.ToLowerInvariant());

    /// <summary>Throws a <see cref="ContentException"/> with the mistakes of the file and of those that it needs.</summary>
    public EngineObject LoadAsset(string name, Type type)
    {
        if (IsDestroyed) throw new ObjectDisposedException(Name);
        if (!Contains(name)) throw new KeyNotFoundException($"The bundle {Name} has no \"{name}\".");
        return (EngineObject)(_library ?? throw new InvalidOperationException("The runtime has no content.")).Load(name, type);
    }

    public byte[]? Read(string key)
    {
        if (!_places.TryGetValue(key, out var place)) return null;
        var data = GC.AllocateUninitializedArray<byte>(place.Length);
        ReadExactly(data, place.Offset);
        return data;
    }

    /// <summary>Closes the file. What was loaded from it is forgotten, and made anew should somebody ask again.</summary>
    public void Unload()
    {
        if (IsDestroyed) return;
        IsDestroyed = true;
        _library?.Remove(this);
        _file.Dispose();
    }

    private Dictionary<string, Place> ReadTable(long start)
    {
        Span<byte> head = stackalloc byte[8];
        ReadExactly(head, start);
        var length = BitConverter.ToInt32(head[4..]);
        if (BitConverter.ToUInt32(head) != Mark || length is < 4 or > LongestTable) throw new InvalidDataException("it is no bundle");
        var table = new byte[length];
        ReadExactly(table, start + 8);
        using var reader = new BinaryReader(new MemoryStream(table), Encoding.UTF8);
        var places = new Dictionary<string, Place>(StringComparer.Ordinal);
        var at = start + 8 + length;
        try
        {
            for (var left = reader.ReadInt32(); left > 0; left--)
            {
                var name = reader.ReadString();
                var size = reader.ReadInt32();
                if (size < 0 || at + size > RandomAccess.GetLength(_file)) throw new InvalidDataException($"\"{name}\" reaches over its end");
                places[ContentLibrary.KeyOf(name)] = new Place(name, at, size);
                at += size;
            }
        }
        catch (Exception mistake) when (mistake is IOException or FormatException)
        {
            throw new InvalidDataException("its list of files can't be read", mistake);
        }

        return places;
    }

    private void ReadExactly(Span<byte> data, long at)
    {
        while (data.Length > 0)
        {
            var count = RandomAccess.Read(_file, data, at);
            if (count == 0) throw new InvalidDataException("it ends too early");
            data = data[count..];
            at += count;
        }
    }

    private readonly record struct Place(string Name, long Offset, int Length);
}

/// <summary>A bundle that was asked for; routines wait until it is done.</summary>
public sealed class AssetBundleOpening(AssetBundle? bundle)
{
    public bool IsDone => true;

    public float Progress => 1;

    /// <summary>Null where it can't be opened; the log says why.</summary>
    public AssetBundle? AssetBundle => bundle;
}
