using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>The player is signed in, and the link is up.</summary>
public sealed class ConnectedMetaState(MetaModel model) : MetaModelStateBase(model)
{
    private const double RetryDelay = 3;
    private const double OpenMatchDelay = 10;

    private double _nextTry = model.Services.Time.UnscaledTime + RetryDelay;

    public override MetaState State => Model.LatestPlayerSnapshot is null ? MetaState.Connecting : MetaState.Connected;

    public override void OnEnter()
    {
        Log.ProfileId = Model.PlayerId;
        Services.SignedIn?.Invoke(Model.PlayerId);
        Model.Begin();
    }

    public override void Update(TimeData timeData)
    {
        if (!Services.Context.IsConnected)
        {
            SetNewState(new ConnectingMetaState(Model));
            return;
        }

        if (Services.Time.UnscaledTime < _nextTry) return;
        var hasPlayer = Model.LatestPlayerSnapshot is not null;
        _nextTry = Services.Time.UnscaledTime + (hasPlayer ? OpenMatchDelay : RetryDelay);
        if (hasPlayer) Model.AskForOpenMatches();
        else _ = Model.GetPlayerSnapshot(true);
    }
}
