using System.Numerics;
using Client.Tutorials;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Net.Gameplay;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>One frame of the fight as the rules of the hints ask about it: from the place of the player's creature.</summary>
internal readonly record struct Situation(GameStateModel Model, Vector3 Position, TutorialDb Db)
{
    public TableSet World => Model.GameState.WorldState;

    public uint Team => World.TeamRef[Model.ClientId]?.TeamId ?? 0;

    /// <summary>Towers win, and creatures cost tokens. In the other mode lives decide.</summary>
    public bool IsConquest => SingletonUtils.GetMatchMode(Model.GameState) == MatchMode.Conquest;

    /// <summary>The one that the player stands on.</summary>
    public CaptureTower? Point => World.AvatarVolatile[Model.ClientId] is { } avatar ? World.CaptureTower[avatar.StandingAtPointId] : null;

    /// <summary>Null without health.</summary>
    public float? HealthRatio => Vitality.Of(World, Model.ClientId) is (var left, > 0 and var full) ? left / full : null;

    public bool HasKilled
    {
        get
        {
            var kills = World.KillEvents[SingletonUtils.EntityId];
            for (var index = 0; index < kills?.Count; index++)
            {
                if (kills.CmpAt(index).KillerId == Model.ClientId) return true;
            }

            return false;
        }
    }

    public bool HasEnemyInRange
    {
        get
        {
            foreach (var (id, _) in World.Avatar)
            {
                if (IsEnemy(id) && IsInRange(id)) return true;
            }

            return false;
        }
    }

    public bool HasUsedAbility
    {
        get
        {
            foreach (var (_, ability) in World.Ability)
            {
                if (ability.AvatarId == Model.ClientId && ability.Stage == AbilityStage.Cooldown) return true;
            }

            return false;
        }
    }

    public bool IsEnemy(uint avatarId) => World.TeamRef[avatarId] is { } team && team.TeamId != Team;

    /// <summary>Of the player's weapon.</summary>
    public bool IsInRange(uint id) =>
        World.Avatar[Model.ClientId] is { } avatar && Model.GameState.RuleBook.DropTeamWeapon[avatar.SelectedDropTeamMemberId] is { } weapon
        && DistanceTo(id) <= weapon.Range;

    public bool IsOwn(CaptureTower? point) => point is { State: CapturePointState.Captured } && point.CaptureTeamId == Team;

    /// <summary>The nearest tower within a distance that fits; 0 for none.</summary>
    public uint FindTower(Func<Situation, CaptureTower, bool> fits, float within = float.PositiveInfinity)
    {
        var (nearest, best) = (0u, within);
        foreach (var (id, tower) in World.CaptureTower)
        {
            if (fits(this, tower) && DistanceTo(id) is var distance && distance < best) (nearest, best) = (id, distance);
        }

        return nearest;
    }

    /// <summary>Whether so much damage is that many percent of all the health that the target can have.</summary>
    public bool IsShareOfHealth(uint targetId, float damage, float percent) =>
        World.Health[targetId] is { } health && damage * 100 >= health.MaxHealth * percent;

    private float DistanceTo(uint id) => World.CTransform[id] is { } place ? Vector3.Distance(place.Position, Position) : float.MaxValue;
}
