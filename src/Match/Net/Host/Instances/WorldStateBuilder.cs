/*
 * Fills the empty world state of a match from its rule book and map. Init needs both ready, since
 * the rules say what exists and their indexes point into the map's lists. It creates the two teams
 * first, then the match row, and then calls the helpers for towers, spawn areas, destructibles and
 * damage zones. Spawn areas look up their team by position, so the teams must come before them.
 */
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net;

/// <summary>Lays out the world of a new match: teams, towers, spawn areas, and whatever else its map has.</summary>
public static class WorldStateBuilder
{
    public static void Init(GameState gs, IMap map)
    {
        gs.Time = 1;
        var world = gs.WorldState;
        var singleton = world.CreateEntity(SingletonUtils.EntityId);

        var isElimination = SingletonUtils.GetMatchMode(gs) == MatchMode.Elimination;
        for (var i = 0; i < 2; i++)
        {
            var team = world.CreateEntity();
            team.AddTeamScore();
            if (isElimination) team.AddTeamLives();
        }

        var match = singleton.AddMatch();
        match.StateId = MatchState.PreCombat;
        match.StateChangeTick = gs.Time;
        // An absolute tick, not a duration: with a limit of 600 ticks the timeout is 601, because
        // time starts at 1.
        match.StateTimeout = gs.Time + gs.RuleBook.Match[SingletonUtils.EntityId]!.MaxPreCombatDurationTicks;
        // Added only where the rule book has inactivity rules. Time starts at 1, so -1 can't be
        // mistaken for a tick of this match.
        if (gs.RuleBook.MatchInactivity[SingletonUtils.EntityId] is not null) singleton.AddMatchInactivity().InactivityStartTime = -1;

        AddCapturePoints(gs, map);
        AddSpawnAreas(gs);
        AddDestructibles(gs, map);
        AddDamageZones(gs, map);
        singleton.AddKillEvents();
        singleton.AddCaptureEvents();
    }

    private static void AddCapturePoints(GameState gs, IMap map)
    {
        var settings = SingletonUtils.GetGamePlaySettings(gs);
        foreach (var (rulesId, rules) in gs.RuleBook.CaptureTower)
        {
            var tower = map.Towers[rules.TowerIndex];
            var entity = gs.WorldState.CreateEntity();
            entity.AddCaptureTower(rulesId).Reachable = !tower.NotReachableTillDamageZoneIsActive;
            entity.AddHealingArea(settings.CapturePointHealPerInterval, settings.CapturePointHealTickInterval, true);
            entity.AddCTransform(tower.TowerCenter, Quaternion.Identity);
            entity.AddTeamRef();
            entity.AddAimAssist().TargetType = TargetType.Tower;
            entity.AddTokensForContestTowerFlags();

            // The weak spots are found by their ids, right after the tower's.
            var towerId = entity.Id;
            // Create nothing else between the tower and its spots, or the lookup by id breaks: a
            // tower with id 7 and three spots needs them at 8, 9 and 10.
            for (var i = 0; i < rules.WeakSpotCount; i++)
            {
                var spot = gs.WorldState.CreateEntity();
                spot.AddTowerWeakSpot().TowerId = towerId;
                spot.AddTeamRef();
                spot.AddAimAssist().TargetType = TargetType.TowerWeakSpot;
            }
        }
    }

    private static void AddSpawnAreas(GameState gs)
    {
        var settings = SingletonUtils.GetGamePlaySettings(gs);
        var team = 0;
        foreach (var rulesId in gs.RuleBook.SpawnArea.Ids)
        {
            var entity = gs.WorldState.CreateEntity();
            entity.AddSpawnArea().RulebookId = rulesId;
            entity.AddHealingArea(settings.SpawnHealPerInterval, settings.SpawnHealTickInterval, true);
            // The first spawn area goes to the first team and the second to the second, so the
            // order in the rule book decides the sides. There must not be more areas than teams.
            entity.AddTeamRef(gs.WorldState.TeamScore.IdAt(team++));
        }
    }

    private static void AddDestructibles(GameState gs, IMap map)
    {
        // The id of an entity made just for this serves as the team of all destructibles, so it
        // equals neither of the two playing teams.
        var ownTeam = gs.WorldState.CreateEntity().Id;
        foreach (var (rulesId, rules) in gs.RuleBook.Destructible)
        {
            var entity = gs.WorldState.CreateEntity();
            entity.AddDestructible(rulesId);
            // Only objects that start in the Normal state get health, and they get it in full; the
            // others have no health row at all.
            if (map.DestructibleObjects[rules.Index].StartState == DestructibleState.Normal)
                entity.AddHealth(rules.MaxHealth, rules.MaxHealth);
            entity.AddTeamRef(ownTeam);
        }
    }

    private static void AddDamageZones(GameState gs, IMap map)
    {
        foreach (var (rulesId, rules) in gs.RuleBook.DamageZone)
        {
            var zone = gs.WorldState.CreateEntity().AddDamageZone(rulesId);
            zone.NextStateTick = rules.OnTimeInterval;
            zone.Height = map.DamageZones[rules.Index].FirstStateHeight;
        }
    }
}
