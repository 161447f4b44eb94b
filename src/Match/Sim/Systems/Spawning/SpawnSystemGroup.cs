using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Turns the players' requests into creatures: death time-out, validation, payment, placement, entry into the fight.</summary>
public sealed class SpawnSystemGroup : ExecutableSystemGroup
{
    public SpawnSystemGroup(ITharnWorld world, MatchMode mode) : base("SpawnSystemGroup")
    {
        Add(new DeathTimeoutSystem());
        Add(new SpawnInputValidationSystem());
        if (mode == MatchMode.Elimination) Add(new LifeSpawnSystem());
        if (mode == MatchMode.Conquest) Add(new TokenSpawnSystem());
        Add(new PreSpawnSystem(world));
        Add(new PostSpawnSystem());
        Add(new SpawnMetricsSubSystemGroup(mode));
    }
}

public sealed class DeathTimeoutSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var dead = gs.WorldState.Dead;
        for (var i = dead.Count - 1; i >= 0; i--)
        {
            if (dead.CmpAt(i).RespawnTick > gs.Time) continue;
            if (gs.AnalyticsMetrics.GetPlayerMetrics(dead.IdAt(i)) is { } metrics) metrics.TharnSelectEnterTick = gs.Time;
            dead.DeleteAt(i);
        }
    }
}

/// <summary>A step that may turn requests down. It walks them from the last to the first, so that a row can go while it walks.</summary>
public abstract class SpawnRequestFilter : ExecutableSystem
{
    public sealed override void Execute(GameState gs)
    {
        var requests = gs.WorldState.SpawnInput;
        for (var i = requests.Count - 1; i >= 0; i--)
        {
            var accepted = false;
            try
            {
                accepted = Accept(gs, requests.IdAt(i), requests.CmpAt(i));
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }

            if (!accepted) requests.DeleteAt(i);
        }
    }

    protected abstract bool Accept(GameState gs, uint avatarId, SpawnInput request);
}

public sealed class SpawnInputValidationSystem : SpawnRequestFilter
{
    protected override bool Accept(GameState gs, uint avatarId, SpawnInput request)
    {
        var avatar = gs.WorldState.Avatar[avatarId]!;
        var memberId = request.SelectedTharnItemId;
        if (avatar.TharnInited)
        {
            Log.Debug(
                $"{Who(gs, avatarId)} Spawn request arrived late (id={memberId}, tick={gs.Time}). Tharn was already spawned "
                + $"(id={avatar.SelectedDropTeamMemberId}, tick={avatar.LastSpawnTick}). Ignoring spawn request...");
            return false;
        }

        if (gs.WorldState.Dead[avatarId] is { } dead)
        {
            Log.Debug(
                $"{Who(gs, avatarId)} Spawn request arrived early (id={memberId}, tick={gs.Time}). Spawn is still blocked by death timer "
                + $"(respawn tick={dead.RespawnTick}). Ignoring spawn request...");
            return false;
        }

        if (gs.RuleBook.DropTeamMember[memberId] is not { } member)
        {
            Log.Debug($"{Who(gs, avatarId)} Drop team member with id {memberId} does not exist. Ignoring spawn request...");
            return false;
        }

        if (member.AvatarId == avatarId) return true;
        Log.Debug(
            $"{Who(gs, avatarId)} Selected drop team member belongs to different player: "
            + $"{gs.WorldState.Client[member.AvatarId]?.Name}:{member.AvatarId}");
        return false;
    }

    private static string Who(GameState gs, uint avatarId) =>
        $"Game {gs.RuleBook.Match[SingletonUtils.EntityId]!.GameId}: [{gs.WorldState.Client[avatarId]?.Name}:{avatarId}]";
}

/// <summary>Conquest: a creature costs tokens.</summary>
public sealed class TokenSpawnSystem : SpawnRequestFilter
{
    protected override bool Accept(GameState gs, uint avatarId, SpawnInput request)
    {
        var memberId = request.SelectedTharnItemId;
        var price = SpawnPriceHelper.ResolveSpawnPrice(gs.RuleBook.DropTeamMember[memberId]!, gs, memberId);
        var tokens = gs.WorldState.AvatarTokens[avatarId]!;
        if (tokens.TokenCount < price)
        {
            Log.Debug(
                $"Got spawn request for tharn, that player can't afford. Price: {price}. Available tokens: {tokens.TokenCount}. "
                + "Ignoring request...");
            return false;
        }

        if (gs.AnalyticsMetrics.GetPlayerMetrics(avatarId) is { } metrics)
        {
            metrics.TharnTokenPriceOnSpawn = price;
            metrics.TokensOnTharnSpawn = tokens.TokenCount;
        }

        tokens.TokenCount -= price;
        return true;
    }
}

/// <summary>Elimination: a creature has lives, and a time before its first one.</summary>
public sealed class LifeSpawnSystem : SpawnRequestFilter
{
    protected override bool Accept(GameState gs, uint avatarId, SpawnInput request)
    {
        var slot = gs.RuleBook.DropTeamMember[request.SelectedTharnItemId]!.DropTeamSlotIndex;
        var life = gs.WorldState.LifeSpawnDataList[avatarId]!.CmpAt(slot);
        if (life.LifeCount == 0)
        {
            Log.Debug("Got spawn request for tharn with zero lives. Ignoring request...");
            return false;
        }

        if (gs.Time < life.NextSpawnTick)
        {
            Log.Debug(
                $"Spawn request arrived too early (tick={gs.Time}). Tharn is still on cooldown (respawn tick={life.NextSpawnTick}). "
                + "Ignoring request...");
            return false;
        }

        life.LifeCount--;
        return true;
    }
}

/// <summary>Puts the creature into the fight once its input is no longer blocked.</summary>
public sealed class PostSpawnSystem : ExecutableSystem
{
    private readonly TharnBuilder _builder = new();

    public override void Execute(GameState gs)
    {
        var blocked = gs.WorldState.BlockedTransform;
        for (var i = blocked.Count - 1; i >= 0; i--)
        {
            var (avatarId, place) = blocked.At(i);
            var avatar = gs.WorldState.Avatar[avatarId]!;
            var member = gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId]!;
            if (gs.Time - avatar.LastSpawnTick < member.SpawnBlockInputDuration) continue;

            var entity = gs.WorldState[avatarId]!;
            _builder.PostBuild(gs, entity, avatar);
            entity.AddCTransform(place.Position, place.Rotation);
            blocked.DeleteAt(i);
        }
    }
}
