/*
 * Checks signing in, the user's data and the expiry of tokens. Start brings up an Auth and Ask
 * signs in with it; both return only after the callback or the initialization has come. Accounts
 * come either from LocalAccounts, which keeps them in a folder, or from a JavaClass put under
 * ClassName, whose signIn hands a prepared JSON text to the callback.
 */
using System.Text.Json.Nodes;
using VX.Auth;
using VX.NativeServices;

namespace Device.Tests;

public sealed class SignInTests() : DeviceFixture(0)
{
    private const string ClassName = "com.velmora.auth.gpgs.GoogleServicesUtils";

    [Fact]
    public void WhoHasSignedInOnceIsKnownAtTheNextStart()
    {
        using var folder = new TemporaryFolder();
        using var accounts = new LocalAccounts(Bridge, Sheet, folder.Path, key => key);
        accounts.AddTo(Bridge);
        var first = Start();
        Assert.False(first.IsSignedIn());
        Sheet.Typed = " Ann ";
        Assert.Null(Ask(first));
        // The typed name loses the spaces around it, and the token has the usual three parts
        // divided by dots.
        Assert.Equal(("Ann", 3), (first.CurrentUser.DisplayName, first.CurrentUser.GpgsCredentials.IdToken!.Split('.').Length));
        Assert.True(GpgsIdTokenData.From(first.CurrentUser.GpgsCredentials)!.Value.Expired > DateTime.UtcNow);

        // A second bridge, dispatcher and account store over the same folder play the next start
        // of the game. What the second Auth knows of the first user can thus come only from the
        // folder.
        using var bridge = new LocalBridge(Runtime.MainThread);
        using var services = new JniDispatcher(bridge);
        using var stored = new LocalAccounts(bridge, Sheet, folder.Path, key => key);
        stored.AddTo(bridge);
        Assert.Equal(accounts.PublicKey, stored.PublicKey);
        var again = new Auth(services);
        // Initialize alone has to bring the user back; SignIn is not called before the comparison.
        again.Initialize();
        Until(() => again.IsInitialized);
        Assert.Equal((first.CurrentUser.PlayerId, first.CurrentUser.InstallId[0]),
            (again.CurrentUser.PlayerId, again.CurrentUser.InstallId[0]));
        var isOut = false;
        // A null error means that signing out worked. After that the user's name must be gone as
        // well.
        again.SignOut(error => isOut = error is null);
        Until(() => isOut);
        Assert.Equal((false, null), (again.IsSignedIn(), again.CurrentUser.Name));
        // The person has no answer left and closes the sheet.
        Assert.IsType<UserCanceledException>(Ask(again));
    }

    [Theory]
    [InlineData("""{"success":true,"user":{"playerId":"7"}}""", null)]
    [InlineData("""{"success":false,"error":{"code":12501,"message":"x"}}""", "Code -2: Operation was canceled by user")]
    [InlineData("""{"success":false,"error":{"code":7,"message":"no network"}}""", "Code 7: no network")]
    [InlineData("""{"success":false}""", "Code -1: Unknown error")]
    [InlineData("""{"success":true}""", "Code -1: Unknown error")]
    [InlineData("no record", "Code -3: Json parsing error")]
    public void EveryAnswerReachesWhoAsked(string answer, string? error)
    {
        // The callback is the second argument. Code 12501 is turned into -2, a cancellation, while
        // 7 keeps its code and message. A record that lacks its user or its error gives -1, and
        // text that is no JSON gives -3.
        Bridge.Add(ClassName,
            new JavaClass { { "signIn", arguments => Bridge.Post(() => ((IJavaCallback)arguments[1]!).Invoke(answer)) } });
        Assert.Equal(error, Ask(new Auth(Services))?.Message);
    }

    [Theory]
    [InlineData("""{"success":true,"user":{"credentials":{"idToken":"new"}}}""", "new")]
    [InlineData("""{"success":true,"user":{"credentials":{}}}""", "GPGS credentials is empty")]
    [InlineData("""{"success":false,"error":{"code":7,"message":"no network"}}""", "Code 7: no network")]
    public void ATokenThatRunsOutIsReplacedWithoutAQuestion(string answer, string expected)
    {
        var isSilent = false;
        Bridge.Add(ClassName, new JavaClass
        {
            {
                "signIn", arguments =>
                {
                    // The third argument tells whether the player may be left alone; a renewal has
                    // to pass true.
                    isSilent = (bool)arguments[2]!;
                    Bridge.Post(() => ((IJavaCallback)arguments[1]!).Invoke(answer));
                }
            },
        });
        var auth = new Auth(Services);
        // The old token is bound first, so "new" can only come from the answer. A success without
        // a token counts as a failure and leads to the error callback.
        auth.CurrentUser.BindData((JsonObject)JsonNode.Parse("""{"credentials":{"idToken":"old"}}""")!);
        string? told = null;
        LocalUser.GpgsCredentialsData.Update(auth, credentials => told = credentials.IdToken, error => told = error.Message);
        Until(() => told is not null);
        Assert.Equal((expected, true), (told, isSilent));
    }

    [Fact]
    public void AnAnswerChangesOnlyWhatItNames()
    {
        var user = new LocalUser();
        var changes = 0;
        // Bound before the handler is attached, so this first change is not counted.
        user.BindData((JsonObject)JsonNode.Parse("""{"id":"1","name":"Ann","credentials":{"idToken":"t"}}""")!);
        user.DataChanged += () => changes++;
        // A name given as null is cleared, whereas the id and the credentials, which are not
        // mentioned, stay. A photo that is no address does not throw. All this raises DataChanged
        // once, and the same id bound again raises nothing, so the count ends at 1.
        user.BindData((JsonObject)JsonNode.Parse("""{"name":null,"photo":"no address"}""")!);
        user.BindData(new JsonObject { ["id"] = "1" });
        Assert.Equal(("1", null, "t", 1), (user.SocialId, user.Name, user.GpgsCredentials.IdToken, changes));
    }

    /// <summary>
    /// The end is counted in seconds from the Unix epoch, so 86400 is one day after it. The other
    /// two texts give the epoch itself instead of an exception, which makes such a token one that
    /// has run out.
    /// </summary>
    [Theory]
    [InlineData("a.eyJleHAiOjg2NDAwfQ.c", 86400)]
    [InlineData("a.e30.c", 0)]
    [InlineData("no token", 0)]
    public void ATokenSaysWhenItEnds(string token, int seconds) =>
        Assert.Equal(DateTime.UnixEpoch.AddSeconds(seconds), GpgsIdTokenData.From(new(IdToken: token))!.Value.Expired);

    private Auth Start()
    {
        var auth = new Auth(Services);
        auth.Initialize();
        Until(() => auth.IsInitialized);
        return auth;
    }

    /// <summary>
    /// Returns the error, or null if signing in worked. The flag is needed because null alone could
    /// not tell a success from an answer that is still to come.
    /// </summary>
    private AuthException? Ask(Auth auth)
    {
        (bool IsAnswered, AuthException? Error) answer = default;
        auth.SignIn(Auth.ScopeDefault, (_, error) => answer = (true, error));
        Until(() => answer.IsAnswered);
        return answer.Error;
    }
}
