using System.Net.Security;
using System.Net.Sockets;
using Nexarch.TestGame;

namespace Backend.Tests;

public sealed class IdleClientTests
{
    [Fact]
    public async Task AThousandWhoOnlyHoldAConnectionOrSpeakAByteAtATimeHoldNobodyUp()
    {
        await using var backend = new TestBackend(isService: true);
        using var honest = backend.ConnectFromOutside();
        await honest.SignIn();
        var idle = Enumerable.Range(0, 1000).Select(_ => new TcpClient("localhost", backend.Host.ClientPort)).ToList();
        using var over = new CancellationTokenSource();
        var slow = Enumerable.Range(0, 20).Select(async _ =>
        {
            using var peer = new TcpClient("localhost", backend.Host.ClientPort);
            await using var encrypted = new SslStream(peer.GetStream(), false, (_, _, _, _) => true);
            await encrypted.AuthenticateAsClientAsync("localhost");
            await encrypted.WriteAsync(new byte[] { 0, 0, 100, 0 });
            try
            {
                while (!over.IsCancellationRequested)
                {
                    await encrypted.WriteAsync(new byte[] { 1 });
                    await Task.Delay(100);
                }
            }
            catch (IOException)
            {
                // Thrown out, as is whoever takes half a minute for a frame: on a busy machine the test lasts as long.
            }
        }).ToList();
        for (var step = 0; step < 20; step++) await Waiting.For(honest.Execute(new BuyCommand("sword")));

        // Somebody new comes in too, and whoever does not introduce himself is sent away after a while.
        using var newcomer = backend.ConnectFromOutside();
        await Waiting.For(newcomer.SignIn());
        Assert.Equal(0, await Waiting.For(idle[0].GetStream().ReadAsync(new byte[1]).AsTask()));
        await over.CancelAsync();
        await Task.WhenAll(slow);
        idle.ForEach(peer => peer.Dispose());
    }
}
