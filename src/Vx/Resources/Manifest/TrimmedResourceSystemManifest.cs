/*
 * Converts a ResourceSystemManifest into a compact form for storage and back. The constructor
 * first gives assets and scenes their positions and then turns lists of names into lists of
 * positions. GetFullManifest resolves those positions again, so the order of AssetInfos,
 * SceneInfos and GATLastIndex has to stay the same in between.
 */
namespace VX.ResourceSystem;

/// <summary>
/// A manifest in which every name stands once and is otherwise a number: assets count from 0, scenes go on after the last asset.
/// </summary>
public sealed class TrimmedResourceSystemManifest
{
    public TrimmedResourceSystemManifest()
    {
    }

    /// <summary>
    /// Needs a tag on each asset, since GetAssetInfosByTag throws on an empty one, and asset names
    /// in lower case. No scene may share its lower-case name with an asset, because positions is
    /// one dictionary for both.
    /// </summary>
    public TrimmedResourceSystemManifest(ResourceSystemManifest manifest)
    {
        var positions = new Dictionary<string, int>();
        foreach (var tag in manifest.AssetInfos.Values.Select(asset => asset.GameAssetTypeTag).Distinct())
        {
            foreach (var asset in manifest.GetAssetInfosByTag(tag))
            {
                positions.Add(asset.Name, positions.Count);
                AssetInfos.Add(new TrimmedAssetInfo { N = asset.Name, I = asset.CustomInfo });
            }

            // With assets a and b tagged "image" and c tagged "sound", the positions are 0, 1 and
            // 2, and the entries are 1 for "image" and 2 for "sound". The first scene then gets
            // position 3.
            GATLastIndex.Add(positions.Count - 1, tag!);
        }

        foreach (var scene in manifest.SceneInfos.Values)
        {
            positions.Add(scene.Name.ToLowerInvariant(), positions.Count);
            SceneInfos.Add(new TrimmedSceneInfo { N = scene.Name, I = scene.CustomInfo });
        }

        // Has to wait until both loops above are done, because an asset may need one that got its
        // position later.
        foreach (var asset in AssetInfos) asset.DI = PositionsOf(manifest.AssetInfos[asset.N].Dependencies);
        foreach (var scene in SceneInfos) scene.DI = PositionsOf(manifest.SceneInfos[scene.N.ToLowerInvariant()].Dependencies);
        foreach (var bundle in manifest.BundleInfos.Values)
        {
            var trimmed = new TrimmedBundleInfo { N = bundle.Name, AI = PositionsOf(bundle.AssetInfos)! };
            CopyFile(bundle, trimmed);
            BundleInfos.Add(trimmed);
        }

        // A null list stays null. A name that got no position throws.
        int[]? PositionsOf(List<string>? names) => names is null ? null : [.. names.Select(name => positions[name.ToLowerInvariant()])];
    }

    /// <summary>Grouped by their type tag.</summary>
    public List<TrimmedAssetInfo> AssetInfos { get; set; } = [];

    public List<TrimmedSceneInfo> SceneInfos { get; set; } = [];

    public List<TrimmedBundleInfo> BundleInfos { get; set; } = [];

    /// <summary>The type tag by the position of the last asset that has it.</summary>
    public Dictionary<int, string> GATLastIndex { get; set; } = [];

    /// <summary>
    /// Lists that were stored as null come back as null, so call Untrim on the result before asking
    /// for dependencies.
    /// </summary>
    public ResourceSystemManifest GetFullManifest()
    {
        var manifest = new ResourceSystemManifest();
        using var tags = GATLastIndex.GetEnumerator();
        var (last, tag) = (-1, (string?)null);
        for (var index = 0; index < AssetInfos.Count; index++)
        {
            // Moves to the next tag once the index has passed the last asset of the current one.
            // With entries 1 for "image" and 2 for "sound", index 0 takes "image", 1 keeps it and
            // 2 moves on to "sound". Assets after the last entry get no tag.
            if (last < index) (last, tag) = tags.MoveNext() ? (tags.Current.Key, tags.Current.Value) : (int.MaxValue, null);
            var asset = AssetInfos[index];
            manifest.AssetInfos.Add(
                asset.N.ToLowerInvariant(),
                new AssetInfo(asset.N) { GameAssetTypeTag = tag, CustomInfo = asset.I, Dependencies = NamesOf(asset.DI) });
        }

        foreach (var scene in SceneInfos)
        {
            manifest.SceneInfos.Add(scene.N.ToLowerInvariant(),
                new SceneInfo(scene.N) { CustomInfo = scene.I, Dependencies = NamesOf(scene.DI) });
        }
        foreach (var trimmed in BundleInfos)
        {
            var bundle = new BundleInfo(trimmed.N, NamesOf(trimmed.AI)!);
            CopyFile(trimmed, bundle);
            manifest.BundleInfos.Add(trimmed.N.ToLowerInvariant(), bundle);
        }

        // Comes last, since it reads both BundleInfos and SceneInfos to tell assets from scenes.
        manifest.Initialize();
        return manifest;

        // With three assets, position 1 is the second asset and position 3 is the first scene.
        // Scenes come back in their own spelling, by which Initialize knows them.
        List<string>? NamesOf(int[]? positions) =>
            positions is null
                ? null
                : [.. positions.Select(at => at < AssetInfos.Count ? AssetInfos[at].N : SceneInfos[at - AssetInfos.Count].N)];
    }

    /// <summary>
    /// Serves both directions through the shared base class. A property that is to survive the
    /// conversion has to stand in both tuples, at the same place.
    /// </summary>
    private static void CopyFile(LoadableContent from, LoadableContent to) =>
        (to.DownloadUrl, to.HashCode, to.Hash, to.MD5, to.Size, to.CustomInfo) =
        (from.DownloadUrl, from.HashCode, from.Hash, from.MD5, from.Size, from.CustomInfo);
}

/// <summary>Name, positions of what it needs, and custom information.</summary>
public class TrimmedAssetInfo
{
    public string N { get; set; } = "";

    public int[]? DI { get; set; }

    public Dictionary<string, string>? I { get; set; }
}

public sealed class TrimmedSceneInfo : TrimmedAssetInfo;

/// <summary>Name and positions of what it holds. Only for storage.</summary>
public sealed class TrimmedBundleInfo() : ManageableContent("", "")
{
    public string N { get; set; } = "";

    public int[] AI { get; set; } = [];

    /// <summary>
    /// A stored bundle can't be asked for its key; GetFullManifest makes a BundleInfo of it first.
    /// </summary>
    public override string GetKey() => throw new NotImplementedException();
}
