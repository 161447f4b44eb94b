using Nexarch.Sandbox;

namespace Tharn.Meta.Tests;

public class BotPresetTests
{
    private const string Good = """
        <preset><drop_team>
          <slot number="2"><tharn id="beta" level="1" weight="1"/></slot>
          <slot number="1"><tharn id="ALPHA" level="3" weight="2">
            <weapon_slots><slot number="2"><detail id="Alpha_Weapon_2" weight="1"/></slot></weapon_slots>
            <abilities><slot number="2"><ability id="roar" weight="1"/></slot></abilities>
            <behaviour><option name="behaviour_fallback" weight="1"/></behaviour>
          </tharn></slot>
        </drop_team></preset>
        """;

    [Fact]
    public void ABotHasWhatItsPresetSays()
    {
        var catalog = CatalogWith(Good);
        var definition = BotGeneratorConfig.Create(catalog).Value.GenericBotDefinitions.Single();
        var snapshot = BotFactory.Create(catalog, definition, "Rex");
        var bot = new TharnPlayerSnapshot(snapshot, PlayerDataVersion.Initial, catalog);
        var (alpha, beta) = (bot.DropTeam.GetInstalledTharn(1)!, bot.DropTeam.GetInstalledTharn(2)!);
        Assert.Equal(("Rex", "alpha", 3), (bot.Profile.Name, alpha.BalancePrefix.Value, alpha.Level));
        Assert.Equal("behaviour_fallback", alpha.BotBehaviour.Value);
        Assert.Equal(("beta", 1), (beta.BalancePrefix.Value, beta.Level));
        Assert.All(alpha.WeaponSlots, slot => Assert.True(slot.IsDetailInstalled));
        Assert.Equal("roar", alpha.AbilitySlots.Single(slot => slot.Number == 2).Ability.Value.Type.Value);
    }

    /// <summary>Otherwise whoever would meet the bot could not play.</summary>
    [Fact]
    public void WhatPlayersCanNotPayOrOpenKeepsNoBotOut()
    {
        var catalog = TharnCatalog.Create(ContentWith(Good).Limit("soft", 10).Limit("hard", 10)
            .With("alpha_1", ("upgrade/shards_price_fixed", 5), ("upgrade/shard_currency", "alpha_showcase_shard"))
            .With("alpha_2", ("upgrade/price_fixed", int.MaxValue))
            .With("alpha_as2", ("coming_soon", true)).Raw());
        var bot = BotFactory.Create(catalog, BotGeneratorConfig.Create(catalog).Value.GenericBotDefinitions.Single(), "Rex");
        var alpha = new TharnPlayerSnapshot(bot, PlayerDataVersion.Initial, catalog).DropTeam.GetInstalledTharn(1)!;
        Assert.Equal((3, true), (alpha.Level, alpha.AbilitySlots.Single(slot => slot.Number == 2).Ability.IsEmpty));
    }

    [Theory]
    [InlineData("number=\"1\"", "number=\"3\"", "Bot drop team slots definition should started from number 1.")]
    [InlineData("<slot number=\"2\"><tharn", "<slot number=\"3\"><tharn", "Bot drop team slots definition can't contain holes.")]
    [InlineData("<slot number=\"2\"><tharn", "<slot number=\"6\"><tharn", "Drop team slot number should be in range [1 .. 5]")]
    [InlineData("level=\"3\"", "level=\"4\"", "Tharn level should be in range [1 .. 3]")]
    [InlineData("weight=\"2\"", "weight=\"-2\"", "Tharn weight should be a non negative integer value")]
    [InlineData("id=\"beta\"", "id=\"gamma\"", "Can't find tharn with balance prefix 'gamma'")]
    [InlineData("Alpha_Weapon_2", "Alpha_Weapon_1", "Can't find detail with id 'Alpha_Weapon_1' in tharn weapon slot '2'")]
    [InlineData("<abilities><slot number=\"2\">", "<abilities><slot number=\"1\">", "Tharn ability slot number should be in range [2..2]")]
    [InlineData("id=\"roar\"", "id=\"blink\"", "Tharn does not have definition of ability with specified id.")]
    [InlineData("behaviour_fallback", "behaviour_none", "Can't find behaviour with id 'behaviour_none'")]
    public void AMistakeInAPresetIsNamed(string part, string mistake, string message) =>
        Assert.Equal(message, Assert.Single(BotGeneratorConfig.Create(CatalogWith(Good.Replace(part, mistake))).Errors).ErrorMessage);

    [Fact]
    public void BotsForAPlayersRatingComeBeforeThoseForHisGearScore()
    {
        var preset = BotGeneratorConfig.Create(CatalogWith(Good)).Value.AllBotDefinitions[0].Preset;
        var bots = new BotDefinitionCollection([], [
            Define("a", new BotGearScoreSelectionStrategy(100, 200)),
            Define("b", new BotLeagueRatingSelectionStrategy(new LeagueRating(0), new LeagueRating(999))),
            Define("c", new BotGearScoreSelectionStrategy(200, 300))]);
        Assert.Equal("b", bots.FindDefinitionsFor(200, new LeagueRating(999), _ => true).Id);
        Assert.Equal("ac", bots.FindDefinitionsFor(200, new LeagueRating(1000), _ => true).Id);
        Assert.Equal("a", bots.FindDefinitionsFor(200, new LeagueRating(0), bot => bot.Id.Value == "a").Id);
        Assert.Empty(bots.FindDefinitionsFor(99.9, new LeagueRating(1000), _ => true).Definitions);

        BotDefinition Define(string id, IBotSelectionStrategy strategy) =>
            new(ItemBlueprintId.ValueOf(id), true, false, false, strategy, preset);
    }

    private static ITharnCatalog CatalogWith(string preset) => TharnCatalog.Create(ContentWith(preset).Raw());

    private static TestCatalog ContentWith(string preset) => new TestCatalog()
        .Item("bots", "bot_preset", ("preset", preset), ("min_gear_score", 0.0), ("max_gear_score", 1e9))
        .Item("alpha_as2", "ability_slot", ("number", 2), ("coming_soon", false), ("tharn", "alpha_base"))
        .With("alpha_base", ("ability", "ram,roar"))
        .Item("roar_base", "Roar", "ability", [], ("ability_db_id", 5), ("ui/rarity", "Base"), ("mm/gearscore", 0.2), ("ui/power", 10),
            ("ui/order", 2), ("ui/desc_stat_01", 0.0), ("ui/desc_stat_02", 0.0), ("ui/desc_stat_03", 0.0))
        .Item("roar_1", "").Item("roar_2", "").Item("roar_3", "");
}
