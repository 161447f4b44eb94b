using System.Numerics;
using Match.Testing;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;
using RuleEntity = Tharn.Common.RuleBook.Entity;

namespace Tharn.Tests.Systems;

public sealed class DamageTests : IDisposable
{
    private readonly RulesMatch _match = new(arena: new TestArena { TharnWeakSpots = 1 });

    public void Dispose() => _match.Dispose();

    /// <param name="Name">Says what the hit meets.</param>
    /// <param name="Rules">Of the victim.</param>
    /// <param name="Prepare">Changes the rows of attacker and victim before the hit of 100.</param>
    /// <param name="Health">What the victim's health loses.</param>
    /// <param name="Pool">What its protection loses.</param>
    /// <param name="Flags">How the hit is shown.</param>
    public sealed record Case(
        string Name, Action<RuleEntity>? Rules, Action<TableSet, uint, uint>? Prepare, float Health, float Pool, DamageFlags Flags)
    {
        public override string ToString() => Name;
    }

    public static TheoryData<Case> Cases { get; } =
    [
        new Case("nothing", null, null, 100, 0, DamageFlags.None),
        new Case("a boosted attacker: the largest boost counts, then the reduction", null,
            (rows, attacker, _) => Modify(rows, attacker, mods =>
            (mods.DamageBoostMultiplier, mods.MTharnDamageBoostMultiplier, mods.DamageReductionMultiplier) = (1.5f, 2, 0.5f)), 100, 0,
            DamageFlags.None),
        new Case("a vulnerable victim with some resistance", null, (rows, _, victim) => Modify(rows, victim, mods =>
            (mods.DamageVulnerabilityMultiplier, mods.DamageResistanceMultiplier) = (2, 0.4f)), 80, 0, DamageFlags.None),
        new Case(
            "a resistance of the body", null, (rows, _, victim) => rows.Health[victim]!.DamageResistance = 0.25f, 75, 0, DamageFlags.None),
        new Case("armour that protects", Armor, (rows, _, victim) => rows.Health[victim]!.CurrentHealth = 300, 50, 50, DamageFlags.Armor),
        new Case("armour above which there is health", Armor, null, 100, 0, DamageFlags.None),
        new Case("armour under a raging attacker", Armor, (rows, attacker, _) => rows.Rage[attacker]!.IsActive = true, 300, 300,
            DamageFlags.StrongRage),
        new Case("a carapace",
            rules => (rules.AddDropTeamCarapace().InitialHealth, rules.DropTeamCarapace!.DamageMultiplier) = (500, 0.5f), null,
            0, 50, DamageFlags.Carapace),
        new Case("the rest of a carapace",
            rules => (rules.AddDropTeamCarapace().InitialHealth, rules.DropTeamCarapace!.DamageMultiplier) = (5, 2), null,
            0, 5, DamageFlags.Carapace),
        new Case(
            "force protection", rules => rules.AddDropTeamForceProtection().MaxHealth = 500, null, 0, 100, DamageFlags.ForceProtection),
        new Case("force protection, critically", rules => rules.AddDropTeamForceProtection().MaxHealth = 500, MakeCritical, 150, 75,
            DamageFlags.StrongCritical),
        new Case("a critical hit", null, MakeCritical, 150, 0, DamageFlags.Critical),
        new Case("a marked victim", null, Mark, 120, 0, DamageFlags.Mark),
        new Case("a weak spot at half its health", null, (rows, _, _) => rows.Health[rows.TharnWeakSpot.IdAt(0)]!.CurrentHealth = 60, 150,
            10,
            DamageFlags.None),
    ];

