using Engine;

namespace Client.Content;

/// <summary>The privacy agreement in the version that the catalog asks for.</summary>
public interface IGdprTextProvider
{
    /// <summary>The default agreement where that version has none of its own.</summary>
    GdprConfig.GdprAgreement GetGdprAgreement(int version);
}

/// <summary>Loads the agreements when somebody first asks for one.</summary>
public sealed class GdprTextProvider(IResourceProvider resourceProvider, SceneObject referer, string configAddress) : IGdprTextProvider
{
    private GdprConfig? _config;

    public GdprConfig.GdprAgreement GetGdprAgreement(int version)
    {
        _config ??= resourceProvider.GetAsset<GdprConfig>(configAddress, referer);
        if (_config is null) throw new InvalidOperationException($"The agreements can't be loaded from {configAddress}.");
        return Array.Find(_config.GdprAgreements, agreement => agreement.Version == version) ?? _config.DefaultGdprAgreement;
    }
}

public sealed class GdprConfig : Asset
{
    public const string FileName = "gdprconfig.asset";

    public GdprAgreement DefaultGdprAgreement = new();
    public GdprAgreement[] GdprAgreements = [];

    public sealed class GdprAgreement
    {
        public TextAsset? Text;
        public int Version;
    }
}
