using System.Numerics;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Common.WorldState;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Rules;
using Tharn.Sim.Systems;
using RuleEntity = Tharn.Common.RuleBook.Entity;

namespace Tharn.Tests.Systems;

/// <summary>
/// A match in combat in the test arena, with all systems of a server. Creatures are put where a test wants them and do what it presses.
/// </summary>
internal sealed class RulesMatch : IDisposable
{
    public const int Bullet = 0, Blast = 1, Lava = 2;

    private static readonly DamageTypeCollection DamageTypes = new(
        new DamageTypeSettings
        {
            Id = "bullet_dmg", IsWeaponDamage = true, ShowIncomingDamageDirection = true, SupportsCriticalHit = true,
            SupportsWeaponLifeSteal = true,
            SupportsWeaponStacks = true, SupportsDamageStackingPerk = true, SupportsTeslaSplitDamagePerk = true,
        },
        new DamageTypeSettings { Id = "blast_dmg", IsAbilityDamage = true, SupportsAbilityLifeSteal = true },
        new DamageTypeSettings { Id = "lava_dmg" });

    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly GameLogic _logic;
    private readonly GameStateHistory _history;
    private readonly TharnBuilder _builder = new();
    private readonly EffectFactory _effects = new(isServer: true);

    public RulesMatch(MatchMode mode = MatchMode.Conquest, TestArena? arena = null)
    {
        World = new TharnWorld(arena ?? new TestArena(), "Rules");
        World.InitMap(TestArena.MapId);
        var pools = new GameState.GameStatePools();
        State = new GameState(pools) { Projectiles = new World(), Random = new MatchRandom(1) };
        State.RuleBook = new RuleBookFactory(new GamePlaySettings()).Create(
            "rules", pools.RuleBook, TestArena.MapId, World, DamageTypes, mode);
        WorldStateBuilder.Init(State, World.Map!);
        _history = new GameStateHistory(pools, GameState.HistorySize);
        _logic = new GameLogic(World, _history, State);
        Match.StateId = MatchState.Combat;
        Match.StateTimeout = 60_000;
    }

    public GameState State { get; }

    public TableSet Rows => State.WorldState;

    public Tharn.Common.RuleBook.TableSet Rules => State.RuleBook;

    public TharnWorld World { get; }

    public Tharn.Common.WorldState.Match Match => Rows.Match[1]!;

    public IEnumerable<string> Errors => _log.Errors;

    /// <summary>Lines of any level.</summary>
    public IEnumerable<string> Log => _log.Lines.Select(line => line.Text);

    /// <summary>The first or the second team.</summary>
    public uint Team(int index) => Rows.TeamScore.IdAt(index);

    /// <summary>Somebody who has joined and chosen nothing yet.</summary>
    public uint Join(int team, Action<RuleEntity>? rules = null)
    {
        var avatar = Rows.CreateEntity();
        var id = avatar.Id;
        AddMember(id, 0, rules);
        _builder.InitConnectingClient(State, avatar, Team(team));
        _builder.InitConnectedClient(State, id, "account" + id, "Player" + id, "device", isBotOwner: false, isBotControl: false);
        return id;
    }

    /// <summary>One more creature that the player can choose.</summary>
    public uint AddMember(uint avatarId, int slot, Action<RuleEntity>? rules = null)
    {
        var entity = Rules.CreateEntity();
        var member = entity.AddDropTeamMember();
        (member.AvatarId, member.DropTeamSlotIndex, member.TharnDbId, member.Size) = (avatarId, slot, 1, TharnSize.M);
        (member.MaxHealth, member.MovementPerTick, member.RotationPerTick) = (1000, 0.5f, 10);
        member.TharnBalancePrefix = "test" + slot;
        entity.AddDropTeamMemberLives().InitialLiveCount = 1;
        entity.AddDropTeamMemberTokens();
        entity.AddDropTeamSpawnPriceTimers().Add();
        entity.AddDropTeamAbilityDescriptions();
        entity.AddDropTeamWeapon();
        entity.AddDropTeamWeakSpots();
        rules?.Invoke(entity);
        return entity.Id;
    }

    /// <summary>A creature in the fight. It looks along +Z.</summary>
    public uint Add(int team, Vector3 position, Action<RuleEntity>? rules = null)
    {
        var id = Join(team, rules);
        Enter(id, position);
        return id;
    }

    /// <summary>Puts a player's first creature into the fight at once.</summary>
    public void Enter(uint avatarId, Vector3 position)
    {
        var entity = Rows[avatarId]!;
        var avatar = entity.Avatar!;
        _builder.Build(State, entity, avatar, MemberOf(avatarId));
        avatar.BodyIndex = -1;
        avatar.LastSpawnTick = State.Time;
        entity.AddCTransform(position, Quaternion.Identity);
    }

    public uint MemberOf(uint avatarId) => Rules.DropTeamMember.First(member => member.Row.AvatarId == avatarId).Id;

    /// <summary>An ability in the creature's first slot; call it in the rules of a creature.</summary>
    public Tharn.Common.RuleBook.AbilityRules AddAbility(RuleEntity member, Action<RuleEntity> kind)
    {
        var ability = Rules.CreateEntity();
        var rules = ability.AddAbilityRules();
        (rules.FirstStageTicks, rules.SecondStageTicks, rules.CooldownTicks, rules.DamageTypeIndex) = (10, 5, 100, Blast);
        kind(ability);
        var description = member.AddDropTeamAbilityDescriptions().Add();
        (description.MetaState, description.RulesId) = (AbilityMetaState.Active, ability.Id);
        return rules;
    }

    public uint AddEffect(EffectType type, float value, int durationTicks = -1, uint author = 0)
    {
        var effect = Rules.CreateEntity();
        var rules = effect.AddEffectRules();
        (rules.Type, rules.ValueType, rules.DurationTicks, rules.AvatarId) = (type, EffectValueType.ConstantValue, durationTicks, author);
        effect.AddConstantEffectRules().Value = value;
        return effect.Id;
    }

    public void Give(uint targetId, uint effectRulesId, int delayTicks = 0) =>
        _effects.CreateEffect(State, targetId, effectRulesId, 0, delayTicks);

    public Damage Hit(uint sourceId, uint targetId, float amount, int type = Bullet) =>
        DamageUtils.CreateDamage(State, sourceId, targetId, amount, type, 0, 1);

    public Health Health(uint id) => Rows.Health[id]!;

    public float Lost(uint id) => Health(id).MaxHealth - Health(id).CurrentHealth;

    public Sim.Metrics.PlayerMetrics AnalyticsOf(uint id) => State.AnalyticsMetrics.InsertPlayerMetrics(id);

    public void MoveTo(uint id, Vector3 position) => Rows.CTransform[id]!.Position = position;

    public void Tick(int times = 1)
    {
        for (var i = 0; i < times; i++)
        {
            foreach (var row in Rows.AvatarVolatile.Values) row.PlayerSimulationTick = State.Time + 1;
            Advance();
        }
    }

    /// <summary>A tick in which the players see what they saw before.</summary>
    public void Advance()
    {
        _logic.AdvanceOneTick(State);
        _history.PutWithCopy(State);
    }

    public void TickUntil(Func<bool> isDone, int most = 2000)
    {
        for (var i = 0; i < most; i++)
        {
            if (isDone()) return;
            Tick();
        }

        Assert.Fail($"It did not happen within {most} ticks.");
    }

    public void Dispose()
    {
        World.Dispose();
        _log.Dispose();
        _runtime.Dispose();
    }
}
