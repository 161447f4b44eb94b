namespace Tharn.Net;

/// <summary>Everybody brings the creatures that they own and put into their slots.</summary>
public sealed class MatchmakingDropTeam(MetaTeams teamManager, IPlayerDataReader reader) : IDropTeamBuilderStrategy
{
    public void GatherDropTeam(List<DropTeamTharn> dropTeam, string clientProfileId) => dropTeam.AddRange(
        Find(clientProfileId).DropTeam
        ?? throw new InvalidOperationException($"The creatures of player '{clientProfileId}' are not read yet."));

    public ClientProfileInfo GatherClientProfileInfo(string clientProfileId) => reader.ReadProfile(Find(clientProfileId).Member.Snapshot);

    private PlayerProfile Find(string playerId) =>
        teamManager.FindProfile(playerId) ?? throw new KeyNotFoundException($"Player '{playerId}' does not belong to this match.");
}
