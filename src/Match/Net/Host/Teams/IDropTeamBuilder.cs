using Tharn.Common.RuleBook;

namespace Tharn.Net;

/// <summary>Writes a participant's creatures and profile into the match.</summary>
public interface IDropTeamBuilder
{
    void FillWorldState(Common.WorldState.TableSet worldState, string clientId, uint avatarId);

    void FillDropTeam(TableSet ruleBook, string clientId, uint avatarId, bool isBotOwner);
}
