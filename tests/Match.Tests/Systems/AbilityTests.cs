using System.Numerics;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Sim.Rules;
using Tharn.Sim.Systems;

namespace Tharn.Tests.Systems;

/// <summary>A creature at (0, 0, -40) that looks along +Z uses its ability on those around it.</summary>
public sealed class AbilityTests : IDisposable
{
    private static readonly Vector3 Place = new(0, 0, -40);
    private readonly RulesMatch _match = new();

    public void Dispose() => _match.Dispose();

    /// <param name="Rules">What the ability can do; 100 damage in both stages comes with it.</param>
    /// <param name="Hurt">What each dummy has lost at the end: ahead near, ahead far, behind, behind a wall.</param>
    public sealed record Case(string Name, Action<AbilityRules, Entity> Rules, float[] Hurt)
    {
        public override string ToString() => Name;
    }

    public static TheoryData<Case> Cases { get; } =
    [
        new Case("bite", (rules, ability) =>
        {
            rules.Kind = AbilityKind.TwoStagesAuto;
            var bite = ability.AddBiteAbilityRules();
            (bite.InitialHitRadius, bite.FinalHitRadius, bite.HitRadiusChangePerTick) = (1, 14, 4);
            (bite.InitialHitSector, bite.FinalHitSector) = (60, 60);
        }, [100, 0, 0, 0]),
        new Case("tail sweep", (_, ability) =>
        {
            var sweep = ability.AddTailSweepAbilityRules();
            (sweep.HitRadius, sweep.HitSector) = (13, 360);
        }, [100, 100, 100, 0]),
        new Case("blows around, every five ticks", (_, ability) =>
        {
            var blows = ability.AddPeriodicSphereHitAbilityRules();
            (blows.FirstStageRadius, blows.PeriodTicks) = (6, 5);
        }, [300, 0, 300, 0]),
        new Case("nova", (_, ability) => ability.AddNovaAbilityRules().HitRadius = 6, [1100, 0, 1100, 0]),
        new Case("roar", (_, ability) =>
        {
            var roar = ability.AddRoarAbilityRules();
            (roar.InitialHitRadius, roar.FinalHitRadius, roar.HitSector, roar.WaveIntervalTicks) = (12, 12, 120, 100);
            (roar.WaveDistancePerTick, roar.FullEffectRangeThreshold, roar.MaxRangeEffectReduction) = (4, 0.5f, 0.5f);
        }, [100, 50, 0, 0]),
        new Case("pterodactyls", (_, ability) =>
        {
            var swarm = ability.AddPterodactylsAbilityRules();
            (swarm.FlyDistance, swarm.HitRadius, swarm.PeriodTicks) = (40, 2.5f, 1);
        }, [200, 100, 200, 0]),
    ];

    [Theory]
    [MemberData(nameof(Cases))]
    public void EachKindFindsItsTargets(Case kind)
    {
        var self = AddUser((rules, ability) =>
        {
            Hurts(ability, AbilityStage.FirstStage);
            Hurts(ability, AbilityStage.SecondStage);
            kind.Rules(rules, ability);
        });
        uint[] dummies = [Dummy(0, 5), Dummy(2, 12), Dummy(0, -5), Dummy(15, 18)];
        var ally = _match.Add(0, Place + new Vector3(-4, 0, 0));
        _match.Tick();
        Press(self);
        _match.Tick(40);

        Assert.Equal(kind.Hurt, dummies.Select(dummy => MathF.Round(_match.Lost(dummy))));
        Assert.Equal(0, _match.Lost(ally));
        Assert.Equal(AbilityStage.Cooldown, AbilityOf(self).Stage);
        Assert.Equal(0, _match.Rows.AbilityHits.Count);
        Assert.Empty(_match.Errors);
    }

