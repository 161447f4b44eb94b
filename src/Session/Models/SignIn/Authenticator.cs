/*
 * Turns what FactorProvider gathers into a signed-in player and holds the outcome for others to
 * read. Authenticate makes one pass: Try collects the factors and asks the backend, a second time
 * with a refreshed native token if the first had expired, and Take turns the answer into the next
 * State and remembers the player in the preferences. Exceptions on the way are logged and become a
 * State too. SignOut forgets the player and lets the next pass use the native service again.
 */
using System.Globalization;
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Protocol;
using Session.Analytics;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Session.Models;

public enum AuthenticationState
{
    /// <summary>
    /// The state at first and after signing out, but also after a refusal or an exception that is
    /// no NexarchException.
    /// </summary>
    NotAuthenticated = 0,
    Authenticating = 1,
    /// <summary>
    /// Several players fit the factors; PlayerAmbiguous lists them.
    /// </summary>
    Ambiguous = 2,
    Authenticated = 3,

    /// <summary>The backend did not answer, or not well.</summary>
    MetaFailed = 4,
}

/// <summary>Signs the player in, and keeps as whom.</summary>
/// <param name="playerName">What a new player wants to be called; empty if he has not said.</param>
public sealed class Authenticator(
    IMetaContext context, FactorProvider factors, ISignInData preferences, IAnalyticsService? analytics, string playerName)
{
    /// <summary>
    /// Set when the player cancels the native sign-in in a pass without offerNativeAuthOnce. Later
    /// passes then skip the game service until SignOut clears it.
    /// </summary>
    private bool _withoutNativeTokens;

    /// <summary>Where and in which language messages reach the player; null where none do.</summary>
    public Func<ProfileAttributes?> DescribeDevice { get; init; } = static () => null;

    public AuthenticationState State
    {
        get;
        private set
        {
            // Logged before the assignment, while the field still has the old value.
            Log.Info($"[Authenticator] {field} to {value}");
            field = value;
        }
    }

    /// <summary>
    /// Replaced only by the next ambiguous answer, so it has meaning only while State is Ambiguous.
    /// </summary>
    public IReadOnlyCollection<AuthResult.Player> PlayerAmbiguous { get; private set; } = [];

    /// <summary>
    /// The display name from the native service; null when the last accepted factors came without a
    /// native user.
    /// </summary>
    public string? SocialName { get; private set; }

    /// <summary>Empty before the first sign-in.</summary>
    public string PlayerId { get; private set; } = "";

    /// <summary>The player should hear that the device's game service does not work.</summary>
    public bool ShowGcNotification { get; private set; }

    public bool IsNewUser { get; private set; }

    public bool IsInitialized => factors.IsInitialized;

    /// <inheritdoc cref="FactorProvider.AsksPlayer"/>
    public bool AsksPlayer => factors.AsksPlayer;

    /// <summary>One pass, at whose end there is another <see cref="State"/>. It never fails.</summary>
    /// <param name="offerNativeAuthOnce">Whoever declines the device's game service is not asked again.</param>
    public async Task Authenticate(bool offerNativeAuthOnce)
    {
        Log.Info($"[Authenticator] Authenticate with offerNativeAuthOnce = {offerNativeAuthOnce}");
        // A second call returns at once: it does not wait for the running pass and leaves State as
        // it is.
        if (State == AuthenticationState.Authenticating)
        {
            Log.Error("Authentication in progress");
            return;
        }

        State = AuthenticationState.Authenticating;
        try
        {
            var result = await Try(offerNativeAuthOnce, false);
            // Tried again only once: if the refreshed token is refused too, Take ends the pass as
            // NotAuthenticated.
            if (result is AuthResult.BadFactors { Expired.GoogleIdToken.IsExists: true })
            {
                Log.Info("[Authenticator] Native token is expired");
                result = await Try(offerNativeAuthOnce, true);
            }

            State = Take(result);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            State = exception is NexarchException ? AuthenticationState.MetaFailed : AuthenticationState.NotAuthenticated;
        }
    }

    public void SetPreferredToken(PreferredToken token) => factors.SetPreferredFactor(token);

    public void SignOut()
    {
        (_withoutNativeTokens, IsNewUser, PlayerId, SocialName) = (false, false, "", null);
        // Runs on without being awaited, so State changes below even if the game service has not
        // finished signing out.
        factors.NativeSignOut();
        State = AuthenticationState.NotAuthenticated;
    }

    private async Task<IAuthResult> Try(bool offerNativeAuthOnce, bool refreshToken)
    {
        Report(AppLaunchFunnelEvent.GetAuthFactors);
        IsNewUser = false;
        var data = await factors.GetFactorsAsync(refreshToken, _withoutNativeTokens);
        ShowGcNotification = data.ShowGcNotification;
        // With offerNativeAuthOnce the refusal goes into the preferences, otherwise only into this
        // object. GetFactorsAsync has just reset the preferred token because there was no native
        // user, so this must come after it to last.
        if (data.NativeAuthWasCanceled && offerNativeAuthOnce) SetPreferredToken(PreferredToken.InstallToken);
        else if (data.NativeAuthWasCanceled) _withoutNativeTokens = true;
        Log.Info($"[Authenticator] Authenticate by {data.Factors}");
        Report(AppLaunchFunnelEvent.Authenticating);
        // The name from the native service goes before the one the player typed. The request is
        // also sent when no factor was found.
        var result = await context.Auth(data.Factors, data.SocialName ?? playerName, DescribeDevice());
        Report(AppLaunchFunnelEvent.GotAuthResponse);
        // Refused factors leave the earlier name in place.
        if (result is not AuthResult.BadFactors) SocialName = data.SocialName;
        return result;

        void Report(AppLaunchFunnelEvent step) => analytics?.SendAppLaunchFunnelEvent(
            step, preferences.AuthOnStartMode, ("offerNativeAuthOnce", offerNativeAuthOnce.ToString()));
    }

    private AuthenticationState Take(IAuthResult result)
    {
        switch (result)
        {
            case AuthResult.Authenticated signedIn:
                Take(signedIn);
                return AuthenticationState.Authenticated;
            case AuthResult.Ambiguous several:
                PlayerAmbiguous = several.Players;
                return AuthenticationState.Ambiguous;
            default:
                Log.Error($"{result}");
                return AuthenticationState.NotAuthenticated;
        }
    }

    private void Take(AuthResult.Authenticated signedIn)
    {
        PlayerId = signedIn.PlayerId.Value;
        // An answer without this attribute counts as a known player.
        IsNewUser = signedIn.Transaction.Attributes.GetBool(TharnAuthParameters.ProfileCreatedTransactionAttr, false);
        var registered = signedIn.PlayerSnapshot.Profile.RegisteredAt.UtcDateTime.ToString(CultureInfo.InvariantCulture);
        // Has to be compared before the stored id is overwritten below. Stored "A" and now "B"
        // sends the event; nothing stored, or "B" again, sends none.
        if (preferences.LastUsedPlayerId is { Length: > 0 } last && last != PlayerId)
        {
            analytics?.SendEvent("restore_progress", new Dictionary<string, object>
            {
                ["server_id_old"] = last, ["server_id_new"] = PlayerId,
                ["server_reg_date_old"] = preferences.LastPlayerIdRegisteredDate, ["server_reg_date_new"] = registered,
            });
        }

        (preferences.LastUsedPlayerId, preferences.LastPlayerIdRegisteredDate) = (PlayerId, registered);
        Log.Info($"[Authenticator] Authenticated as {PlayerId}");
        // Offered on each sign-in that brings one, but FactorProvider keeps it only if none is
        // stored yet.
        if (signedIn.Unused.InstallToken.IsExists) factors.TryToSetPersistentInstallToken(signedIn.Unused.InstallToken);
    }
}
