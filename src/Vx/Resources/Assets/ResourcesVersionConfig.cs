using Engine;

namespace VX.ResourceSystem;

/// <summary>Authored versions of built-in resources, by their keys.</summary>
public sealed class ResourcesVersionConfig : Asset
{
    public const string ConfigPath = "ResourcesVersionConfig";

    private static ResourcesVersionConfig? _instance;

    public ResourceVersion[] ResourceVersions = [];

    /// <summary>Null where the content has none.</summary>
    public static ResourcesVersionConfig? Instance =>
        _instance ??= Runtime.Current.Content?.LoadResource<ResourcesVersionConfig>(ConfigPath);

    /// <summary>The key in any letter case; empty for an unknown one.</summary>
    public string GetResourceVersion(string key) =>
        Array.Find(ResourceVersions, resource => resource.Key.Equals(key, StringComparison.OrdinalIgnoreCase))?.Version ?? "";

    public sealed class ResourceVersion
    {
        public string Key = "";

        public string Version = "";
    }
}
