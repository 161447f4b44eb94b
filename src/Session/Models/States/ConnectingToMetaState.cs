/*
 * Steps only the backend model until it is connected, which leads to the lobby, or finds the
 * client version obsolete, which leads to a state of its own. Meanwhile State passes on two
 * sign-in problems under their own names.
 */
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>At start, and whenever the backend is lost outside a match.</summary>
public sealed class ConnectingToMetaState(ApplicationModelStateFactory factory) : ApplicationModelState(factory)
{
    public override ApplicationState State => Services.Meta.State switch
    {
        MetaState.AuthAmbiguous => ApplicationState.AuthenticateAmbiguous,
        MetaState.CantAuthenticateByGc => ApplicationState.CantAuthenticateByGc,
        _ => ApplicationState.ConnectingToMeta,
    };

    public override void Update(TimeData timeData)
    {
        Services.Meta.Update(timeData);
        if (Services.Meta.State == MetaState.ObsoleteClientVersion) SetNewState(Factory.CreateVersionIsObsoleteState());
        else if (Services.Meta.State == MetaState.Connected) SetNewState(Factory.CreateIdleState());
    }
}
