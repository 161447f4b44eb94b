using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Sim.Rules;

namespace Tharn.Tests.RuleBooks;

public sealed class PerkTests
{
    private readonly TableSet _ruleBook = new(new TableSet.Pools());
    private readonly Entity _member;

    public PerkTests()
    {
        _ruleBook.CreateEntity(1).AddGamePlay().TempDamageZoneTickInterval = 4;
        foreach (var id in (string[])["dot_dmg", "saw_blade_dmg", "damage_zone_dmg", "tesla_gun_split_damage"])
            _ruleBook.DamageType.Insert(_ruleBook.CreateEntity().Id).Id = id;
        _member = _ruleBook.CreateEntity();
        _member.AddDropTeamWeapon();
        _member.AddDropTeamMine().ExplosionDamage = 100;
        _member.AddDropTeamProjectileBounce().LifeAfterCollision = 30;
        var shot = _member.AddDropTeamProjectile();
        (shot.ProjectileLifeDuration, shot.ProjectilesPerShot) = (30, 49);
        foreach (var type in (AbilityType[])[AbilityType.Artillery, AbilityType.Bite])
        {
            var ability = _ruleBook.CreateEntity().AddAbilityRules();
            (ability.DropTeamMemberId, ability.Type) = (_member.Id, type);
        }
    }

    /// <summary>Each writes something, perks before the gems that extend them, and misses nothing without a catalog.</summary>
    [Fact]
    public void EveryRecipeWorksWithoutACatalog()
    {
        using var log = EngineLog.Record();
        var before = RuleBookPrinter.Print(_ruleBook);
        foreach (var name in PerkRecipes.All.Keys)
        {
            Activate(name);
            var after = RuleBookPrinter.Print(_ruleBook);
            Assert.True(after != before, name);
            before = after;
        }

        Assert.Empty(log.Lines);
        Assert.All(_ruleBook.EffectRules, effect => Assert.Equal(_member.Id, effect.Row.SourceRulesId));
    }

    [Theory]
    [InlineData("TokenOnKillPerk", "parameters/BonusTokens", 3, 4, 3, 0)]
    [InlineData("TokenOnAssistPerk", "parameters/BonusTokens", 3, 4, 4, 0)]
    [InlineData("TokenOnAssistPerk", "parameters/BonusTokens", 3, null, 1, 1)]
    public void ANumberComesFromTheBundleThatTheRecipeNames(
        string name, string key, int perk, int? gem, float expected, int warnings)
    {
        using var log = EngineLog.Record();
        Activate(name, Bundles.Of((key, perk)), gem is { } value ? Bundles.Of((key, value)) : ReadonlyBundle.Empty);
        var tokens = _member.DropTeamTokenPerks!;
        Assert.Equal(expected, tokens.TokenBonusOnKill + tokens.TokenBonusOnAssist);
        Assert.Equal(warnings, log.Lines.Count);
    }

    [Fact]
    public void PerksThatShareARowLeaveWhatTheOthersWrote()
    {
        Activate("DamageBoostOnLowHealthPerk", Bundles.Of(("parameters/PerkEffectDuration", 8)));
        Activate("WeaponLifeStealOnLowHealthPerk", Bundles.Of(("parameters/PerkEffectDuration", 5)));
        Activate("ProjectileModsPerk");
        Activate("ProjectileSpeedGem", null, Bundles.Of(("parameters/CloudsBulletPerShot", 3)));
        Activate("RapidFireGem", Bundles.Of(("parameters/HitCount", 2.5)));
        Activate("RapidFireGem", Bundles.Of(("parameters/RapidFireCooldown", 0)));

        Assert.Equal((160, 2), (_member.DropTeamLowHealthPerk!.DurationTicks, _member.LowHealthTriggers!.Count));
        Assert.Equal((34, 50), (_member.DropTeamProjectile!.ProjectileLifeDuration, _member.DropTeamProjectile.ProjectilesPerShot));
        Assert.Equal(34, _member.DropTeamProjectileBounce!.LifeAfterCollision);
        Assert.Equal(-6, _member.DropTeamRapidFirePerk!.CooldownTicksPerStage, 3);
    }

    /// <summary>What one match's catalog says must not be the next one's default.</summary>
    [Fact]
    public void SettingsForgetTheMatchThatTheyWereAppliedTo()
    {
        var settings = new GemSettings { Recipe = new PerkRecipe { Name = "CarnoMultihitPerk" } };
        settings.Activate(_ruleBook, 7, _member, Bundles.Of(("parameters/hits_required", 9)), null);
        settings.Activate(_ruleBook, 7, _member, null, null);
        Assert.Equal(3, _member.DropTeamCarnoMultihitPerk!.HitsToActivate);
    }

    [Fact]
    public void ContentNamesARecipeAndItsOwnDefaults()
    {
        var files = new TextSource
        {
            ["good.asset"] = """{ "type": "GemSettings", "Recipe": "TokenOnKillPerk", "Defaults": { "parameters/BonusTokens": 5 } }""",
            ["bad.asset"] = """{ "type": "GemSettings", "Recipe": "TokenOnKilPerk" }""",
        };
        var library = new ContentLibrary(new TypeCatalog(typeof(GemSettings).Assembly), files);
        library.Load<GemSettings>("good.asset").Activate(_ruleBook, 7, _member, null, null);

        Assert.Equal(5, _member.DropTeamTokenPerks!.TokenBonusOnKill);
        Assert.Contains("did you mean \"TokenOnKillPerk\"?", Assert.Single(library.Check()).Message);
    }

    private void Activate(string name, IReadonlyBundle? perkMeta = null, IReadonlyBundle? gemMeta = null) =>
        new GemSettings { Recipe = new PerkRecipe { Name = name } }.Activate(_ruleBook, 7, _member, perkMeta, gemMeta);
}
