using Engine;
using Match.Testing;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common;
using Tharn.Net;

namespace Tharn.Tests.RuleBooks;

public sealed class DropTeamTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    [Theory]
    [InlineData(MatchMode.Conquest, true)]
    [InlineData(MatchMode.Elimination, true)]
    [InlineData(MatchMode.Conquest, false)]
    public void AMatchWithoutABackendGivesEverybodyFiveCreatures(MatchMode mode, bool isRandom)
    {
        using var log = EngineLog.Record();
        var ruleBook = content.CreateRuleBook(mode);
        IDropTeamBuilderStrategy strategy = isRandom
            ? new RandomDropTeam(content.Catalog, new SeededRandom(3))
            : new DebugDropTeam(content.Catalog, content.Content.TharnDb);
        var builder = content.CreateDropTeamBuilder(strategy);
        for (var player = 0u; player < 10; player++) builder.FillDropTeam(ruleBook, "player", 100 + player, false);

        Assert.Empty(log.Lines);
        Assert.Equal(50, ruleBook.DropTeamMember.Count);
        if (isRandom) Assert.Distinct(ruleBook.DropTeamMember.Select(member => (member.Row.AvatarId, member.Row.TharnDbId)));
        Assert.All(ruleBook.DropTeamMember, member => Assert.Equal(3, ruleBook.DropTeamAbilityDescriptions[member.Id]!.Count));
        Assert.Equal(mode == MatchMode.Conquest ? 50 : 0, ruleBook.DropTeamMemberTokens.Count);
        Assert.Equal(mode == MatchMode.Elimination ? 50 : 0, ruleBook.DropTeamMemberLives.Count);
        Assert.True(ruleBook.NextId < 2048, "Entities beyond 2047 can't be named on the wire.");
    }

    /// <summary>A number that doesn't fit its bits would reach the clients as another one, without a word.</summary>
    [Fact]
    public void EveryCreatureHasAWeaponOfItsOwnAndFitsTheWire()
    {
        using var log = EngineLog.Record();
        var ruleBook = content.CreateRuleBook(MatchMode.Conquest);
        var tharns = content.Catalog.Tharns.DistinctBy(blueprint => blueprint.BalancePrefix)
            .Select(blueprint => content.CreateTharn(blueprint.Name)).ToArray();
        content.CreateDropTeamBuilder(new ContentFixture.Team(tharns)).FillDropTeam(ruleBook, "all", 100, false);

        Assert.Empty(log.Lines);
        Assert.Equal(Enum.GetValues<WeaponType>(), ruleBook.DropTeamWeapon.Select(weapon => weapon.Row.WeaponType).Distinct().Order());
        Assert.Equal(Enum.GetValues<AbilityType>().Skip(1), ruleBook.AbilityRules.Select(ability => ability.Row.Type).Distinct().Order());
        var oversized = new List<string>();
        ruleBook.FindOversized(oversized);
        // Nobody brings so many.
        Assert.DoesNotContain(oversized, name => name != "DropTeamMember.DropTeamSlotIndex");
    }

    [Fact]
    public void AbilitiesThatAreNotThereAreLockedAndMissingOnesUnavailable()
    {
        var tharn = new DropTeamTharn
        {
            Stats = new DropTeamTharnStats { TharnDbId = 1 },
            Abilities = [new DropTeamTharnAbility { AbilityDbId = 1 }, new DropTeamTharnAbility { AbilityDbId = 999 }],
        };
        var ruleBook = content.CreateRuleBook(MatchMode.Elimination);
        content.CreateDropTeamBuilder(new ContentFixture.Team(tharn)).FillDropTeam(ruleBook, "x", 100, false);

        var (id, member) = ruleBook.DropTeamMember.At(0);
        var descriptions = ruleBook.DropTeamAbilityDescriptions[id]!.Items.ToArray();
        Assert.Equal(
            [AbilityMetaState.Active, AbilityMetaState.Locked, AbilityMetaState.Unavailable],
            descriptions.Select(description => description.MetaState));
        Assert.Equal(id, ruleBook.AbilityRules[descriptions[0].RulesId]!.DropTeamMemberId);
        Assert.Equal((10000, 0.5f, 3), (member.MaxHealth, member.MovementPerTick, ruleBook.DropTeamMemberLives[id]!.InitialLiveCount));
    }

    [Fact]
    public void ACreatureWithoutABlueprintIsRefused() => Assert.ThrowsAny<Exception>(() =>
        content.CreateDropTeamBuilder(new ContentFixture.Team(new DropTeamTharn { Stats = new DropTeamTharnStats { TharnDbId = 999 } }))
            .FillDropTeam(content.CreateRuleBook(MatchMode.Conquest), "x", 100, false));

    [Theory]
    [InlineData("perkmod/speed", 0.1, "PERKMOD/speed", 0.2, 10.0, "13.0000", 0)]
    [InlineData("perkmod/speed", -1.5, "other", 0.0, 10.0, "0.1000", 1)]
    [InlineData("perkmod/speed", 0.5, "other", 0.0, 5, "8", 0)]
    [InlineData("perkmod/speed", 0.5, "other", 0.0, 3, "4", 0)]
    [InlineData("perkmod/speed", 0.5, "perkmod", 0.5, "fast", "fast", 2)]
    [InlineData("perkmod/unknown", 0.5, "ability/speed", 0.5, 3, "3", 2)]
    public void DetailsChangeWhatTheyName(
        string armorPerk, double first, string weaponPerk, double second, object speed, string expected, int errors)
    {
        using var log = EngineLog.Record();
        var old = speed switch
        {
            int number => Bundles.Of(("speed", number)),
            double number => Bundles.Of(("speed", number)),
            _ => Bundles.Of(("speed", (string)speed)),
        };
        var tharn = new DropTeamTharn
        {
            Stats = new DropTeamTharnStats { Bundle = old },
            ArmorDetails = [new DropTeamTharnDetail(true, 1, 1, Bundles.Of((armorPerk, first)))],
            WeaponDetails = [new DropTeamTharnDetail(true, 1, 1, Bundles.Of((weaponPerk, second))), default],
        };
        var changed = new TharnBalanceOverrider().OverrideBalance(tharn);

        Assert.Equal(expected, changed.Stats.Bundle![(BundlePath)"speed"].ToString());
        Assert.Equal(speed.ToString(), old["speed"].AsObject().ToString());
        Assert.Equal(errors, log.Errors.Count());
    }

    [Fact]
    public void OnlyTheFirstAbilityOfANameIsChanged()
    {
        DropTeamTharnAbility Blink() => new() { Name = "blink", Bundle = Bundles.Of(("cooldown", 10)) };
        var tharn = new DropTeamTharn
        {
            Stats = new DropTeamTharnStats(),
            Abilities = [Blink(), Blink()],
            ArmorDetails = [new DropTeamTharnDetail(true, 1, 1, Bundles.Of(("ability:Blink/cooldown", -0.2)))],
        };
        var changed = new TharnBalanceOverrider().OverrideBalance(tharn);
        Assert.Equal([8, 10], changed.Abilities.Select(ability => ability.Bundle!["cooldown"].AsInt()));
    }
}
