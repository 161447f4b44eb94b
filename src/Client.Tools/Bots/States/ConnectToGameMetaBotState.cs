/*
 * Starts a search whenever the client is neither searching nor in a match, and hands over to
 * InGameMetaBotState once it is in one. The time since this state was created is tallied as the
 * search.
 */
using Session.Models;
using Tharn.Net.Bots;
using Tharn.Net.Gameplay;

namespace Client.Tools;

/// <summary>Looks for a match until the bot is in one.</summary>
public sealed class ConnectToGameMetaBotState(LoadTally tally) : MetaBotState(tally)
{
    private readonly double _since = tally.Now;

    public override void Update(TimeData timeData, ApplicationModel applicationModel, BotDecisionMaker decisions)
    {
        switch (applicationModel.Execute.State)
        {
            case ApplicationState.InGame:
                decisions.ResetState();
                Tally.Add("Search", _since);
                // GamesCount is the baseline for the reward: from 12, the tally waits until the
                // account shows more than 12.
                SetNewState(new InGameMetaBotState(Tally, applicationModel.Execute.MetaData!.GamesCount));
                break;
            case ApplicationState.GameSearching:
                break;
            default:
                applicationModel.Execute.StartGameSearching();
                break;
        }
    }
}
