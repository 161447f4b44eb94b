using Tharn.Sim;

namespace Client.Battle;

internal static class CreatureContent
{
    /// <summary>Which creature an avatar plays, as the content numbers them; 0 for none.</summary>
    public static int TharnDbIdOf(GameState gameState, uint avatarId) =>
        gameState.WorldState.Avatar[avatarId] is { } avatar
            ? gameState.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId]?.TharnDbId ?? 0
            : 0;
}
