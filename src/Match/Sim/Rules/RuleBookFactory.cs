using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Meta;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Sim.Rules;

/// <summary>Makes the rule book with which a match starts. Players' creatures are written into it as they join.</summary>
public interface IRuleBookFactory
{
    /// <param name="gameId">The match's id.</param>
    /// <param name="pools">Shared by all rule books of one owner.</param>
    /// <param name="mapId">The map that already stands in <paramref name="worldToInitIn"/>.</param>
    /// <param name="worldToInitIn">Whose map objects become entities.</param>
    /// <param name="damageTypes">Those of the catalog.</param>
    /// <param name="matchMode">Decides on tokens or lives, and on the scores.</param>
    /// <param name="meta">The match's settings; without them every value is its default.</param>
    TableSet Create(
        string gameId,
        TableSet.Pools pools,
        int mapId,
        ITharnWorld worldToInitIn,
        DamageTypeCollection damageTypes,
        MatchMode matchMode,
        IReadonlyBundle? meta = null);
}

/// <summary>
/// Entity 1 holds what a match has once. The damage types come next, so that a type's position in its table is its index in the
/// catalog, and then the objects of the map in the order in which it lists them.
/// </summary>
public sealed class RuleBookFactory(GamePlaySettings gamePlaySettings) : IRuleBookFactory
{
    private const int LongestRestoreTime = ushort.MaxValue - 1;

    private static readonly DamageTypeCollection DebugDamageTypes = new(new DamageTypeSettings
    {
        Id = "DebugType",
        FlickerWithCrosshair = true,
        ShowIncomingDamageDirection = true,
        SupportsCriticalHit = true,
        SupportsWeaponStacks = true,
        IsWeaponDamage = true,
    });

    public TableSet Create(
        string gameId,
        TableSet.Pools pools,
        int mapId,
        ITharnWorld worldToInitIn,
        DamageTypeCollection damageTypes,
        MatchMode matchMode,
        IReadonlyBundle? meta = null)
    {
        var ruleBook = CreateWithoutMap(gameId, pools, damageTypes, matchMode, meta);
        InitMap(ruleBook, mapId, worldToInitIn.Map ?? throw new InvalidOperationException("The world has no map yet."));
        return ruleBook;
    }

    /// <summary>For whoever only wants to see what rules the settings make.</summary>
    public TableSet CreateWithoutMap(
        string gameId, TableSet.Pools pools, DamageTypeCollection damageTypes, MatchMode matchMode, IReadonlyBundle? meta)
    {
        var ruleBook = new TableSet(pools);
        var singleton = ruleBook.CreateEntity(SingletonUtils.EntityId);
        singleton.AddVersion();
        gamePlaySettings.CopyTo(singleton.AddGamePlay(), meta);
        InitMatch(singleton.AddMatch(), gameId, matchMode, meta);
        gamePlaySettings.CopyTo(singleton.AddScore(), matchMode, meta);
        InitDamageTypes(ruleBook, damageTypes);
        switch (matchMode)
        {
            case MatchMode.Elimination:
                gamePlaySettings.CopyTo(ruleBook, meta);
                break;
            case MatchMode.Conquest:
                gamePlaySettings.CopyTo(singleton.AddTokens(), meta);
                break;
        }

        return ruleBook;
    }

    private void InitMatch(Common.RuleBook.Match match, string gameId, MatchMode matchMode, IReadonlyBundle? meta)
    {
        match.GameId = gameId;
        match.Mode = matchMode;
        gamePlaySettings.CopyTo(match, meta);
    }

