using Nexarch.Common;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Session.Preferences;
using Tharn.Common.Logger;

namespace Session.Models;

/// <summary>What a sign-in has to go by.</summary>
/// <param name="ShowGcNotification">The player should hear that the device's game service does not work.</param>
public readonly record struct FactorsData(Factors Factors, string? SocialName, bool ShowGcNotification, bool NativeAuthWasCanceled);

/// <summary>Gathers by what this device can prove who the player is.</summary>
/// <param name="platform">Null on devices without a game service.</param>
public sealed class FactorProvider(ISignInData preferences, IPlatformSignIn? platform)
{
    private bool _isSigningOut;

    /// <summary>The device's game service waits for the player, who may take his time.</summary>
    public bool AsksPlayer { get; private set; }

    public bool IsInitialized => platform?.IsInitialized ?? true;

    /// <param name="refreshToken">The last native token had run out.</param>
    /// <param name="withoutNativeTokens">The player has declined already.</param>
    public async Task<FactorsData> GetFactorsAsync(bool refreshToken, bool withoutNativeTokens)
    {
        PlatformUser? user = null;
        var (showNotification, wasCanceled) = (false, false);
        if (platform is not null && preferences.PreferredToken != PreferredToken.InstallToken && !withoutNativeTokens)
        {
            try
            {
                user = platform.CurrentUser switch
                {
                    null => await AskPlayer(platform),
                    { IdToken: not null } known when !refreshToken => known,
                    _ => await platform.Refresh(),
                };
            }
            catch (Exception exception) when (exception is UserCanceledException or AuthException { ErrorCode: AuthException.NeedsPlayer })
            {
                (showNotification, wasCanceled) = (exception is AuthException, true);
            }

            UpdatePreferredToken(user);
        }

        var factors = new Factors();
        if (preferences.InstallToken.Length > 0 && preferences.PreferredToken != PreferredToken.NativeToken)
            factors.InstallToken = Option.Some(new InstallToken(preferences.InstallToken));

        if (user?.IdToken is { } idToken) factors.GoogleIdToken = Option.Some(new GoogleIdToken(idToken));
        return new FactorsData(factors, user?.DisplayName, showNotification, wasCanceled);
    }

    public void SetPreferredFactor(PreferredToken token) => preferences.PreferredToken = token;

    /// <summary>The first token that the backend gives is the one for good: whoever replaced it would lose the player.</summary>
    public void TryToSetPersistentInstallToken(Option<InstallToken> token)
    {
        if (preferences.InstallToken.Length > 0) return;
        if (token.TryGetValue(out var given)) preferences.InstallToken = given.Value;
        else Log.Error("InstallToken is empty");
    }

    public async void NativeSignOut()
    {
        if (_isSigningOut) return;
        _isSigningOut = true;
        try
        {
            if (platform is not null) await platform.SignOut();
        }
        catch (Exception exception)
        {
            if (exception is not AuthException { ErrorCode: AuthException.NotSignedIn }) Log.Exception(exception);
        }

        _isSigningOut = false;
        preferences.InitialSignOut = true;
    }

    private async Task<PlatformUser> AskPlayer(IPlatformSignIn service)
    {
        AsksPlayer = true;
        try
        {
            return await service.SignIn();
        }
        finally
        {
            AsksPlayer = false;
        }
    }

    /// <summary>A choice between two tokens holds only for the account that it was made with.</summary>
    private void UpdatePreferredToken(PlatformUser? user)
    {
        var id = user?.PlayerId ?? "";
        if (id.Length > 0 && id == preferences.LastUsedNativeId) return;
        preferences.PreferredToken = PreferredToken.Empty;
        preferences.LastUsedNativeId = id;
        Log.Info($"[FactorsProvider] Preferred token has been reset because we have {(user is null ? "no" : "new")} native factor!");
    }
}
