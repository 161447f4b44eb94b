/*
 * Drives the bot through one match, choosing by the client's state at each update: play,
 * reconnect, or go back to the lobby. Play feeds the mind's decisions to the client and reports
 * the end of the match to the tally once. Reconnect either tries again or disconnects; only Idle
 * leads out of this state.
 */
using Session.Models;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Net.Gameplay;
using Tharn.Sim.Systems;

namespace Client.Tools;

/// <summary>Plays until the server closes the match, and comes back to it when the connection breaks.</summary>
/// <param name="gamesBefore">Matches that the account has behind it.</param>
public sealed class InGameMetaBotState(LoadTally tally, int gamesBefore) : MetaBotState(tally)
{
    private const float ReconnectDelayS = 10;

    private readonly InputHolder _inputHolder = new();
    private readonly double _since = tally.Now;
    /// <summary>
    /// On the clock of timeData, unlike _since, which is on the tally's.
    /// </summary>
    private double _lastReconnectTime;
    /// <summary>
    /// For the whole match; a successful reconnect doesn't refill it.
    /// </summary>
    private int _reconnectAttempts = 10;
    private bool _hasEnded;

    public override void Update(TimeData timeData, ApplicationModel applicationModel, BotDecisionMaker decisions)
    {
        var model = applicationModel.Execute;
        switch (model.State)
        {
            case ApplicationState.InGame:
                Play(model, decisions);
                break;
            case ApplicationState.ConnectingToGame:
                Reconnect(model, timeData.UnscaledRealTimeSinceStartUp);
                break;
            case ApplicationState.Idle:
                SetNewState(new LobbyMetaBotState(Tally));
                break;
        }
    }

    private void Play(ApplicationModelState model, BotDecisionMaker decisions)
    {
        var state = model.InterpolatedState!;
        if (SingletonUtils.MatchEnded(state))
        {
            // The client can stay InGame for many updates after the end, and without this flag
            // each would count another match and wait for another reward.
            if (_hasEnded) return;
            _hasEnded = true;
            Tally.Add("Match", _since);
            Tally.MatchEnded(model.MetaData!, model.GameId, gamesBefore);
            return;
        }

        // One holder serves all updates, so it is reset before the mind fills it, lest an old
        // spawn request be sent again.
        _inputHolder.Reset();
        decisions.FillInputForState(_inputHolder, state, model.ClientId);
        if (_inputHolder.Frame.IsValid()) model.SetInput(_inputHolder.Frame);
        if (_inputHolder.SpawnRequest is { } request) model.SelectTharn(request);
    }

    private void Reconnect(ApplicationModelState model, double now)
    {
        if (model.GameNotFound)
        {
            model.Disconnect();
            return;
        }

        if (!model.GamePlayConnectionLost) return;
        // Checked before the delay, so once the tries are used up, the next update that finds the
        // connection lost disconnects without waiting.
        if (_reconnectAttempts < 1)
        {
            model.Disconnect();
            return;
        }

        // With the connection lost from second 100 on, tries come at about 100, 110 and so on up
        // to 190.
        if (now < _lastReconnectTime + ReconnectDelayS) return;
        model.Reconnect();
        (_lastReconnectTime, _reconnectAttempts) = (now, _reconnectAttempts - 1);
    }
}
