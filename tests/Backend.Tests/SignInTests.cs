using System.Buffers.Text;
using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using Nexarch.Common;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.TestGame;

namespace Backend.Tests;

public sealed class SignInTests : IDisposable
{
    private readonly ECDsa _key = ECDsa.Create(ECCurve.NamedCurves.nistP256);

    public void Dispose() => _key.Dispose();

    [Fact]
    public async Task ALostInstallationIsFoundAgainByItsAccount()
    {
        await using var backend = new TestBackend(change: settings => settings with { AccountKey = _key.ExportSubjectPublicKeyInfo() });
        using var client = backend.Connect();
        var first = await SignIn(client, client.Token, Sign("ann"));
        await client.Execute(new BuyCommand("sword"));
        using var later = backend.Connect();
        var again = await SignIn(later, "", Sign("ann"));
        Assert.Equal(first.PlayerId, again.PlayerId);
        Assert.Single(again.PlayerSnapshot.Inventory.Items);

        // The installation has a token of its own now, and needs no account any more.
        using var without = backend.Connect();
        Assert.Equal(first.PlayerId, (await without.SignIn(again.Unused.InstallToken.Value.Value)).PlayerId);
    }

    /// <summary>Elsewhere anybody may come without a token, and is somebody new.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task OnHisOwnMachineAPlayerWhoHasLostHisTokenPlaysOn(bool isOwn)
    {
        await using var backend = new TestBackend(change: settings => settings with
        { AccountKey = _key.ExportSubjectPublicKeyInfo(), BelongsToPlayer = isOwn });
        using var earlier = backend.Connect();
        await earlier.SignIn(new string('a', 64));
        using var client = backend.Connect();
        var player = (await client.SignIn(new string('b', 64))).PlayerId;
        await client.Execute(new BuyCommand("sword"));
        await backend.Restart();

        using var without = backend.Connect();
        var found = await SignIn(without, "", null);
        Assert.Equal(isOwn, player == found.PlayerId);
        // He may give himself an account at the same moment.
        using var named = backend.Connect();
        Assert.Equal(isOwn, player == (await SignIn(named, "", Sign("ann"))).PlayerId);
    }

    /// <summary>Public authorities let others sign for them, of whom no client has heard.</summary>
    [Fact]
    public async Task WhoTrustsAnAuthorityReachesABackendThatItKnowsByOthers()
    {
        using var database = new TestDatabase();
        // No certificate may outlive the one that signed it.
        var now = DateTimeOffset.UtcNow;
        using var root = Certify("Root", null);
        using var middle = Certify("Middle", root);
        using var server = Certify("localhost", middle);
        await using var host = BackendHost.Start(new BackendSettings
        {
            Game = TestBackend.Game,
            Database = database.Address,
            Clients = new(IPAddress.Loopback, 0, () => server) { Intermediates = [middle] },
        });
        await host.Ready;
        using var client = new TestClient(new GatewayTlsConnectionFactory(
            "localhost", host.ClientPort, TimeSpan.FromSeconds(10), trustedRoots: [root]));
        await client.SignIn();

        X509Certificate2 Certify(string name, X509Certificate2? issuer)
        {
            using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
            var request = new CertificateRequest($"CN={name}", key, HashAlgorithmName.SHA256);
            var names = new SubjectAlternativeNameBuilder();
            names.AddDnsName(name);
            request.CertificateExtensions.Add(name == "localhost"
                ? names.Build()
                : new X509BasicConstraintsExtension(true, false, 0, true));
            if (issuer is null) return request.CreateSelfSigned(now.AddDays(-1), now.AddDays(30));
            using var signed = request.Create(issuer, now.AddHours(-1), now.AddDays(20), RandomNumberGenerator.GetBytes(8));
            return signed.CopyWithPrivateKey(key);
        }
    }

    [Fact]
    public async Task WhoeverHasTwoPlayersIsAskedAndTheChoiceHolds()
    {
        await using var backend = new TestBackend(change: settings => settings with { AccountKey = _key.ExportSubjectPublicKeyInfo() });
        using var installation = backend.Connect();
        var (local, token) = (await installation.SignIn(), installation.Token);
        using var elsewhere = backend.Connect();
        var known = await SignIn(elsewhere, "", Sign("bram"));

        using var client = backend.Connect();
        var both = Assert.IsType<AuthResult.Ambiguous>(await Ask(client, token, Sign("bram")));
        Assert.Equal([(local.PlayerId, true, false), (known.PlayerId, false, true)], both.Players.Select(player =>
            (player.PlayerId, player.Used.InstallToken.IsExists, player.Used.GoogleIdToken.IsExists)));
        Assert.Equal(known.PlayerId, (await SignIn(client, "", Sign("bram"))).PlayerId);

        // A player with an account does not get another's who sits down at the same machine.
        Assert.IsType<AuthResult.Ambiguous>(await Ask(
            client, (await SignIn(client, "", Sign("bram"))).Unused.InstallToken.Value.Value, Sign("cleo")));
    }

    [Fact]
    public async Task NobodySignsInByAnAccountWithoutAProof()
    {
        await using var backend = new TestBackend(change: settings => settings with { AccountKey = _key.ExportSubjectPublicKeyInfo() });
        using var client = backend.Connect();
        await SignIn(client, "", Sign("ann"));
        using var stranger = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var good = Sign("ann").Split('.');
        foreach (var forged in (string[])
            [
                Sign("ann", key: stranger), $"{good[0]}.{good[1]}.",
                $"{good[0]}.{Encode("""{"sub":"ann","exp":99999999999}""")}.{good[2]}", "ann", new('.', 5000),
            ])
        {
            var refused = Assert.IsType<AuthResult.BadFactors>(await Ask(client, "", forged));
            Assert.Equal((true, false), (refused.Invalid.GoogleIdToken.IsExists, refused.Expired.GoogleIdToken.IsExists));
        }

        Assert.True(Assert.IsType<AuthResult.BadFactors>(await Ask(client, "", Sign("ann", seconds: -1))).Expired.GoogleIdToken.IsExists);
        await using var careful = new TestBackend();
        using var other = careful.Connect();
        Assert.IsType<AuthResult.BadFactors>(await Ask(other, "", Sign("ann")));
    }

    private static string Encode(string text) => Base64Url.EncodeToString(Encoding.UTF8.GetBytes(text));

    private static async Task<AuthResult.Authenticated> SignIn(TestClient client, string token, string? proof) =>
        Assert.IsType<AuthResult.Authenticated>(await Ask(client, token, proof));

    private static async Task<IAuthResult> Ask(TestClient client, string token, string? proof)
    {
        if (!client.IsConnected) await client.Connect();
        var factors = new Factors
        {
            InstallToken = token.Length == 0 ? default : Option.Some(new InstallToken(token)),
            GoogleIdToken = proof is null ? default : Option.Some(new GoogleIdToken(proof)),
        };
        return await TestClient.Wait(client.Api.AuthF(factors, null, null, bindDisabled: false));
    }

    private string Sign(string account, int seconds = 3600, ECDsa? key = null)
    {
        var text = Encode("""{"alg":"ES256"}""") + "."
            + Encode($$"""{"sub":"{{account}}","exp":{{DateTimeOffset.UtcNow.ToUnixTimeSeconds() + seconds}}}""");
        return $"{text}.{Base64Url.EncodeToString((key ?? _key).SignData(Encoding.ASCII.GetBytes(text), HashAlgorithmName.SHA256))}";
    }
}
