using System.Diagnostics;
using Session.Models;
using Tharn.Common.Logger;
using VX.Auth;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>
/// Signs in with the device's game service. The player may think as long as he wants; a service that fails or stays silent costs him a
/// notice, and not the game.
/// </summary>
public sealed class PlatformSignIn(Auth auth, ISheet sheet) : IPlatformSignIn
{
    private readonly Stopwatch _sinceStart = Stopwatch.StartNew();

    /// <summary>How long the service may stay silent while it does not ask the player.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(10);

    public bool IsInitialized => auth.IsInitialized || _sinceStart.Elapsed > Patience;

    public PlatformUser? CurrentUser => auth.IsInitialized && auth.IsSignedIn() ? Describe() : null;

    public Task<PlatformUser> SignIn() => Ask(answered => auth.SignIn([.. Auth.ScopeGamesLite, .. Auth.ScopeDefault], answered));

    public Task<PlatformUser> Refresh() => Ask(auth.SilentSignIn);

    public Task SignOut()
    {
        var done = new TaskCompletionSource();
        auth.SignOut(error =>
        {
            if (error is null) done.TrySetResult();
            else done.TrySetException(error);
        });
        return done.Task.WaitAsync(Patience);
    }

    private async Task<PlatformUser> Ask(Action<Action<LocalUser, VX.Auth.AuthException?>> ask)
    {
        var answer = new TaskCompletionSource<VX.Auth.AuthException?>();
        try
        {
            ask((_, error) => answer.TrySetResult(error));
            if (await sheet.Await(answer.Task, Patience) is { } error) throw error;
            return Describe();
        }
        catch (VX.Auth.UserCanceledException)
        {
            throw new Session.Models.UserCanceledException();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            throw new Session.Models.AuthException(Session.Models.AuthException.NeedsPlayer, exception.Message);
        }
    }

    private PlatformUser Describe() =>
        new(auth.CurrentUser.PlayerId ?? "", auth.CurrentUser.DisplayName ?? "", auth.CurrentUser.GpgsCredentials.IdToken);
}