    [Theory]
    [MemberData(nameof(Cases))]
    public void AHitTakesWhatIsLeftOfItFromThePoolInFront(Case what)
    {
        var attacker = _match.Add(0, new Vector3(0, 0, -40), rules =>
        {
            var rage = rules.AddDropTeamRage();
            (rage.DurationTicks, rage.DamageBoostMultiplier, rage.DamageBoostArmorMultiplier) = (1000, 3, 2);
            (rules.AddDropTeamMark().MarkDamageMultiplier, rules.DropTeamMark!.DamageToTrigger, rules.DropTeamMark.MarkTimeOutTicks) = (
                1.2f, 1e6f, 50);
            var critical = rules.AddCriticalChanceRules();
            (critical.Multiplier, critical.ForceProtectionMultiplier, critical.GuaranteedCriticalRollNumber) = (0.5f, 0.5f, 1000);
        });
        var victim = _match.Add(1, new Vector3(0, 0, 40), rules =>
        {
            var spot = rules.AddDropTeamWeakSpots().Add();
            (spot.MaxHealth, spot.DamagePerHit, spot.MaxDamageMultiplier, spot.MinDamage) = (100, 10, 2, 1e6f);
            what.Rules?.Invoke(rules);
        });
        _match.Rows.Rage[attacker]!.NextStateTick = 10_000;
        what.Prepare?.Invoke(_match.Rows, attacker, victim);
        var spotId = _match.Rows.TharnWeakSpot.First(spot => spot.Row.AvatarId == victim).Id;
        var target = what.Name.Contains("weak spot") ? spotId : victim;
        var health = _match.Health(victim).CurrentHealth;
        var pool = Pool(victim, spotId, what).CurrentHealth;

        // Alone, so that nothing grows back or changes the modifiers before the hit.
        DamageUtils.CreateDamage(_match.State, attacker, target, 100, RulesMatch.Bullet, 0, 0);
        new DamagePipelineSystemGroup().Execute(_match.State);

        Assert.Equal(what.Health, health - _match.Health(victim).CurrentHealth, 2);
        Assert.Equal(what.Pool, pool - Pool(victim, spotId, what).CurrentHealth, 2);
        Assert.Equal(what.Flags, _match.Rows.OutgoingDamage[attacker]!.CmpAt(0).Flags);
        Assert.Equal(
            (attacker, what.Flags),
            (_match.Rows.IncomingDamageList[victim]!.CmpAt(0).SourceId, _match.Rows.IncomingDamageList[victim]!.CmpAt(0).Flags));
        Assert.Empty(_match.Errors);
    }

    [Fact]
    public void TablesLearnAPlayersDamageOnceASecondAndAtTheMatchsEnd()
    {
        var (attacker, victim) = (_match.Add(0, new Vector3(0, 0, -40)), _match.Add(1, new Vector3(0, 0, 40)));
        _match.AnalyticsOf(attacker);
        var shown = _match.Rows.AvatarStatisticVolatile[attacker]!;
        _match.TickUntil(() => _match.State.Time % GameState.Hz == 1);
        _match.Hit(attacker, victim, 10);
        _match.Tick(GameState.Hz - 2);
        Assert.Equal((10, 0), (shown.DamageToPlayersExact, shown.DamageToPlayers));
        _match.Tick();
        Assert.Equal(10, shown.DamageToPlayers);

        _match.Tick();
        _match.Hit(attacker, victim, 10);
        _match.Tick();
        Assert.Equal(10, shown.DamageToPlayers);

        // The result is filled from the tick that ends the match, and nothing is added to it.
        _match.Hit(attacker, victim, 10);
        _match.Match.StateTimeout = _match.State.Time;
        _match.Tick();
        Assert.Equal((MatchState.PostCombat, 30), (_match.Match.StateId, shown.DamageToPlayers));
        var told = _match.Rows.OutgoingDamageHistory[attacker]!.Count;
        _match.Hit(attacker, victim, 10);
        _match.Tick(2);
        Assert.Equal((30, told), (shown.DamageToPlayers, _match.Rows.OutgoingDamageHistory[attacker]!.Count));
    }

