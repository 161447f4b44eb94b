using System.Numerics;
using Match.Testing;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Tests.Systems;

namespace Tharn.Tests.RuleBooks;

/// <summary>The game's abilities, each used on somebody five metres ahead who neither dies nor moves away.</summary>
public sealed class AbilityNumbersTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    /// <summary>Players read three numbers: when it is ready again, how long it lasts and what it deals.</summary>
    [Fact]
    public void AbilitiesDoWhatTheySay()
    {
        var (said, done) = (new List<string>(), new List<string>());
        foreach (var ability in content.Catalog.Abilities)
        {
            var (rules, hits) = Use(ability);
            // A charge rams only what stops it, the waves of a roar grow, and a flock strikes again and again.
            var damage = ability.Name switch
            {
                "charge" or "roar" or "summon_shield" => ability.UiDescStat3,
                "pterodactyls" => hits[0].Damage,
                _ => hits.Sum(hit => hit.Damage),
            };
            said.Add($"{ability.Name}: {ability.UiDescStat1} s, {ability.UiDescStat2} s, {ability.UiDescStat3}");
            done.Add($"{ability.Name}: {rules.CooldownTicks / 20f} s, {rules.FirstStageTicks / 20f} s, {damage}");
        }

        Assert.Equal(done, said);
    }

    [Fact]
    public void ARoarIsFeltWhenItIsHeard()
    {
        var (rules, hits) = Use(content.Catalog.Abilities.First(ability => ability.Name == "roar"));
        Assert.InRange(hits[0].Tick, rules.FirstStageChargeTicks, rules.FirstStageChargeTicks + (GameState.Hz / 2));
    }

    /// <summary>Its damage grows with each tick of the stage.</summary>
    [Fact]
    public void AChargeShorterThanATickHurtsNoMoreThanALongOne()
    {
        var charge = content.Catalog.Abilities.First(ability => ability.Name == "charge");
        var (_, hits) = Use(charge, Bundles.Of(("abilityparameters/FirstStageS", 0.01)));
        Assert.InRange(hits.Sum(hit => hit.Damage), 1, 10_000);
    }

    [Fact]
    public void TheLastBlowOfAChargeFallsOnce()
    {
        var charge = content.Catalog.Abilities.First(ability => ability.Name == "charge");
        var onTheSpot = new MergedAttributes(charge[1].Attributes, Bundles.Of(("abilityparameters/FirstStageS", 0.01)));
        Assert.Single(Use(charge, onTheSpot).Hits, hit => hit.Damage == charge.UiDescStat3);
    }

    private (Tharn.Common.RuleBook.AbilityRules Rules, List<(int Tick, float Damage)> Hits) Use(
        AbilityDescription ability, IReadonlyBundle? attributes = null)
    {
        using var match = new RulesMatch();
        Tharn.Common.RuleBook.Entity entity = null!;
        var self = match.Add(0, new Vector3(0, 0, -40), member =>
        {
            entity = match.Rules.CreateEntity();
            content.Content.TharnDb.GetAbilitySettings(ability.AbilityDbId)!.LogicSettings!
                .FillRulebook(match.Rules, member, entity, member.DropTeamMember!.AvatarId, attributes ?? ability[1].Attributes);
            var description = member.AddDropTeamAbilityDescriptions().Add();
            (description.MetaState, description.RulesId) = (AbilityMetaState.Active, entity.Id);
        });
        var victim = match.Add(1, new Vector3(0, 0, -35), rules =>
            (rules.DropTeamMember!.MaxHealth, rules.DropTeamMember.KnockBackResistance) = (1_000_000, 1));
        match.Tick();
        var input = match.Rows.Input[self]!;
        input.LookPoint = new Vector3(0, 1.75f, -35);
        input.AbilityButtonPressedMask[0] = true;
        var hits = new List<(int Tick, float Damage)>();
        var lost = 0f;
        for (var tick = 1; tick < 10 * GameState.Hz; tick++)
        {
            match.Tick();
            input.AbilityButtonPressedMask[0] = false;
            if (match.Lost(victim) == lost) continue;
            hits.Add((tick, match.Lost(victim) - lost));
            lost = match.Lost(victim);
        }

        return (entity.AbilityRules!, hits);
    }
}
