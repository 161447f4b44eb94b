using Session;
using Session.Models;
using Tharn.Net.Bots;
using Tharn.Net.Gameplay;

namespace Client.Tools;

/// <summary>One load-test bot: a player's whole client, and a mind that uses it.</summary>
/// <param name="finishGamesWithCheats">Ends its matches early, where the server allows that.</param>
public sealed class MetaBotRunner(ClientSession session, BotDecisionMaker decisions, bool finishGamesWithCheats, LoadTally tally)
{
    /// <summary>20 seconds.</summary>
    public const int CheatEndGameInterval = 400;

    private readonly MetaBotModel _botModel = new(tally);

    public void Update(TimeData timeData)
    {
        session.Model.Execute.Update(timeData);
        _botModel.Update(timeData, session.Model, decisions);
        if (finishGamesWithCheats) FinishGame(session.Model.Execute);
    }

    private static void FinishGame(ApplicationModelState model)
    {
        // At its very beginning some are still on their way, and would have no result.
        if (model.State == ApplicationState.InGame && model.InterpolatedState!.Time is > 0 and var time && time % CheatEndGameInterval == 0)
            model.GameServerRequestModel.ExecuteGameEndCommand(model.ServerAddress, model.GameId, 0);
    }
}
