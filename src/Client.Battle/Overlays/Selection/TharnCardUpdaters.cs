using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Keeps one card up to date, as the match's mode counts.</summary>
public interface ITharnCardUpdater
{
    uint DropTeamId { get; }

    ITharnCard Card { get; }

    /// <summary>Tokens; 0 where creatures cost none.</summary>
    int Price { get; }

    void Init(GameState state, uint clientId, uint dropTeamId);

    void Update(GameState state, uint clientId);
}

/// <summary>Creatures cost tokens.</summary>
public sealed class ConquestCardUpdater(ITharnCardWindow card) : ITharnCardUpdater
{
    public uint DropTeamId { get; private set; }

    public ITharnCard Card => card;

    public int Price { get; private set; }

    public void Init(GameState state, uint clientId, uint dropTeamId)
    {
        DropTeamId = dropTeamId;
        Price = SpawnPriceHelper.ResolveSpawnPrice(state.RuleBook.DropTeamMember[dropTeamId]!, state, dropTeamId);
        card.InitTokens(Price);
    }

    public void Update(GameState state, uint clientId)
    {
        var (price, ticks) = SpawnPriceHelper.ResolveSpawnPriceAndTimer(state.RuleBook.DropTeamMember[DropTeamId]!, state, DropTeamId);
        Price = price;
        var canAfford = (state.WorldState.AvatarTokens[clientId]?.TokenCount ?? 0) >= price;
        card.UpdateTokens(canAfford, price, TimeSpan.FromSeconds(TimeUtils.GetTimeInSeconds(ticks)));
    }
}

/// <summary>Creatures have lives, and need a rest between them.</summary>
public sealed class EliminationCardUpdater(ITharnCardWindow card) : ITharnCardUpdater
{
    private int _index;

    public uint DropTeamId { get; private set; }

    public ITharnCard Card => card;

    public int Price => 0;

    public void Init(GameState state, uint clientId, uint dropTeamId)
    {
        DropTeamId = dropTeamId;
        _index = state.RuleBook.DropTeamMember[dropTeamId]!.DropTeamSlotIndex;
        card.InitLives(state.RuleBook.DropTeamMemberLives[dropTeamId]?.InitialLiveCount ?? 0);
    }

    public void Update(GameState state, uint clientId)
    {
        if (state.WorldState.LifeSpawnDataList[clientId] is not { } list || _index >= list.Count) return;
        var lives = list.CmpAt(_index);
        var seconds = Math.Max(TimeUtils.GetTimeInSeconds(lives.NextSpawnTick, state.Time), 0);
        card.UpdateLives(lives.LifeCount, TimeSpan.FromSeconds(seconds));
    }
}