    [Fact]
    public void HitsOfOneKindOnOneTargetAreOneHitAndTheKillBelongsToWhoFoundTheVictimAlive()
    {
        var (first, second) = (_match.Add(0, new Vector3(0, 0, -40)), _match.Add(0, new Vector3(10, 0, -40)));
        var helper = _match.Add(0, new Vector3(20, 0, -40), rules => rules.DropTeamMember!.AssistTimerTicksPerDamagePoint = 2);
        var victim = _match.Add(1, new Vector3(0, 0, 40));
        _match.Tick();
        _match.Hit(helper, victim, 10);
        _match.Tick();
        _match.Health(victim).CurrentHealth = 10;
        var hit = _match.Hit(first, victim, 7);
        Assert.Same(hit, _match.Hit(first, victim, 8));
        Assert.Equal((15, 2), (hit.Amount, hit.HitCount));
        Assert.NotSame(hit, _match.Hit(first, victim, 0, RulesMatch.Blast));
        _match.Hit(second, victim, 15);
        _match.Tick();

        var statistics = _match.Rows.AvatarStatistic;
        Assert.Equal((1u, 0u, 0u), (statistics[first]!.Kills, statistics[second]!.Kills, statistics[helper]!.Kills));
        Assert.Equal((0u, 1u, 1u), (statistics[first]!.Assist, statistics[helper]!.Assist, statistics[victim]!.Deaths));
        Assert.Equal((first, victim), (_match.Rows.KillEvents[1]!.CmpAt(0).KillerId, _match.Rows.KillEvents[1]!.CmpAt(0).VictimId));
        Assert.Equal(_match.State.Time + _match.Rules.GamePlay[1]!.TicksOfDeath, _match.Rows.Dead[victim]!.RespawnTick);
    }

    [Fact]
    public void ABrokenRecordDoesNotTakeTheHitsOfTheOthers()
    {
        var (attacker, victim) = (_match.Add(0, new Vector3(0, 0, -40)), _match.Add(1, new Vector3(0, 0, 40)));
        _match.Tick();
        _match.Hit(attacker, victim, 10, type: 77);
        _match.Hit(victim, attacker, 10);
        _match.Tick();
        Assert.Equal((10, 0), (_match.Lost(attacker), _match.Lost(victim)));
        Assert.NotEmpty(_match.Errors);
    }

    [Theory]
    [InlineData(0, 3, 4, new[] { false, false, false, true })]
    [InlineData(1, 3, 2, new[] { true, true })]
    [InlineData(0, 0, 2, new[] { true, true })]
    public void AChanceThatMissedOftenEnoughHits(float chance, int maxMisses, int rolls, bool[] expected)
    {
        var roll = new RandomRoll { Chance = chance, MaxMissStreak = maxMisses };
        Assert.Equal(expected, Enumerable.Range(0, rolls).Select(_ => roll.Roll(_match.State.Random!.Chance)));
    }

    [Fact]
    public void HealthComesBackAfterSomeQuietAndFromWhatIsStolen()
    {
        var attacker = _match.Add(0, new Vector3(0, 0, -40));
        var victim = _match.Add(1, new Vector3(0, 0, 40), rules =>
            (rules.AddDropTeamArmor().HealthRegenPerTick, rules.DropTeamArmor!.RegenDelayTicks, rules.DropTeamArmor.RegenIntervalTicks) = (
                5, 20, 10));
        _match.Give(attacker, _match.AddEffect(EffectType.LifeSteal, 0.3f));
        _match.Health(attacker).CurrentHealth = 500;
        _match.Tick();
        _match.Hit(attacker, victim, 100);
        _match.Tick();
        Assert.Equal(500, _match.Health(attacker).CurrentHealth);
        _match.Tick();
        Assert.Equal(530, _match.Health(attacker).CurrentHealth, 2);
        _match.Tick(19);
        Assert.Equal(100, _match.Lost(victim));
        _match.Tick();
        Assert.Equal(95, _match.Lost(victim));
        _match.Tick(10);
        Assert.Equal(90, _match.Lost(victim));
    }

    [Fact]
    public void LostHealthBecomesRoomInTheCarapace()
    {
        var id = _match.Add(0, new Vector3(0, 0, -40), rules => rules.AddDropTeamCarapace().InitialHealth = 10);
        _match.Health(id).CurrentHealth = 250;
        DamageUtils.CreateHeal(_match.State, id, id, 2000, HealType.Perk, 0, 1);
        _match.Tick();
        Assert.Equal((250, 250), (_match.Health(id).CurrentHealth, _match.Health(id).MaxHealth));
        Assert.Equal((760, 760), (_match.Rows.Carapace[id]!.CurrentHealth, _match.Rows.Carapace[id]!.MaxHealth));
    }

