using System.Text.Json.Serialization;

namespace VX.ResourceSystem;

/// <summary>An asset that a manifest knows.</summary>
/// <param name="name">In lower case.</param>
public sealed class AssetInfo(string name)
{
    public string Name { get; set; } = name;

    public string? GameAssetTypeTag { get; set; }

    /// <summary>The assets that it needs.</summary>
    public List<string>? Dependencies { get; set; } = [];

    public Dictionary<string, string>? CustomInfo { get; set; } = [];
}

/// <summary>A scene that a manifest knows.</summary>
public sealed class SceneInfo(string name)
{
    public SceneInfo() : this("")
    {
    }

    public string Name { get; set; } = name;

    public List<string>? Dependencies { get; set; } = [];

    public Dictionary<string, string>? CustomInfo { get; set; } = [];
}

/// <summary>A bundle that a manifest knows: what is in it, and where its file comes from.</summary>
/// <param name="assetInfos">The lower-case names of its assets, and the names of its scenes as they are.</param>
[method: JsonConstructor]
public sealed class BundleInfo(string name, List<string> assetInfos) : ManageableContent("", null)
{
    public string Name => name;

    public List<string> AssetInfos => assetInfos;

    public override string GetKey() => name;
}

/// <summary>The manifest's own file, as a content to load.</summary>
public sealed class ResourceSystemManifestContent : CustomLoadableContent
{
    public const string ResourceSystemManifestContentKey = "RS.Manifest.data";

    public ResourceSystemManifestContent(string? manifestType) : this("", "", manifestType)
    {
    }

    public ResourceSystemManifestContent(string downloadUrl, string hashCode, string? manifestType)
        : base(KeyFor(manifestType), downloadUrl, hashCode) => ManifestType = manifestType;

    private ResourceSystemManifestContent(Uri downloadUrlWithHashCode, string? manifestType)
        : base(KeyFor(manifestType), downloadUrlWithHashCode.OriginalString) => ManifestType = manifestType;

    /// <summary>Tells several manifests apart.</summary>
    public string? ManifestType { get; }

    public static ResourceSystemManifestContent GetManifestContent(string? downloadUrlWithHashCode, string? manifestType) =>
        string.IsNullOrEmpty(downloadUrlWithHashCode)
            ? new ResourceSystemManifestContent(manifestType)
            : new ResourceSystemManifestContent(new Uri(downloadUrlWithHashCode), manifestType);

    private static string KeyFor(string? manifestType) =>
        string.IsNullOrEmpty(manifestType) ? ResourceSystemManifestContentKey : manifestType + "_" + ResourceSystemManifestContentKey;
}