    [Fact]
    public void ARoofKeepsTheSwarmOff()
    {
        var self = AddUser((_, ability) =>
        {
            Hurts(ability, AbilityStage.FirstStage);
            var swarm = ability.AddPterodactylsAbilityRules();
            (swarm.FlyDistance, swarm.HitRadius, swarm.PeriodTicks) = (40, 20, 1);
        });
        var open = Dummy(0, 5);
        var shield = _match.Add(1, Place + new Vector3(12, 0, 5));
        _match.Tick();
        var summon = _match.Rules.CreateEntity();
        (summon.AddSummonRules().SummonType, summon.SummonRules!.LifetimeTicks, summon.SummonRules.Health) = (SummonType.Shield, 500, 1e6f);
        summon.AddSummonShieldRules().Radius = 5;
        new SummonBuilder().Create(_match.State, shield, summon.Id);
        _match.Tick(2);
        Press(self);
        _match.Tick(30);
        Assert.True(_match.Lost(open) > 0);
        Assert.Equal(0, _match.Lost(shield));
    }

    [Fact]
    public void AChargeEndsAtAWallAndHitsThere()
    {
        var self = AddUser((rules, ability) =>
        {
            (rules.Kind, rules.FirstStageTicks) = (AbilityKind.TwoStagesAuto, 200);
            (ability.AddChargeAbilityRules().MinSpeedPerTickThreshold,
                ability.ChargeAbilityRules!.SpeedBelowThresholdDurationTicks) = (0.3f, 3);
            (ability.AddPeriodicSphereHitAbilityRules().SecondStageRadius, ability.PeriodicSphereHitAbilityRules!.PeriodTicks) = (6, 0);
            Hurts(ability, AbilityStage.SecondStage);
            var trigger = ability.AddAbilityStageTriggers().Add();
            (trigger.AbilityStage, trigger.EffectRulesId) = (AbilityStage.FirstStage, _match.AddEffect(EffectType.DontStop, 0));
        });
        _match.MoveTo(self, new Vector3(15, 0, -50));
        var victim = _match.Add(1, new Vector3(18, 0, -29));
        _match.Tick();
        Press(self);
        _match.Tick(20);
        Assert.Equal(AbilityStage.FirstStage, AbilityOf(self).Stage);
        Assert.NotEmpty(_match.Rows.EffectList[self]!.Items.ToArray());
        _match.TickUntil(() => AbilityOf(self).Stage == AbilityStage.SecondStage, 60);
        Assert.Equal(-27.7f, _match.Rows.CTransform[self]!.Position.Z, 0.3f);

        // The second stage ended what the first had put on the creature.
        Assert.Empty(_match.Rows.EffectList[self]!.Items.ToArray());
        Assert.Equal(100, _match.Lost(victim));
    }

    /// <param name="stick">1 walks straight on, while the goal lies aside.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void ABlinkTurnsToItsGoalAndEndsThere(float stick)
    {
        var goal = Place + new Vector3(20, 0, 0);
        var self = AddUser((rules, ability) =>
        {
            (rules.Kind, rules.FirstStageChargeTicks, rules.FirstStageTicks) = (AbilityKind.TwoStagesAuto, 2, 100);
            (ability.AddBlinkAbilityRules().MaxDistance, ability.BlinkAbilityRules!.RotationDurationTicks) = (20, 5);
            foreach (var (type, value) in ((EffectType, float)[])
                     [(EffectType.DontStop, 0), (EffectType.Haste, 3), (EffectType.RotationSpeed, -1)])
            {
                var trigger = ability.AddAbilityStageTriggers().Add();
                (trigger.AbilityStage, trigger.EffectRulesId) = (AbilityStage.FirstStage, _match.AddEffect(type, value));
            }
        });
        _match.Rows.Input[self]!.LookPoint = goal + new Vector3(0, 1.75f, 0);
        _match.Rows.Input[self]!.MoveDirection = new Vector2(0, stick);
        _match.Tick();
        Press(self);
        _match.TickUntil(() => AbilityOf(self).Stage == AbilityStage.SecondStageCharge, 40);
        Assert.Equal(goal.X, _match.Rows.CTransform[self]!.Position.X, 4f);
        Assert.Equal(goal.Z, _match.Rows.CTransform[self]!.Position.Z, 1f);
    }

