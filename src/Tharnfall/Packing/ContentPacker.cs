using System.Text.Json;
using Engine;
using VX.Common.Utils;
using VX.ResourceSystem;
using Workshop;

namespace Tharnfall.Packing;

/// <summary>
/// Packs built content for players: bundles, the manifest that lists them, and one more bundle with what a program needs before it has read
/// that. Files are named as a cache knows them, so the folder can lie beside the program or on a server as it is.
/// </summary>
/// <param name="starters">See <see cref="StartBundle"/>.</param>
public sealed class ContentPacker(ContentBuilder builder, string folder, IReadOnlyCollection<string> starters)
{
    /// <summary>What must be there from the first moment on. It belongs to the program, and no server can replace it.</summary>
    public const string StartBundle = "start.bundle";

    /// <summary>What of it other screens are built on, once more: published ones need the colours and buttons of their own day.</summary>
    public const string SharedBundle = "start";

    private const string Notes = ".packed";
    private const string Version = "4";

    private readonly FileCacheFileInfoProvider _names = new();
    private readonly FileCache _cache = new(folder);

    /// <summary>Tells other versions of the program that this is not for them.</summary>
    public ContentLanguage? Language { get; init; }

    /// <summary>Gets each file's key and content, and answers what of it players are to have.</summary>
    public Func<string, byte[], byte[]> Strip { get; init; } = static (_, file) => file;

    /// <summary>
    /// Files that are in bundles, and as they are today also in the program's own, under a name of their own: theirs can be published anew.
    /// </summary>
    public Dictionary<string, string> Copies { get; } = [];

    /// <summary>Answers how many files were new; none where nothing has changed since the last time.</summary>
    public int Pack(TypeCatalog types)
    {
        FolderSource[] sources = [new(builder.ContentFolder), new(builder.CacheFolder)];
        var mark = MarkOf(sources, types);
        var notes = Path.Combine(folder, Notes);
        if (File.Exists(notes) && File.ReadAllText(notes) == mark) return 0;

        Directory.CreateDirectory(folder);
        File.Delete(notes);
        using var runtime = new Runtime();
        var library = new ContentLibrary(types, sources);
        var plan = new BundlePlan(library, BuildIndex.Read(builder.CacheFolder), starters);
        var written = new HashSet<string>();
        var copies = from copy in Copies where library.Has(copy.Value) select (copy.Key, library.Read(copy.Value)!);
        var changes = Keep(
            Path.Combine(_cache.CacheFolder, StartBundle),
            draft => AssetBundle.Write(draft, [.. Read(plan.Starters.Order(StringComparer.Ordinal)), .. copies]), written);
        var manifest = new ResourceSystemManifest { Language = Language };
        var shared = new BundleInfo(SharedBundle, []);
        changes += Keep(shared, draft => Write(draft, plan.Shared.Order(StringComparer.Ordinal)), written);
        manifest.BundleInfos.Add(shared.Name, shared);
        foreach (var keys in plan.Bundles)
        {
            var bundle = new BundleInfo(keys.Key, [.. keys.Select(key => plan.FindScene(key) ?? key)]);
            changes += Keep(bundle, draft => Write(draft, keys), written);
            manifest.BundleInfos.Add(bundle.Name, bundle);
            foreach (var key in keys) Describe(key);
        }

        // These find what two bundles have, and what none has.
        manifest.Initialize();
        foreach (var asset in manifest.AssetInfos.Keys) manifest.GetAssetWithDependencies(asset);
        foreach (var scene in manifest.SceneInfos.Values) manifest.GetSceneDependencies(scene);
        changes += Keep(new ResourceSystemManifestContent(""),
            draft => File.WriteAllBytes(draft, JsonSerializer.SerializeToUtf8Bytes(manifest)), written);
        foreach (var old in Directory.EnumerateFiles(_cache.CacheFolder, "*", SearchOption.AllDirectories).Except(written))
            File.Delete(old);
        File.WriteAllText(notes, mark);
        return changes;

        void Write(string path, IEnumerable<string> keys) => AssetBundle.Write(path, Read(keys));

        IEnumerable<(string Name, byte[] Data)> Read(IEnumerable<string> keys) =>
            keys.Select(key => (library.NameOf(key), Strip(key, library.Read(key)!)));

        void Describe(string key)
        {
            List<string> needs = [.. library.FindNeeds(key).Except(plan.Starters).Order(StringComparer.Ordinal)];
            if (plan.FindScene(key) is { } scene)
            {
                manifest.SceneInfos.Add(scene.ToLowerInvariant(), new SceneInfo(scene) { Dependencies = needs });
            }
            else
            {
                manifest.AssetInfos.Add(key,
                    new AssetInfo(key) { GameAssetTypeTag = Path.GetExtension(key).TrimStart('.'), Dependencies = needs });
            }
        }
    }

    private static string MarkOf(FolderSource[] sources, TypeCatalog types)
    {
        var files = from source in sources from file in source.Files select new System.IO.FileInfo(Path.Combine(source.Folder, file.Name));
        return BuildJob.Mark(string.Join('\n', [
            Version, .. types.Assemblies.Select(assembly => $"{assembly.ManifestModule.ModuleVersionId}"),
            .. files.Select(file => $"{file.Name} {file.Length} {file.LastWriteTimeUtc.Ticks}"),
        ]));
    }

    /// <summary>Names a content by what is in it, and leaves the file alone that is there already.</summary>
    private int Keep(LoadableContent content, Action<string> write, HashSet<string> written)
    {
        var draft = Path.Combine(folder, "draft.tmp");
        write(draft);
        content.HashCode = content.Hash = content.MD5 = MD5.CalculateFileMD5(draft);
        content.Size = new System.IO.FileInfo(draft).Length;
        var path = _cache.GetCachePath(_names.GetFileInfo(content));
        return Keep(path, _ => File.Move(draft, path, true), written);
    }

    private static int Keep(string path, Action<string> write, HashSet<string> written)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var isNew = !File.Exists(path);
        write(path);
        written.Add(path);
        return isNew ? 1 : 0;
    }
}
