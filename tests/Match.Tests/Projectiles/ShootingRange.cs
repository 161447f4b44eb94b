/*
 * Runs the real projectile systems over a small hand-made match, so that a test can use one weapon
 * and read what it did. The constructor fills rule book and world state, then builds the system
 * group on RoundBodies and EffectLog. A test adjusts rules, bodies or components, calls Fire,
 * which just raises a counter, and then Tick, where the shot is made and flown. At the end of each
 * tick damage moves from world state into Damage; projectiles are read through All and
 * EntitiesWith. RoundBodies answers ray and overlap queries from its list of balls, and SafeZones
 * can serve as its map.
 */
using System.Numerics;
using Engine.Physics;
using Tharn.Common;
using Tharn.Common.Projectiles;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Common.Projectiles.Systems;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;
using RuleEntity = Tharn.Common.RuleBook.Entity;

namespace Tharn.Tests.Projectiles;

/// <summary>
/// One shooter at the origin who aims along +Z, an enemy 15 units ahead and an ally next to that enemy, with the real projectile systems
/// and round bodies in place of a map.
/// </summary>
internal sealed class ShootingRange
{
    public const uint OwnTeam = 2, EnemyTeam = 3;
    public const uint Shooter = 11, Enemy = 12, Ally = 13, WeaponId = 21;

    private readonly ProjectileSystemGroup _group;
    private readonly WeaponShotModsSystem _mods = new();
    private readonly bool _isServer;

    /// <param name="weaponRules">What the shooter's weapon can do.</param>
    /// <param name="isServer">False for a client that predicts the shooter.</param>
    /// <param name="perk">A system that no match runs yet.</param>
    public ShootingRange(
        Action<RuleEntity> weaponRules, bool isServer = true, Func<ITharnWorld, IEffectFactory, ProjectileSystemBase>? perk = null)
    {
        _isServer = isServer;
        var pools = new GameState.GameStatePools();
        State = new GameState(pools)
        {
            Time = 100,
            Projectiles = new World(),
            Random = new MatchRandom(1),
            RuleBook = new Tharn.Common.RuleBook.TableSet(pools.RuleBook),
        };

        var match = State.RuleBook.CreateEntity(SingletonUtils.EntityId);
        match.AddMatch().GameId = "range";
        match.AddGamePlay().PoisonCloudTickInterval = 5;
        State.WorldState.CreateEntity(SingletonUtils.EntityId).AddMatch().StateId = MatchState.Combat;

        // The creatures come before the weapon, because AddWeapon writes the selected weapon into
        // the shooter's Avatar row, which has to exist by then.
        AddCreature(Shooter, OwnTeam, Vector3.Zero);
        AddCreature(Enemy, EnemyTeam, new Vector3(0, 0, 15));
        AddCreature(Ally, OwnTeam, new Vector3(3, 0, 15));
        WeaponRules = AddWeapon(WeaponId, weaponRules);

        var stages = ProjectileStages.Create(Physics, Effects);
        // The perk runs ahead of the other systems of its stage and shares their physics and
        // effect log, so what it causes can be read from the range too.
        if (perk is not null) stages = stages with { AfterCompensation = [perk(Physics, Effects), .. stages.AfterCompensation] };
        _group = new ProjectileSystemGroup(isServer ? new Present(State) : null, stages);
        _group.Init(State, isServer);
    }

    public GameState State { get; }

    public RoundBodies Physics { get; } = new();

    public EffectLog Effects { get; } = new();

    public RuleEntity WeaponRules { get; }

    public WeaponShot Shot => State.WorldState.WeaponShot[WeaponId]!;

    /// <summary>All damage done so far, by the entity that was hit.</summary>
    public Dictionary<uint, float> Damage { get; } = [];

    /// <summary>
    /// Puts the creature into the world state and a ball of radius 1 with the same id into the
    /// physics. From then on the two positions are separate: moving CTransform leaves the ball
    /// where it was, and the other way round. The enemy's ball at 15 has its near side at 14.
    /// </summary>
    public void AddCreature(uint id, uint teamId, Vector3 position)
    {
        var creature = State.WorldState.CreateEntity(id);
        creature.AddTeamRef(teamId);
        creature.AddCTransform(position, Quaternion.Identity);
        creature.AddAvatar();
        creature.AddAvatarVolatile().PlayerSimulationTick = State.Time;
        creature.AddInput();
        Physics.Bodies.Add(new RoundBody(id, GameObjectType.Tharn, position, 1));
    }

    /// <summary>
    /// Makes the rules before the weapon entity, which refers to them by id. The new rules also
    /// become the shooter's selected weapon, so a second call takes the selection away from the
    /// first weapon.
    /// </summary>
    public RuleEntity AddWeapon(uint id, Action<RuleEntity> weaponRules)
    {
        var rules = State.RuleBook.CreateEntity();
        rules.AddDropTeamWeapon().Range = 100;
        weaponRules(rules);
        State.WorldState.Avatar[Shooter]!.SelectedDropTeamMemberId = rules.Id;

        var entity = State.WorldState.CreateEntity(id);
        var weapon = entity.AddWeapon();
        weapon.OwnerId = Shooter;
        weapon.StatsId = rules.Id;
        // The weapon holds its own charges: a WeaponCharge added to the weapon entity is the one
        // that its shots use.
        weapon.ChargeId = id;
        entity.AddWeaponTransform().Direction = Vector3.UnitZ;
        entity.AddWeaponShot().TargetPosition = new Vector3(0, 0, 15);
        entity.AddWeaponShotMods();
        return rules;
    }

