using Engine;
using Nexarch.Domain.Model.Catalogs;

namespace Tharn.Content;

/// <summary>
/// The game's design data as content files: what a backend publishes, and what the program plays with where none delivers a catalog.
/// </summary>
public sealed class AuthoredCatalog : Asset
{
    public AuthoredCatalogPart[] Parts = [];

    /// <summary>Throws a <see cref="ContentException"/> with all mistakes.</summary>
    /// <param name="changes">Settings that take the place of those in the files.</param>
    public ICatalog ToCatalog(AuthoredAttributes? changes = null) => Compile().ToCatalog(changes?.ToBundle());

    public CompiledCatalog Compile() => new CatalogCompiler(this).Run();
}

/// <summary>One subject of the catalog, such as all creatures.</summary>
public sealed class AuthoredCatalogPart : Asset
{
    /// <summary>What counts for everybody: the rules of matches, limits, switches.</summary>
    public AuthoredAttributes Settings = new();

    /// <summary>Settings that players' programs don't get.</summary>
    public string[] HiddenSettings = [];

    /// <summary>By the tag that they have in common.</summary>
    public Dictionary<string, AuthoredItems> Items = [];

    /// <summary>Things with levels, by name.</summary>
    public Dictionary<string, AuthoredProgression> Progressions = [];

    /// <summary>What the bases of all progressions of this file share; their own attributes come before it.</summary>
    public AuthoredAttributes Common = new();

    /// <summary>What all progressions of this file have at each level, from level 1 on.</summary>
    public AuthoredAttributes[] CommonLevels = [];

    /// <summary>What players read of each level, and the number of a match that it is, to a tenth. A line may say another.</summary>
    public Dictionary<string, string> CardNumbers = [];

    public string[] LevelTags = [];

    public Dictionary<string, AuthoredLootBox> LootBoxes = [];

    public Dictionary<string, AuthoredCurrency> Currencies = [];

    public Dictionary<string, AuthoredExperiment> Experiments = [];

    public Dictionary<string, AuthoredMessage> Messages = [];

    public Dictionary<string, AuthoredNews> News = [];
}