    [Fact]
    public void WhoShootsIsSeenAgainAndAShieldStandsForItsTime()
    {
        var summon = _match.Rules.CreateEntity();
        (summon.AddSummonRules().SummonType, summon.SummonRules!.LifetimeTicks) = (SummonType.Shield, 20);
        var self = AddUser((rules, ability) =>
        {
            (rules.Kind, rules.FirstStageTicks) = (AbilityKind.TwoStagesAuto, 100);
            ability.AddInvisibilityAbilityRules();
            ability.AddSummonAbilityRules().SummonRulesId = summon.Id;
            var trigger = ability.AddAbilityStageTriggers().Add();
            (trigger.AbilityStage, trigger.EffectRulesId) = (AbilityStage.FirstStage, _match.AddEffect(EffectType.Invisibility, 0));
        });
        var enemy = Dummy(0, 20);
        _match.Tick();
        Press(self);
        _match.Tick(4);
        Assert.False(AvatarHelpers.IsVisible(_match.State, enemy, self));
        Assert.Equal(self, Assert.Single(_match.Rows.Summon.Values.ToArray()).OwnerId);

        _match.Rows.AvatarVolatile[self]!.LastDisclosureTick = _match.State.Time;
        _match.Tick(5);
        Assert.True(AvatarHelpers.IsVisible(_match.State, enemy, self));
        _match.Tick(15);
        Assert.Equal(0, _match.Rows.Summon.Count);
        Assert.DoesNotContain(_match.Rows.AimAssist.Values.ToArray(), aim => aim.TargetType == TargetType.Summon);
    }

    /// <summary>These kinds change their user. It walks ahead all the while, half a unit a tick without them.</summary>
    /// <param name="distance">Walked within ten ticks.</param>
    /// <param name="damage">The factor of its shots.</param>
    /// <param name="projectiles">More in each shot.</param>
    [Theory]
    [InlineData(typeof(EmptySettings), 5, 1, 0)]
    [InlineData(typeof(HasteAbility), 9.5f, 1, 0)]
    [InlineData(typeof(SniperSettings), 0, 2, 0)]
    [InlineData(typeof(ArtilleryAbility), 0, 2, 3)]
    public void AStanceOrASprintChangesItsUser(Type kind, float distance, float damage, float projectiles)
    {
        var self = UseWhileWalking((AbilitySettings)Activator.CreateInstance(kind)!);
        var start = _match.Rows.CTransform[self]!.Position;
        _match.Tick(10);

        Assert.Equal(distance, Vector3.Distance(start, _match.Rows.CTransform[self]!.Position), 0.2f);
        var changes = _match.Rows.EffectModifiers[self];
        Assert.Equal((damage, projectiles), (changes?.DamageBoostMultiplier ?? 1, changes?.AdditionalBulletsPerShot ?? 0));
        Assert.Empty(_match.Errors);
    }

    [Fact]
    public void AStanceThatRunsOutLetsItsUserGo()
    {
        var self = UseWhileWalking(new ArtilleryAbility());
        var start = _match.Rows.CTransform[self]!.Position;
        _match.Tick(AbilityOf(self).StageEndTick - _match.State.Time + 10);

        Assert.True(Vector3.Distance(start, _match.Rows.CTransform[self]!.Position) > 1);
        Assert.False(_match.Rows.EffectModifiers[self]?.ArtilleryMode ?? false);
    }

