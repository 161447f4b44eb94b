using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Session.Analytics;
using Session.Preferences;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>Signs the player in, trying again every second.</summary>
/// <param name="catalog">The one that the player is signed in with.</param>
public sealed class AuthMetaState(MetaModel model, ICatalog catalog) : MetaModelStateBase(model)
{
    private const double RetryDelay = 1;

    private double _nextTry = double.NegativeInfinity;

    public override MetaState State => MetaState.Connecting;

    public override void Update(TimeData timeData)
    {
        var authenticator = Services.Authenticator;
        if (!authenticator.IsInitialized) return;
        if (Services.Preferences is { InitialSignOut: false, AuthOnStartMode: AuthOnStartMode.WithNative })
        {
            authenticator.SignOut();
            return;
        }

        var isFirst = double.IsNegativeInfinity(_nextTry);
        var now = timeData.UnscaledRealTimeSinceStartUp;
        if (authenticator.State == AuthenticationState.Authenticating) return;
        if (!Services.Context.IsConnected)
        {
            SetNewState(new ConnectingMetaState(Model));
        }
        else if (isFirst
            || (now > _nextTry && authenticator.State is AuthenticationState.NotAuthenticated or AuthenticationState.MetaFailed))
        {
            _nextTry = now + RetryDelay;
            _ = authenticator.Authenticate(catalog.Settings.GetBool("offer_native_auth_once", true));
        }
        else if (authenticator.State == AuthenticationState.Ambiguous)
        {
            SetNewState(new AmbiguousAuthenticationMetaState(Model, catalog));
        }
        else if (authenticator.State == AuthenticationState.Authenticated)
        {
            Services.Report(AppLaunchFunnelEvent.Authenticated);
            SetNewState(authenticator.ShowGcNotification ? new CantAuthenticateByGc(Model) : new ConnectedMetaState(Model));
        }
    }
}

/// <summary>The device's factors belong to several players, and somebody has to choose.</summary>
public sealed class AmbiguousAuthenticationMetaState(MetaModel model, ICatalog catalog) : MetaModelStateBase(model)
{
    public override MetaState State => MetaState.AuthAmbiguous;

    public override IReadOnlyCollection<AuthResult.Player> PlayerAmbiguous => Services.Authenticator.PlayerAmbiguous;

    /// <summary>The choice was made.</summary>
    public void Continue() => SetNewState(new AuthMetaState(Model, catalog));
}

/// <summary>The player is signed in, but should first hear that the device's game service does not work.</summary>
public sealed class CantAuthenticateByGc(MetaModel model) : MetaModelStateBase(model)
{
    public override MetaState State => MetaState.CantAuthenticateByGc;

    public void Continue() => SetNewState(new ConnectedMetaState(Model));
}

/// <summary>The backend wants a newer client. There is no way on.</summary>
public sealed class ObsoleteClientState(MetaModel model) : MetaModelStateBase(model)
{
    public override MetaState State => MetaState.ObsoleteClientVersion;
}
