using System.Net;
using System.Net.Sockets;
using System.Text;
using Server.Tool;

namespace Match.Tests.Server;

public sealed class AutoServerTests : IDisposable
{
    private readonly AutoServer _server = new("Test", "own.example") { Patience = Waiting.Patience };

    public AutoServerTests()
    {
        _server.Start(IPAddress.Loopback, 0, 0);
        _server.AddHandler("/now", path => "now", isQueued: false);
        _server.AddHandler("/later?x=1", path => path);
        _server.AddHandler("/broken", _ => throw new InvalidOperationException("Oh."), isQueued: false);
        _server.AddHandler("/end", _ => "the end", isQueued: false, method: AutoServer.RequestMethod.Post);
        _server.AddHandler("/empty", _ => "", isQueued: false);
    }

    public void Dispose() => _server.Stop();

    [Theory]
    [InlineData("GET /welcome HTTP/1.0\r\n\r\n", 200, "Welcome")]
    [InlineData("GET /now\nHost: localhost:80\n\n", 200, "now")]
    [InlineData("GET /now\r\nHost: own.example\r\nOrigin: http://own.example\r\n\r\n", 200, "now")]
    [InlineData("GET /now\r\nhost: evil.example\r\n\r\n", 403, "")]
    [InlineData("POST /end\r\nHost: 127.0.0.1\r\nOrigin: http://evil.example\r\n\r\n", 403, "")]
    [InlineData("POST /end\r\nHost: 127.0.0.1\r\nOrigin: null\r\n\r\n", 403, "")]
    [InlineData("POST /end\r\nOrigin: http://evil.example\r\n\r\n", 403, "")]
    [InlineData("POST /end HTTP/1.0\r\nContent-Length: 2\r\n\r\nab", 200, "the end")]
    [InlineData("GET /end HTTP/1.0\r\n\r\n", 405, "This changes something.")]
    [InlineData("GET /empty HTTP/1.1\r\n\r\n", 200, "")]
    [InlineData("GET /now?x HTTP/1.0\r\n\r\n", 404, "Page not found!")]
    [InlineData("GET /broken HTTP/1.0\r\n\r\n", 500, "Internal server error\nSystem.InvalidOperationException: Oh.")]
    [InlineData("POST /now HTTP/1.0\r\n\r\n", 400, null)]
    [InlineData("get /now HTTP/1.0\r\n\r\n", 400, null)]
    [InlineData("GET\r\n\r\n", 400, null)]
    [InlineData("\r\n\r\n", 400, null)]
    public async Task EveryRequestGetsItsAnswer(string request, int status, string? body)
    {
        var answer = await Ask(request);
        Assert.StartsWith($"HTTP/1.0 {status} OK\r\nX-Server-Name: Test\r\nX-Session: {_server.Session}\r\n", answer);
        var parts = answer.Split("\r\n\r\n", 2);
        Assert.Equal(body is not null, parts[0].Contains("Content-Length: "));
        Assert.StartsWith(body ?? "", parts[1]);
    }

    [Fact]
    public async Task HeadersWithoutEndAndSilentVisitorsDoNoHarm()
    {
        using var silent = await Connect();
        Assert.StartsWith("HTTP/1.0 400 OK", await Ask("GET /" + new string('x', 20000)));
        var inPieces = await Connect();
        foreach (var piece in (string[])["GET /n", "ow HTTP/1.0\r", "\n\r", "\n"])
        {
            await inPieces.SendAsync(Encoding.UTF8.GetBytes(piece));
            await Task.Delay(5);
        }

        Assert.EndsWith("now", await Read(inPieces));
    }

    [Fact]
    public async Task AQueuedHandlerRunsOnTheThreadThatCalls()
    {
        var answer = Ask("GET /later?x=1 HTTP/1.0\r\n\r\n");
        await Task.Delay(50);
        Assert.False(answer.IsCompleted);
        await Waiting.UntilAsync(() => answer.IsCompleted, _server.HandleRequestSynchronously);
        Assert.EndsWith("/later?x=1", await answer);
    }

    [Fact]
    public void ATakenPortLeavesTheServerWithoutOne()
    {
        var other = new AutoServer("Other");
        other.Start(IPAddress.Loopback, _server.Port, _server.Port);
        Assert.Equal(0, other.Port);
        other.Stop();
    }

    [Fact]
    public async Task AfterTheStopNobodyWaits()
    {
        var waiting = await Connect();
        await waiting.SendAsync("GET /later?x=1 HTTP/1.0\r\n\r\n"u8.ToArray());
        var port = _server.Port;
        _server.Stop();
        Assert.Equal("", await Read(waiting));
        using var late = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await Assert.ThrowsAsync<SocketException>(() => late.ConnectAsync(IPAddress.Loopback, port));
    }

    [Theory]
    [InlineData("A.JPEG", "image/jpeg")]
    [InlineData("a.tar", "application/octet-stream")]
    [InlineData("a", "application/octet-stream")]
    public void MediaTypesGoByTheEnding(string file, string type) => Assert.Equal(type, AutoServer.GuessMime(file));

    private static async Task<string> Read(Socket connection)
    {
        using (connection)
        {
            var text = new StringBuilder();
            var buffer = new byte[4096];
            try
            {
                for (int length; (length = await connection.ReceiveAsync(buffer)) > 0;)
                    text.Append(Encoding.UTF8.GetString(buffer, 0, length));
            }
            catch (SocketException)
            {
                // The other side hung up on what it did not read.
            }

            return text.ToString();
        }
    }

    private async Task<string> Ask(string request)
    {
        var connection = await Connect();
        await connection.SendAsync(Encoding.UTF8.GetBytes(request));
        return await Read(connection);
    }

    private async Task<Socket> Connect()
    {
        var connection = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await connection.ConnectAsync(IPAddress.Loopback, _server.Port);
        return connection;
    }
}
