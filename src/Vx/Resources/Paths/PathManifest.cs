/*
 * Gives PathResourceProvider its key-to-path dictionary, searched with lower-cased keys; the two
 * subclasses add only a default path each.
 */
namespace VX.ResourceSystem;

/// <summary>Where assets lie, by lower-case key.</summary>
public class PathManifest : Dictionary<string, string>;

public sealed class ResourceFolderManifest : PathManifest
{
    public const string DefaultPath = "Assets/Resources/RS.ResourceFolder.manifest";
}

public sealed class AssetDatabaseManifest : PathManifest
{
    public const string DefaultPath = "Assets/Resources/RS.AssetDatabse.manifest";
}