    private static void InitDamageTypes(TableSet ruleBook, DamageTypeCollection damageTypes)
    {
        if (damageTypes.Count == 0)
        {
            Log.Error("DamageTypes table is missing or empty! Using default type... (some mechanics might not work correctly)");
            damageTypes = DebugDamageTypes;
        }

        while (ruleBook.EntityCount < damageTypes.Count) ruleBook.CreateEntity();
        for (var i = 0; i < damageTypes.Count; i++)
        {
            ref readonly var type = ref damageTypes[i];
            var row = ruleBook.DamageType.Insert((uint)i + 1);
            row.Id = type.Id;
            row.UseLargeDamageNumbers = type.UseLargeDamageNumbers;
            row.FlickerWithCrosshair = type.FlickerWithCrosshair;
            row.ShowIncomingDamageDirection = type.ShowIncomingDamageDirection;
            row.IsAimAssistTrigger = type.IsAimAssistTrigger;
            row.SupportsCriticalHit = type.SupportsCriticalHit;
            row.SupportsWeaponStacks = type.SupportsWeaponStacks;
            row.SupportsDamageStackingPerk = type.SupportsDamageStackingPerk;
            row.SupportsTeslaSplitDamagePerk = type.SupportsTeslaSplitDamagePerk;
            row.SupportsWeaponLifeSteal = type.SupportsWeaponLifeSteal;
            row.SupportsAbilityLifeSteal = type.SupportsAbilityLifeSteal;
            row.IsWeaponDamage = type.IsWeaponDamage;
            row.IsAbilityDamage = type.IsAbilityDamage;
            row.IsDotDamage = type.IsDotDamage;
        }
    }

    private static void InitMap(TableSet ruleBook, int mapId, IMap map)
    {
        ruleBook[SingletonUtils.EntityId]!.AddMap(mapId);
        foreach (var tower in map.Towers) AddCapturePoint(ruleBook, tower);
        foreach (var zone in map.SpawnZones) AddSpawnPoint(ruleBook, zone);
        foreach (var bush in map.Bushes) AddBush(ruleBook, bush);
        foreach (var zone in map.DamageZones) AddDamageZone(ruleBook, zone);
        foreach (var target in map.DestructibleObjects) AddDestructible(ruleBook, target);
    }

    private static void AddCapturePoint(TableSet ruleBook, ICaptureTower tower)
    {
        var row = ruleBook.CreateEntity().AddCaptureTower();
        row.Tag = tower.Tag;
        row.TowerIndex = tower.Index;
        row.WeakSpotCount = tower.WeakSpots.Count;
    }

    /// <summary>The area's points follow it: others find them by its id and their number.</summary>
    private static void AddSpawnPoint(TableSet ruleBook, ISpawnZone zone)
    {
        var entity = ruleBook.CreateEntity();
        var area = entity.AddSpawnArea();
        area.SpawnZoneIndex = zone.Index;
        area.SpawnPointCount = zone.SpawnPositions.Count;
        foreach (var position in zone.SpawnPositions)
        {
            var point = ruleBook.CreateEntity().AddSpawnPoint();
            point.Position = position.Position;
            point.Rotation = Rotations.ToEuler(position.Rotation).Y;
            point.SpawnPointId = entity.Id;
        }
    }

    private static void AddBush(TableSet ruleBook, IBush bush)
    {
        var row = ruleBook.CreateEntity().AddBush();
        row.BushIndex = bush.Index;
        row.Size = SizeClass(bush.Size);
    }

    private static void AddDamageZone(TableSet ruleBook, IDamageZone zone)
    {
        var row = ruleBook.CreateEntity().AddDamageZone();
        row.Index = zone.Index;
        row.DamageTypeIndex = RuleBookUtils.FindDamageTypeIndex(ruleBook, "lava_dmg");
        row.OnTimeInterval = TimeUtils.GetTimeInTicks(zone.FirstStateDuration);
        row.OffTimeInterval = TimeUtils.GetTimeInTicks(zone.SecondStateDuration);
        row.EffectsInterval = TimeUtils.GetTimeInTicks(zone.EffectsInterval);
        row.FirstStateHeight = zone.FirstStateHeight;
        row.SecondStateHeight = zone.SecondStateHeight;
        row.Speed = zone.Speed;
    }

    private static void AddDestructible(TableSet ruleBook, IDestructibleObject target)
    {
        var restoreTime = target.RestoreTime < 0 ? -1 : Math.Min(TimeUtils.GetTimeInTicks(target.RestoreTime), LongestRestoreTime);
        ruleBook.CreateEntity().AddDestructible(SizeClass(target.Size), target.Index, restoreTime, target.MaxHp);
    }

    /// <summary>Scenes count size classes from 1.</summary>
    private static TharnSize SizeClass(int sceneSize) => (TharnSize)(sceneSize - 1);
}