    [Fact]
    public void MarksAndRageChargeBreakOutAndEnd()
    {
        var attacker = _match.Add(0, new Vector3(0, 0, -40), rules =>
        {
            (rules.AddDropTeamMark().DamageToTrigger, rules.DropTeamMark!.MarkTimeOutTicks,
                rules.DropTeamMark.MarkDamageMultiplier) = (100, 10, 2);
            (
                rules.AddDropTeamRage().ActivationDamageCoefficient, rules.DropTeamRage!.DurationTicks,
                rules.DropTeamRage.StartRemoveTicks) = (0.006f, 8, 50);
            rules.DropTeamRage.DamageBoostMultiplier = 1;
        });
        var victim = _match.Add(1, new Vector3(0, 0, 40));
        var (mark, rage) = (_match.Rows.MarkOwner[attacker]!, _match.Rows.Rage[attacker]!);
        _match.Tick();
        _match.Hit(attacker, victim, 60);
        _match.Tick();
        Assert.Equal((false, 0.6f, victim), (mark.IsActive, mark.ProgressExact, mark.TargetId));
        _match.Hit(attacker, victim, 60);
        _match.Tick();
        Assert.True(mark.IsActive);
        _match.Hit(attacker, victim, 40);
        _match.Tick();
        Assert.Equal(200, _match.Lost(victim));
        Assert.True(rage.IsActive);
        _match.Tick(8);
        Assert.Equal((false, 0f), (rage.IsActive, rage.ActivationProgress));
        _match.Tick(2);
        Assert.Equal((false, 0u), (mark.IsActive, mark.TargetId));

        // Whoever fell comes back as another creature, which nobody has hit yet.
        _match.Hit(attacker, victim, 60);
        _match.Tick();
        Assert.Equal(victim, mark.TargetId);
        _match.Health(victim).CurrentHealth = 0;
        _match.Tick(2);
        Assert.Equal((0f, 0u), (mark.ProgressExact, mark.TargetId));
    }

    /// <summary>Another creature died before, and its row is still there.</summary>
    [Fact]
    public void ForceProtectionComesBackWholeAfterItsOwnQuiet()
    {
        Action<RuleEntity> rules = member =>
            (member.AddDropTeamForceProtection().MaxHealth, member.DropTeamForceProtection!.FullRegenCooldownTicks) = (50, 30);
        var first = _match.Add(0, new Vector3(0, 0, -40), rules);
        var second = _match.Add(1, new Vector3(0, 0, 40), rules);
        _match.Tick();
        _match.Health(first).CurrentHealth = 0;
        _match.Tick(20);
        _match.Hit(first, second, 80);
        _match.Tick();
        Assert.Equal(0, _match.Rows.ForceProtection[second]!.CurrentHealth);
        _match.Tick(29);
        Assert.Equal(0, _match.Rows.ForceProtection[second]!.CurrentHealth);
        _match.Tick();
        Assert.Equal(50, _match.Rows.ForceProtection[second]!.CurrentHealth);
    }

    private static void Armor(RuleEntity rules) =>
        (rules.AddDropTeamArmor().MaxArmor, rules.DropTeamArmor!.DamageResistanceMultiplier) = (400, 0.5f);

    private static void Modify(TableSet rows, uint id, Action<EffectModifiers> change) => change(rows.EffectModifiers[id]!);

    private static void MakeCritical(TableSet rows, uint attacker, uint victim) => rows.CriticalRoll[attacker]!.MaxMissStreak = 0;

    private static void Mark(TableSet rows, uint attacker, uint victim) =>
        (rows.MarkOwner[attacker]!.IsActive, rows.MarkOwner[attacker]!.TargetId) = (true, victim);

    private Health Pool(uint victim, uint spotId, Case what) =>
        _match.Rows.Armor[victim] ?? _match.Rows.Carapace[victim] ?? _match.Rows.ForceProtection[victim] ?? _match.Health(spotId);
}
