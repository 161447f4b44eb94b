using Client.Sound;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>The larger the player's creature, the heavier the music.</summary>
public sealed class BattleMusicUpdater
{
    private BattleMusicState _current;

    public static BattleMusicState GetStateByTharnSize(TharnSize size) => size switch
    {
        TharnSize.L => BattleMusicState.Heavy,
        TharnSize.M => BattleMusicState.Medium,
        _ => BattleMusicState.Light,
    };

    public void Update(GameState gs, uint clientId)
    {
        var next = _current;
        if (gs.WorldState.Match[SingletonUtils.EntityId] is { StateId: >= MatchState.PostCombat }) next = BattleMusicState.Finish;
        else if (gs.WorldState.Avatar[clientId] is { } avatar && gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is { } member)
            next = GetStateByTharnSize(member.Size);
        if (next == _current) return;
        _current = next;
        AudioWrapper.SetBattleMusicState(next);
    }
}
