/*
 * Answers which bundle holds an asset or a scene, and which assets something needs. The three
 * public dictionaries are the stored state; the two private maps are an index over them, which
 * Initialize rebuilds and AddAssetToBundle and AddSceneToBundle extend. After reading a trimmed
 * manifest, call Untrim, then Initialize, then ask. Questions about dependencies use AssetInfos
 * and not the index, and run through Visit and Walk, which call each other down the graph.
 */
using System.Text.Json.Serialization;

namespace VX.ResourceSystem;

/// <summary>
/// Everything that bundles hold: the assets and scenes with what they need, and the bundles with their files. Call
/// <see cref="Initialize"/> before the first question.
/// </summary>
[JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
public sealed class ResourceSystemManifest
{
    /// <summary>
    /// Both maps are keyed by lower-case name and point to the same BundleInfo objects as
    /// BundleInfos. As private fields they aren't serialized, so they are empty in a manifest that
    /// was just read.
    /// </summary>
    private readonly Dictionary<string, BundleInfo> _assetBundleMap = [];
    private readonly Dictionary<string, BundleInfo> _sceneBundleMap = [];

    /// <summary>Of the program that packed it. Those that were packed before there was one have none.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public ContentLanguage? Language { get; set; }

    /// <summary>By lower-case name.</summary>
    public Dictionary<string, AssetInfo> AssetInfos { get; } = [];

    /// <summary>
    /// Has no setter, like AssetInfos. The Populate handling on the class is what lets
    /// System.Text.Json fill such dictionaries in place.
    /// </summary>
    public Dictionary<string, BundleInfo> BundleInfos { get; } = [];

    /// <summary>By lower-case name.</summary>
    [JsonInclude]
    public Dictionary<string, SceneInfo> SceneInfos { get; private set; } = [];

    /// <summary>Throws where two bundles hold the same name.</summary>
    public void Initialize()
    {
        // Emptied first, so that a second call after a change to BundleInfos doesn't trip over its
        // own earlier entries in Add.
        _assetBundleMap.Clear();
        _sceneBundleMap.Clear();
        foreach (var bundle in BundleInfos.Values)
        {
            foreach (var name in bundle.AssetInfos)
            {
                // A bundle lists assets and scenes together, and the exact spelling tells them
                // apart. With a scene "Main" stored under "main", the entry "Main" goes to the
                // scene map, but the entry "main" goes to the asset map, because it differs from
                // Name in case.
                var key = name.ToLowerInvariant();
                (SceneInfos.GetValueOrDefault(key)?.Name == name ? _sceneBundleMap : _assetBundleMap).Add(key, bundle);
            }
        }
    }

    public BundleInfo GetBundleByAssetName(string assetName) => Find(_assetBundleMap, "asset", assetName);

    public BundleInfo GetBundleBySceneName(string sceneName) => Find(_sceneBundleMap, "scene", sceneName);

    /// <summary>The asset first, then all that it needs, each once.</summary>
    /// <param name="dependenciesMap">Gets what each of them brought with it.</param>
    public List<AssetInfo> GetAssetWithDependencies(string assetKey, Dictionary<AssetInfo, List<AssetInfo>>? dependenciesMap = null)
    {
        // The key isn't lower-cased on the way, so pass it as AssetInfos has it. An unknown key
        // ends in a KeyNotFoundException from Visit.
        if (string.IsNullOrEmpty(assetKey)) throw new ArgumentNullException(nameof(assetKey));
        return Visit(assetKey, [], dependenciesMap);
    }

    /// <summary>All that a scene needs, without the scene.</summary>
    public List<AssetInfo> GetSceneDependencies(SceneInfo sceneInfo)
    {
        // The walk starts with nothing visited, since the scene itself is no asset. Dependencies
        // has to be a list, so a trimmed scene needs Untrim first.
        ArgumentNullException.ThrowIfNull(sceneInfo);
        return Walk(sceneInfo.Dependencies!, [], null);
    }

    public List<AssetInfo> GetAssetInfosByTag(string? tag)
    {
        // Tags are compared with exact case. A tag without assets throws just as an empty one
        // does, so a returned list has at least one asset.
        if (string.IsNullOrEmpty(tag)) throw new ArgumentException("Tag name is empty");
        var found = AssetInfos.Values.Where(asset => asset.GameAssetTypeTag == tag).ToList();
        return found.Count > 0 ? found : throw new ArgumentException($"Manifest don't contains any bundles for '{tag}' GameAssetType.Tag ");
    }

    /// <summary>Leaves out empty lists, for a smaller file. Nothing can be asked until <see cref="Untrim"/>.</summary>
    public void Trim()
    {
        foreach (var bundle in BundleInfos.Values) bundle.CustomInfo = Trimmed(bundle.CustomInfo);
        foreach (var asset in AssetInfos.Values)
            (asset.CustomInfo, asset.Dependencies) = (Trimmed(asset.CustomInfo), Trimmed(asset.Dependencies));
        foreach (var scene in SceneInfos.Values)
            (scene.CustomInfo, scene.Dependencies) = (Trimmed(scene.CustomInfo), Trimmed(scene.Dependencies));
        // Comes last because the loop above still reads it. AssetInfos and BundleInfos have no
        // setter and stay empty dictionaries instead of becoming null.
        SceneInfos = Trimmed(SceneInfos)!;
    }

    /// <summary>
    /// Fills in just what is null, so an untrimmed manifest stays unchanged. SceneInfos is restored
    /// first because the last loop runs over it.
    /// </summary>
    public void Untrim()
    {
        // The compiler doesn't know of the trimmed state.
        SceneInfos = (Dictionary<string, SceneInfo>?)SceneInfos ?? [];
        foreach (var bundle in BundleInfos.Values) bundle.CustomInfo ??= [];
        foreach (var asset in AssetInfos.Values)
            (asset.CustomInfo, asset.Dependencies) = (asset.CustomInfo ?? [], asset.Dependencies ?? []);
        foreach (var scene in SceneInfos.Values)
            (scene.CustomInfo, scene.Dependencies) = (scene.CustomInfo ?? [], scene.Dependencies ?? []);
    }

    /// <summary>
    /// Lists the asset in lower case, whereas AddSceneToBundle keeps the scene's spelling, which
    /// Initialize needs to recognise it as a scene. The bundle has to be in BundleInfos already.
    /// </summary>
    public void AddAssetToBundle(string bundleName, string assetName) =>
        Add(_assetBundleMap, "Asset", bundleName, assetName, assetName?.ToLowerInvariant());

    public void AddSceneToBundle(string bundleName, string sceneName) => Add(_sceneBundleMap, "Scene", bundleName, sceneName, sceneName);

    public void Clear()
    {
        _assetBundleMap.Clear();
        _sceneBundleMap.Clear();
        AssetInfos.Clear();
        BundleInfos.Clear();
        SceneInfos.Clear();
    }

    private static T? Trimmed<T>(T? collection) where T : class, System.Collections.ICollection =>
        collection is { Count: 0 } ? null : collection;

    private static BundleInfo Find(Dictionary<string, BundleInfo> map, string kind, string name)
    {
        if (string.IsNullOrEmpty(name)) throw new ArgumentException(kind == "asset" ? "Asset name is empty" : "Scene name is empty");
        return map.GetValueOrDefault(name.ToLowerInvariant())
            ?? throw new ArgumentException($"Bundle name for {kind} '{name}' not found in Manifest");
    }

    private void Add(Dictionary<string, BundleInfo> map, string kind, string bundleName, string? name, string? listed)
    {
        if (string.IsNullOrEmpty(name)) throw new ArgumentException($"{kind} name is empty");
        if (string.IsNullOrEmpty(bundleName)) throw new ArgumentException("Bundle name is empty");
        if (!BundleInfos.TryGetValue(bundleName, out var bundle))
            throw new InvalidOperationException($"Bundle with name '{bundleName}' not found in Manifest");
        // Adding a name to the same bundle again changes nothing. If another bundle holds the
        // name, map.Add throws before the list is touched, so this bundle's list stays as it was.
        if (bundle.AssetInfos.Contains(listed!)) return;
        map.Add(name.ToLowerInvariant(), bundle);
        bundle.AssetInfos.Add(listed!);
    }

    /// <summary>
    /// If a needs b and c, and b needs c, the walk from a gives a, b, c, and dependenciesMap gets b
    /// with c, and a with b and c. If a names c before b, the result is a, c, b, and b gets no
    /// entry, because c was already visited.
    /// </summary>
    private List<AssetInfo> Visit(string key, HashSet<string> visited, Dictionary<AssetInfo, List<AssetInfo>>? dependenciesMap)
    {
        // Marked before its dependencies are walked, so that a cycle ends: if a needs b and b
        // needs a, the walk from b skips a.
        visited.Add(key);
        var asset = AssetInfos[key];
        var needed = Walk(asset.Dependencies!, visited, dependenciesMap);
        // Add throws if the map already holds the asset, so pass an empty map for each question.
        if (needed.Count > 0) dependenciesMap?.Add(asset, needed);
        return [asset, .. needed];
    }

    private List<AssetInfo> Walk(List<string> names, HashSet<string> visited, Dictionary<AssetInfo, List<AssetInfo>>? dependenciesMap)
    {
        var found = new List<AssetInfo>();
        foreach (var name in names)
        {
            if (visited.Contains(name)) continue;
            if (!AssetInfos.TryGetValue(name, out var asset))
            {
                throw new KeyNotFoundException(
                    $"Dependency '{name}' doesn't have AssetInfo in manifest. Check your processors for custom adding dependencies or AssetInfos");
            }

            // Visit looks the asset up again by Name, so Name has to equal the key in AssetInfos.
            found.AddRange(Visit(asset.Name, visited, dependenciesMap));
        }

        return found;
    }
}