    /// <summary>
    /// Asks for one more shot than before; nothing flies until the next Tick. Two calls before a
    /// tick ask for two shots.
    /// </summary>
    public void Fire() => Shot.ShotsFired++;

    public void Tick(int times = 1)
    {
        for (var i = 0; i < times; i++)
        {
            State.Time++;
            // Keeps the shooter's own clock level with the match; otherwise he would fall one tick
            // further behind the present each time.
            State.WorldState.AvatarVolatile[Shooter]!.PlayerSimulationTick = State.Time;
            _mods.Execute(State);
            if (_isServer) _group.Execute(State);
            else _group.Execute(State, Shooter, false);

            for (var row = 0; row < State.WorldState.OutgoingDamage.Count; row++)
            {
                // Hits on one target add up: three hits of 5 leave 15 under its id. A target that
                // was not hit has no key at all, which tests use to tell a miss from a hit.
                foreach (var damage in State.WorldState.OutgoingDamage.ListAt(row))
                    Damage[damage.TargetId] = Damage.GetValueOrDefault(damage.TargetId) + damage.Amount;
            }

            // Without this the next tick would count the same hits again.
            State.WorldState.OutgoingDamage.Clear();
        }
    }

    public T[] All<T>()
        where T : struct, IComponentData
    {
        var table = State.Projectiles!.GetTable<T>();
        return [.. Enumerable.Range(0, table.Count).Select(row => table.ComponentAt(row))];
    }

    public uint[] EntitiesWith<T>()
        where T : struct, IComponentData
    {
        var table = State.Projectiles!.GetTable<T>();
        return [.. Enumerable.Range(0, table.Count).Select(row => table.EntityAt(row).Id)];
    }

    /// <summary>
    /// Answers any tick with the present state, so the range has no past to travel to.
    /// </summary>
    private sealed class Present(GameState state) : ITimeMachine
    {
        public GameState TravelToTime(int tick) => state;
    }
}

internal sealed class EffectLog : IEffectFactory
{
    public List<(uint Target, uint Effect)> Created { get; } = [];

    public void CreateEffect(GameState state, uint targetId, uint effectRulesId, uint abilityId, int delayTicks) =>
        Created.Add((targetId, effectRulesId));

    public void CreateEffect(GameState state, uint targetId, DelayedEffect delayedEffect, uint abilityId) =>
        throw new NotSupportedException();

    public void RemoveEffect(GameState state, uint targetId, uint effectRulesId) => throw new NotSupportedException();
}

/// <summary>A ball that is hit as one thing: a creature, a weak spot or, with entity 0, a rock.</summary>
internal sealed class RoundBody(uint entityId, GameObjectType type, Vector3 center, float radius) : IInteractiveCollider, ITharnBody
{
    public uint EntityId { get; set; } = entityId;
    public GameObjectType Type => type;
    public Vector3 Center { get; set; } = center;
    public float Radius => radius;
    public int Index => 0;
    public int Layer => 0;
    public bool IsAlive => true;
    public ITharnTarget? Target => null;
    public IReadOnlyList<ITharnBodyPart> BodyParts => [];
    public IReadOnlyList<ITharnWeakSpot> WeakSpots => [];
    public IReadOnlyList<IMountPoint> MountPoints => [];
    public Vector3 Position { get => Center; set => Center = value; }
    public Quaternion Rotation { get; set; }
    public float Height => radius * 2;
    public Vector3 GetClosestPointTo(Vector3 point) => throw new NotSupportedException();
    public MovementResult Move(Vector3 velocity) => throw new NotSupportedException();
    public MovementResult TryMove(Vector3 from, Vector3 velocity) => throw new NotSupportedException();
}

/// <summary>A physics world of balls. Only what projectiles ask for works.</summary>
internal sealed class RoundBodies : ITharnWorld
{
    public List<RoundBody> Bodies { get; } = [];

    public IMap? Map { get; set; }

    public IReadOnlyList<ITharnBody> Tharns => Bodies.FindAll(body => body.Type == GameObjectType.Tharn);

