using System.Numerics;
using Client.Samples;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;
using Quaternion = System.Numerics.Quaternion;

namespace Client.Battle;

/// <summary>
/// A made-up fight without any rules, in which everything on the HUD has something to show. For looking at it alone and for its tests:
/// change the rows of <see cref="State"/> as you like, and call <see cref="Step"/> for the next tick.
/// </summary>
public sealed class RehearsedFight : ITargetingController, IVisibilityResolver
{
    public const uint OwnTeam = 2;
    public const uint OtherTeam = 3;

    /// <summary>The player's avatar; the others follow.</summary>
    public const uint ClientId = 10;

    private const uint FirstTower = 40;
    private const uint FirstWeakSpot = 50;
    private const uint FirstRule = 100;
    private const int Abilities = 12;

    private uint _nextRule = FirstRule;

    /// <param name="fighters">The first is the player.</param>
    public RehearsedFight(params ReadOnlySpan<Fighter> fighters)
    {
        State = new GameState(new GameState.GameStatePools()) { Time = 1000, ServerTime = 1000, ClientTime = 1000 };
        State.RuleBook = new Tharn.Common.RuleBook.TableSet(State.Pools.RuleBook);
        var (world, rules) = (State.WorldState, State.RuleBook.CreateEntity(SingletonUtils.EntityId));
        var match = rules.AddMatch();
        (match.MaxScore, match.Mode) = (1000, MatchMode.Conquest);
        (rules.AddScore().TeamScorePerKill, rules.AddGamePlay().CapturePointHealPerInterval) = (100, 1);
        State.RuleBook.Score[SingletonUtils.EntityId]!.TeamScorePerPointCapture = 50;
        State.RuleBook.CreateEntity(_nextRule++).AddDamageType().FlickerWithCrosshair = true;
        var row = world.CreateEntity(SingletonUtils.EntityId).AddMatch();
        (row.StateId, row.StateTimeout) = (MatchState.Combat, State.ServerTime + (277 * GameState.Hz) + 5);
        world.CreateEntity(OwnTeam).AddTeamScore().Score = 742;
        world.CreateEntity(OtherTeam).AddTeamScore().Score = 618;
        var db = new GameDb();
        for (var index = 0; index < fighters.Length; index++) Add(fighters[index], ClientId + (uint)index, index + 1, db);
        for (var ability = 1; ability <= Abilities; ability++) db.Ability_Db.Abilities.Add(new TharnAbilitySettings { Id = ability });
        Tharns = new ScriptableTharnDb(db, new GemsDb());
    }

    public GameState State { get; }

    public ITharnDb Tharns { get; }

    public TargetInfo? CurrentTarget { get; private set; }

    public BadConnectionDataStorage Connection { get; } = new();

    public bool IsDirectlyVisible(uint avatarId) => true;

    public bool IsIndirectlyVisible(uint avatarId) => true;

    /// <summary>Names and numbers become as long as in a real match, for whoever looks whether there is room for them.</summary>
    public void Stretch()
    {
        const int more = 60;
        State.RuleBook.Match[SingletonUtils.EntityId]!.MaxScore *= more;
        foreach (var (_, score) in State.WorldState.TeamScore) score.Score *= more;
        foreach (var (id, client) in State.WorldState.Client)
        {
            client.Name = SamplePlayer.Names[(int)(id - ClientId)];
            (client.AccountLevel, client.AccountMaxLevel) = (client.AccountLevel + 97, 100);
        }

        State.WorldState.AvatarTokens[ClientId]!.TokenCount = 2880;
    }

    /// <summary>The next tick, in which nothing has changed yet.</summary>
    public void Step()
    {
        State.Time++;
        State.ServerTime++;
        State.ClientTime++;
    }

    public void Place(uint avatarId, Vector3 position, Quaternion rotation)
    {
        var transform = State.WorldState.CTransform[avatarId]!;
        (transform.Position, transform.Rotation) = (position, rotation);
    }

    /// <summary>The player aims at somebody; 0 for nobody.</summary>
    public void Aim(uint entityId, float distance, bool isLocked = true) => CurrentTarget = entityId == 0
        ? null : new TargetInfo { EntityId = entityId, WorldDistance = distance, IsLocked = isLocked };

