using System.Net;
using System.Net.Sockets;

namespace Session.Tests;

/// <summary>A way to a backend on this machine that can keep its answers for itself, and break.</summary>
internal sealed class LossyLine : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly List<TcpClient> _ends = [];
    private readonly int _target;

    public LossyLine(int target)
    {
        _target = target;
        _listener.Start();
        _ = Listen();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>What is asked arrives, and what is answered does not.</summary>
    public volatile bool LosesAnswers;

    /// <summary>Whoever connects again comes through.</summary>
    public void Break()
    {
        lock (_ends)
        {
            _ends.ForEach(end => end.Dispose());
            _ends.Clear();
        }
    }

    public void Dispose()
    {
        _listener.Dispose();
        Break();
    }

    private async Task Listen()
    {
        while (true)
        {
            TcpClient client;
            try
            {
                client = await _listener.AcceptTcpClientAsync().ConfigureAwait(false);
            }
            catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
            {
                return;
            }

            var backend = new TcpClient();
            lock (_ends) _ends.AddRange([client, backend]);
            await backend.ConnectAsync(IPAddress.Loopback, _target).ConfigureAwait(false);
            _ = Carry(client, backend, () => false);
            _ = Carry(backend, client, () => LosesAnswers);
        }
    }

    private static async Task Carry(TcpClient from, TcpClient to, Func<bool> isLost)
    {
        try
        {
            var bytes = new byte[1 << 16];
            while (await from.GetStream().ReadAsync(bytes).ConfigureAwait(false) is > 0 and var count)
            {
                if (!isLost()) await to.GetStream().WriteAsync(bytes.AsMemory(0, count)).ConfigureAwait(false);
            }
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // One of the ends is gone.
        }

        to.Dispose();
    }
}