    /// <summary>
    /// Finds where the ray enters each ball: the centre is projected on the ray, and the entry lies
    /// before that point by the root of radius squared minus the squared offset. From the origin
    /// along +Z, a ball at 15 with radius 1 gives along 15, aside 0 and way 14. The direction must
    /// have length 1, or the distances are wrong. Hits come in the order of Bodies, not by
    /// distance, and the layer mask is not looked at.
    /// </summary>
    public ReadOnlySpan<HitInfo> RaycastAll(Vector3 origin, Vector3 direction, float distance, int layerMask)
    {
        var hits = new List<HitInfo>();
        foreach (var body in Bodies)
        {
            var along = Vector3.Dot(body.Center - origin, direction);
            var aside = Vector3.DistanceSquared(body.Center, origin + direction * along);
            if (aside > body.Radius * body.Radius) continue;

            var way = along - MathF.Sqrt(body.Radius * body.Radius - aside);
            // A ray that starts inside a ball does not hit it. For a shot from the origin the
            // shooter's own ball gives way -1, so he does not block himself.
            if (way < 0 || way > distance) continue;

            var point = origin + direction * way;
            hits.Add(new HitInfo(point, Vector3.Normalize(point - body.Center), body.EntityId == 0 ? null : body));
        }

        return hits.ToArray();
    }

    public ReadOnlySpan<IGameplayObject> OverlapSphere(Vector3 center, float radius, int layerMask) =>
        OverlapCapsule(center, center, radius, layerMask);

    /// <summary>
    /// Measures each ball against the nearest point of the segment. For a segment from 0 to 10 and
    /// a ball at 15, share is 1.5, clamped to 1, which leaves a distance of 5. Touching counts, and
    /// rocks, with id 0, are left out.
    /// </summary>
    public ReadOnlySpan<IGameplayObject> OverlapCapsule(Vector3 point0, Vector3 point1, float radius, int layerMask)
    {
        var axis = point1 - point0;
        return Bodies.Where(body =>
        {
            // With both ends equal, as from OverlapSphere, the division would be 0 by 0, and the
            // resulting NaN would make the comparison false for all balls.
            var share = axis == Vector3.Zero ? 0 : Math.Clamp(Vector3.Dot(body.Center - point0, axis) / axis.LengthSquared(), 0, 1);
            return body.EntityId != 0 && Vector3.Distance(body.Center, point0 + axis * share) <= radius + body.Radius;
        }).ToArray<IGameplayObject>();
    }

    public void Dispose()
    {
    }

    /// <summary>
    /// No answer is made up here, since an empty result would look like a genuine miss to the
    /// caller.
    /// </summary>
    public void InitMap(int mapId) => throw new NotSupportedException();
    public void ReleaseMap() => throw new NotSupportedException();
    public ITharnBody? CreateTharn(int tharnDbId) => throw new NotSupportedException();
    public ISummonBody? CreateSummon(SummonType type) => throw new NotSupportedException();
    public void FinalizeCreation() => throw new NotSupportedException();
    public void Reset(bool lagCompensation) => throw new NotSupportedException();
    public bool Raycast(Vector3 origin, Vector3 direction, out HitInfo hit, float distance, int layerMask, bool ignoreTriggers) =>
        throw new NotSupportedException();
    public bool Raycast(Vector3 origin, Vector3 direction, out RayHit hit, float distance, int layerMask) =>
        throw new NotSupportedException();
    public bool Spherecast(out HitInfo hit, Vector3 origin, float radius, Vector3 direction, float distance, int layerMask) =>
        throw new NotSupportedException();
    public ReadOnlySpan<HitInfo> SpherecastAll(Vector3 origin, float radius, Vector3 direction, float distance, int layerMask) =>
        throw new NotSupportedException();
    public ReadOnlySpan<IGameplayObject> OverlapBox(Vector3 center, Vector3 halfExtents, Quaternion orientation, int layerMask) =>
        throw new NotSupportedException();
    public ReadOnlySpan<IGameplayObject> OverlapShape(IOverlapShape shape, int layerMask) => throw new NotSupportedException();
    public bool IsTargetObscured(Vector3 origin, Vector3 target, int checkingLayers) => throw new NotSupportedException();
}

/// <summary>A map of safe zones alone.</summary>
internal sealed class SafeZones(params (Vector3 Position, float Radius)[] zones) : IMap
{
    /// <summary>
    /// Implemented explicitly because a member may not carry the name of its own class; the zones
    /// are therefore reached through IMap.
    /// </summary>
    IReadOnlyList<ISafeZone> IMap.SafeZones { get; } = [.. zones.Select(zone => new Zone(zone.Position, zone.Radius))];

    public IReadOnlyList<ICaptureTower> Towers => [];
    public IReadOnlyList<ISpawnZone> SpawnZones => [];
    public IReadOnlyList<IBush> Bushes => [];
    public IReadOnlyList<IDamageZone> DamageZones => [];
    public IReadOnlyList<IDestructibleObject> DestructibleObjects => [];
    public IReadOnlyList<IBotPatrolPoint> SimplePatrolPoints => [];
    public IReadOnlyList<IBotPatrolPoint> SniperPatrolPoints => [];
    public float ArtilleryCameraHeight => 90;

    private sealed record Zone(Vector3 Position, float Radius) : ISafeZone
    {
        public int Index => 0;
        public int Layer => 0;
        public GameObjectType Type => GameObjectType.Undefined;
        public uint EntityId { get; set; }
        public bool IsAlive => true;
    }
}