    /// <param name="presses">Ticks at which the button is down.</param>
    /// <param name="stages">The stages from then on, each as often as it lasts.</param>
    [Theory]
    [InlineData(AbilityKind.SingleStage, new[] { 0, 3 }, "2 333 0000 1111111")]
    [InlineData(AbilityKind.TwoStages, new[] { 0, 2 }, "2 3 4 55 0000 111111")]
    [InlineData(AbilityKind.Toggle, new[] { 0 }, "2 333 0000 1111111")]
    public void AnAbilityGoesThroughItsStages(AbilityKind kind, int[] presses, string stages)
    {
        var self = AddUser((rules, _) =>
            (rules.Kind, rules.FirstStageTicks, rules.SecondStageTicks, rules.CooldownTicks) = (kind, 2, 1, 3));
        _match.Tick();
        var expected = stages.Replace(" ", "");
        var seen = "";
        for (var i = 0; i < expected.Length; i++)
        {
            Press(self, presses.Contains(i));
            _match.Tick();
            seen += (int)AbilityOf(self).Stage;
        }

        Assert.Equal(expected, seen);
    }

    /// <summary>The target stepped out of reach five ticks ago. One of two players still sees it where it was.</summary>
    [Fact]
    public void AnAbilityHitsWhomItsPlayerSaw()
    {
        const int lag = 5;
        void Sweep(AbilityRules rules, Entity ability)
        {
            rules.LagCompensationMode = AbilityLagCompensationMode.Enabled;
            (ability.AddTailSweepAbilityRules().HitRadius, ability.TailSweepAbilityRules!.HitSector) = (6, 360);
            Hurts(ability, AbilityStage.FirstStage);
        }

        var (laggard, neighbour) = (AddUser(Sweep), AddUser(Sweep));
        _match.MoveTo(neighbour, Place + new Vector3(8, 0, 0));
        var target = Dummy(4, 4);
        for (var i = 0; i < 10; i++) Tick();
        _match.MoveTo(target, new Vector3(0, 0, 40));
        for (var i = 0; i < lag - 2; i++) Tick();
        Press(laggard);
        Press(neighbour);
        Tick();
        Tick();

        Assert.Equal(100, _match.Lost(target));
        Assert.Equal(laggard, _match.Rows.Combat[target]!.LastDamageSourceId);

        void Tick()
        {
            var now = _match.State.Time + 1;
            _match.Rows.AvatarVolatile[laggard]!.PlayerSimulationTick = now - lag;
            _match.Rows.AvatarVolatile[neighbour]!.PlayerSimulationTick = now;
            _match.Rows.AvatarVolatile[target]!.PlayerSimulationTick = now;
            _match.Rows.Avatar[laggard]!.LastSpawnTick = 0;
            _match.Advance();
        }
    }

    private static void Hurts(Entity ability, AbilityStage stage)
    {
        var damage = ability.AddAbilityDamageRulesList().Add();
        (damage.Stage, damage.Damage) = (stage, 100);
    }

    private uint UseWhileWalking(AbilitySettings settings)
    {
        var self = _match.Add(0, Place, member =>
        {
            var ability = _match.Rules.CreateEntity();
            settings.FillRulebook(_match.Rules, member, ability, member.DropTeamMember!.AvatarId);
            var description = member.AddDropTeamAbilityDescriptions().Add();
            (description.MetaState, description.RulesId) = (AbilityMetaState.Active, ability.Id);
        });
        _match.Tick();
        Press(self);
        _match.Rows.Input[self]!.MoveDirection = Vector2.UnitY;
        _match.Tick();
        Press(self, isDown: false);
        _match.Tick(7);
        return self;
    }

    private uint AddUser(Action<AbilityRules, Entity> kind) => _match.Add(0, Place, member =>
    {
        Entity ability = null!;
        var rules = _match.AddAbility(member, entity => ability = entity);
        kind(rules, ability);
    });

    private uint Dummy(float x, float z) => _match.Add(1, Place + new Vector3(x, 0, z), rules => rules.DropTeamMember!.MaxHealth = 5000);

    private Tharn.Common.WorldState.Ability AbilityOf(uint avatarId) =>
        _match.Rows.Ability.Values.ToArray().Single(row => row.AvatarId == avatarId);

    private void Press(uint avatarId, bool isDown = true)
    {
        var input = _match.Rows.Input[avatarId]!;
        if (input.LookPoint == default) input.LookPoint = Place + new Vector3(0, 0, 20);
        input.AbilityButtonPressedMask[0] = isDown;
    }
}
