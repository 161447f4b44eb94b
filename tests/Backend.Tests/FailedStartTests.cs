using System.Net;
using System.Net.Sockets;
using Backend.Clients;
using Backend.Operators;

namespace Backend.Tests;

/// <summary>What another program has, or another backend, is noticed before anything is changed.</summary>
public sealed class FailedStartTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();

    private string Socket => OperatorSocket.FileIn(_folder.Path);

    public void Dispose() => _folder.Dispose();

    /// <summary>The certificate has the names of the start that made it, which may be the next one's.</summary>
    [Fact]
    public async Task WithoutItsPortThereIsNoCertificate()
    {
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        Assert.Contains("Can't listen", await Fail(((IPEndPoint)other.LocalEndpoint).Port));
    }

    /// <summary>Such as one of an earlier version, which has not locked its database.</summary>
    [Fact]
    public async Task TheFolderOfABackendThatRunsIsLeftAlone()
    {
        using var other = OperatorSocket.Listen(Socket);
        Assert.Contains("Another backend runs in this folder", await Fail(port: 0));
    }

    private async Task<string> Fail(int port)
    {
        var database = _folder["backend.db"];
        await using var host = BackendHost.Start(new BackendSettings
        {
            Game = TestBackend.Game,
            Database = database,
            OperatorSocket = Socket,
            Clients = new(IPAddress.Loopback, port, () => Certificates.LoadOrCreate(_folder.Path)),
        });
        var failure = await Assert.ThrowsAsync<IOException>(() => host.Ready);
        Assert.False(File.Exists(database) || File.Exists(Certificates.FileIn(_folder.Path)));
        return failure.Message;
    }
}