    /// <summary>Something acts on the player for so many ticks.</summary>
    public Effect AddEffect(EffectType type, int duration)
    {
        var rules = _nextRule++;
        State.RuleBook.CreateEntity(rules).AddEffectRules().DurationTicks = duration;
        var effect = State.WorldState.EffectList[ClientId]!.Add();
        (effect.Type, effect.EffectRulesId, effect.EndTick) = (type, rules, State.ClientTime + duration);
        return effect;
    }

    /// <summary>A tower with three weak spots. The player stands at it when asked to.</summary>
    public uint AddTower(char letter, Vector3 position, CapturePointState state, uint team, float progress, bool isPlayerThere = false)
    {
        var (rules, index) = (_nextRule++, (uint)State.WorldState.CaptureTower.Count);
        State.RuleBook.CreateEntity(rules).AddCaptureTower().Tag = letter;
        var entity = State.WorldState.CreateEntity(FirstTower + index);
        entity.AddTeamRef(state == CapturePointState.Captured ? team : 0);
        entity.AddHealth(20000, 14000);
        entity.AddCTransform(position, Quaternion.Identity);
        var tower = entity.AddCaptureTower(rules);
        (tower.State, tower.CaptureTeamId, tower.CaptureProgress) = (state, team, progress);
        for (var spot = 0u; spot < 3; spot++)
        {
            var part = State.WorldState.CreateEntity(FirstWeakSpot + (index * 3) + spot);
            part.AddTowerWeakSpot().TowerId = entity.Id;
            part.AddHealth(3000, spot == 2 ? 0 : 3000);
        }

        if (isPlayerThere) State.WorldState.AvatarVolatile[ClientId]!.StandingAtPointId = entity.Id;
        return entity.Id;
    }

    private void Add(in Fighter fighter, uint id, int kind, GameDb db)
    {
        var (member, world) = (_nextRule++, State.WorldState);
        var rules = State.RuleBook.CreateEntity(member);
        rules.AddDropTeamMember().TharnDbId = kind;
        rules.AddDropTeamWeapon().Range = 60;
        var force = rules.AddDropTeamForceProtection();
        (force.FullRegenCooldownTicks, force.NoDamageRegenCooldownTicks) = (400, 200);
        var entity = world.CreateEntity(id);
        var avatar = entity.AddAvatar();
        (avatar.TharnInited, avatar.SelectedDropTeamMemberId) = (true, member);
        entity.AddAvatarVolatile();
        entity.AddClient("", fighter.Name, "");
        entity.AddTeamRef(fighter.IsAlly ? OwnTeam : OtherTeam);
        entity.AddCTransform(Vector3.Zero, Quaternion.Identity);
        entity.AddHealth(fighter.MaxHealth, fighter.Health);
        entity.AddEffectModifiers();
        entity.AddCombat();
        entity.AddEffectList();
        if (fighter.Faction == FactionType.Red) entity.AddArmor(fighter.MaxShell, fighter.Shell);
        else if (fighter.Faction == FactionType.Green) entity.AddCarapace(fighter.MaxShell, fighter.Shell);
        else if (fighter.Faction == FactionType.Blue) entity.AddForceProtection(fighter.MaxShell, fighter.Shell);
        if (id == ClientId) entity.AddAvatarTokens().TokenCount = 3;
        entity.AddAvatarStatistic();
        db.Tharn_Db.Tharns.Add(new TharnSettings
        {
            Id = kind,
            Faction = new FactionSettings { Faction = fighter.Faction },
            Render = new() { OfferRenderPrefabName = "offer.prefab" },
            UiSettings = new TharnUiSettings { Height = fighter.Height },
            Camera = new CameraSettings
            {
                Settings = { DispersionCoof = 6, DispersionSpeedPlus = 120, DispersionSpeedMinus = 40, DispersionLimit = 48 },
            },
        });
    }

    /// <param name="Shell">Armor, carapace or force protection, as the faction has it.</param>
    public readonly record struct Fighter(
        string Name, bool IsAlly, FactionType Faction, float Health, float MaxHealth, float Shell, float MaxShell, float Height);
}
