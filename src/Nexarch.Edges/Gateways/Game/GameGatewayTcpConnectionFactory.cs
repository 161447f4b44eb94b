using Nexarch.Common.Logging;
using Nexarch.Gateways;

namespace Nexarch.GameGateway.Client;

/// <summary>Opens plain connections of game servers to the backend, which both stand in one private network.</summary>
public sealed class GameGatewayTcpConnectionFactory(string connectionHostUrl, int port, TimeSpan timeout, TimeProvider? clock = null)
    : IGatewayConnectionFactory
{
    /// <summary>Answers can be large here; one for each step keeps the steps short.</summary>
    private static readonly FrameRules Rules = new(FramesPerStep: 1, KeepAliveFrames: false);

    private readonly GatewayAddress _address = new(connectionHostUrl, port, timeout);

    public IGatewayConnection CreateConnection(ILog log)
    {
        var tcpClient = _address.Connect();
        return new FramedConnection(tcpClient, tcpClient.GetStream(), Rules, _address.Timeout, log, clock: clock);
    }
}
