using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Calls its members for every creature that was spawned in this tick.</summary>
public sealed class SpawnMetricsSubSystemGroup : ExecutableSubSystemGroupBase<SpawnMetricSubSystem>
{
    public SpawnMetricsSubSystemGroup(MatchMode mode) : base("SpawnMetricsSystemGroup", isServer: true)
    {
        Add(new CommonSpawnMetricsSubSystem());
        if (mode == MatchMode.Elimination) Add(new LifeSpawnMetricsSubSystem());
        if (mode == MatchMode.Conquest) Add(new TokenSpawnMetricsSubSystem());
    }

    protected override void ServerExecute(GameState gs, SpawnMetricSubSystem subSystem)
    {
        foreach (var (avatarId, avatar) in gs.WorldState.Avatar)
        {
            if (avatar.LastSpawnTick != gs.Time || !avatar.TharnInited) continue;
            gs.AnalyticsMetrics.InsertPlayerMetrics(avatarId);
            subSystem.OnTharnSpawn(avatarId, avatar);
        }
    }

    protected override void ClientExecute(GameState gs, SpawnMetricSubSystem subSystem, uint clientId)
    {
    }
}

public abstract class SpawnMetricSubSystem : SubSystemBase
{
    public override bool IsPredicted => false;

    public abstract void OnTharnSpawn(uint avatarId, Avatar avatar);
}

public sealed class CommonSpawnMetricsSubSystem : SpawnMetricSubSystem
{
    public override void OnTharnSpawn(uint avatarId, Avatar avatar)
    {
        var metrics = State.AnalyticsMetrics.GetPlayerMetrics(avatarId)!;
        metrics.TicksOnSpawn = State.Time;
        metrics.StartHealth = (int)State.WorldState.Health[avatarId]!.CurrentHealth;
        metrics.TharnType = State.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId]!.TharnDbId;
    }
}

/// <summary>Notes which creatures the player could have chosen.</summary>
public abstract class AvailableTharnsSubSystem : SpawnMetricSubSystem
{
    public override void OnTharnSpawn(uint avatarId, Avatar avatar)
    {
        var available = State.AnalyticsMetrics.GetPlayerMetrics(avatarId)!.AvailableTharns;
        available.Clear();
        foreach (var (memberId, member) in State.RuleBook.DropTeamMember)
        {
            if (member.AvatarId == avatarId && IsAvailable(avatarId, avatar, memberId, member)) available.Add(member.TharnBalancePrefix);
        }
    }

    protected abstract bool IsAvailable(uint avatarId, Avatar avatar, uint memberId, Common.RuleBook.DropTeamMember member);
}

public sealed class TokenSpawnMetricsSubSystem : AvailableTharnsSubSystem
{
    public override void OnTharnSpawn(uint avatarId, Avatar avatar)
    {
        State.AnalyticsMetrics.GetPlayerMetrics(avatarId)!.TokensOnSpawn = State.WorldState.AvatarTokens[avatarId]!.TokenCount;
        base.OnTharnSpawn(avatarId, avatar);
    }

    protected override bool IsAvailable(uint avatarId, Avatar avatar, uint memberId, Common.RuleBook.DropTeamMember member) =>
        SpawnPriceHelper.ResolveSpawnPrice(
            member, State, memberId) <= State.AnalyticsMetrics.GetPlayerMetrics(avatarId)!.TokensOnTharnSpawn;
}

public sealed class LifeSpawnMetricsSubSystem : AvailableTharnsSubSystem
{
    protected override bool IsAvailable(uint avatarId, Avatar avatar, uint memberId, Common.RuleBook.DropTeamMember member)
    {
        var life = State.WorldState.LifeSpawnDataList[avatarId]!.CmpAt(member.DropTeamSlotIndex);
        return memberId == avatar.SelectedDropTeamMemberId || (life.LifeCount > 0 && life.NextSpawnTick <= State.Time);
    }
}
