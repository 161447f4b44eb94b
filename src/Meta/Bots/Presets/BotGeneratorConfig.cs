namespace Tharn.Meta;

/// <summary>All that the catalog says of the bots that fill up matches.</summary>
public sealed class BotGeneratorConfig(IReadOnlyList<string> names, IReadOnlyList<BotDefinition> allBotDefinitions)
{
    private static readonly BundlePath NamesPath = "bot_names";

    public IReadOnlyList<string> Names { get; } = names;

    public IReadOnlyList<BotDefinition> AllBotDefinitions { get; } = allBotDefinitions;

    public IReadOnlyList<BotDefinition> GenericBotDefinitions { get; } = [.. allBotDefinitions.Where(bot => bot.IsGeneric)];

    /// <summary>For the side of a player who has just begun.</summary>
    public IReadOnlyList<BotDefinition> StarterAllyBotDefinitions { get; } = [.. allBotDefinitions.Where(bot => bot.IsStarterAlly)];

    /// <summary>Against a player who has just begun.</summary>
    public IReadOnlyList<BotDefinition> StarterEnemyBotDefinitions { get; } = [.. allBotDefinitions.Where(bot => bot.IsStarterEnemy)];

    public static Validated<BotGeneratorConfig> Create(ITharnCatalog catalog) => Validated.From(
        catalog.Raw.OptTextSetting(NamesPath), BotDefinition.Collect(catalog),
        (_, definitions) => new BotGeneratorConfig(ParseNames(catalog), definitions));

    public static IReadOnlyList<string> ParseNames(ITharnCatalog catalog) =>
        catalog.Raw.Settings.GetString(NamesPath, "").Split(',', StringSplitOptions.RemoveEmptyEntries);
}
