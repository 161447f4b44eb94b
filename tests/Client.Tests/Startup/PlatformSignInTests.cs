using Client.Startup;
using Client.Testing;
using Engine;
using VX.Auth;
using VX.NativeServices;

namespace Client.Tests;

public sealed class PlatformSignInTests
{
    /// <summary>The player has to hear of a service that does not work, and plays all the same.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("""{"success":false,"error":{"code":7,"message":"no network"}}""")]
    [InlineData("""{"success":false,"error":{"code":12501,"message":"closed"}}""")]
    public void AServiceThatFailsOrIsSilentHoldsNobodyUp(string? answer)
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        using var bridge = new LocalBridge(runtime.MainThread);
        bridge.Add("com.velmora.auth.gpgs.GoogleServicesUtils", new JavaClass
        {
            { "isSignedIn", _ => true },
            { "signIn", arguments => bridge.Post(() =>
                {
                    if (answer is not null) ((IJavaCallback)arguments[1]!).Invoke(answer);
                }) },
        });
        using var services = new JniDispatcher(bridge);
        var signIn = new PlatformSignIn(new Auth(services), new ScriptedSheet())
        {
            Patience = answer is null ? TimeSpan.FromSeconds(0.2) : TimeSpan.FromMinutes(1),
        };
        var request = signIn.Refresh();
        Waiting.Until(() => request.IsCompleted && (answer is not null || signIn.IsInitialized), () => runtime.Step(0.01));
        var error = request.Exception!.InnerException!;
        Assert.True(answer?.Contains("12501") == true
            ? error is Session.Models.UserCanceledException
            : error is Session.Models.AuthException { ErrorCode: Session.Models.AuthException.NeedsPlayer });
        Assert.Null(signIn.CurrentUser);
        Assert.Equal(answer is null, signIn.IsInitialized);
    }
}
