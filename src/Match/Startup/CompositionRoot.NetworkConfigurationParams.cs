namespace Tharn.Startup;

public sealed partial class CompositionRoot
{
    /// <summary>Addresses and ports of the current launch preset.</summary>
    public struct NetworkConfigurationParams
    {
        /// <summary>UDP.</summary>
        public int GamePort;

        /// <summary>The game server's management interface.</summary>
        public int HttpPort;

        /// <summary>Where the management interface listens; this machine alone without one.</summary>
        public string? HttpAddress;

        public string? BotsGoToAddress;

        /// <summary>The game server's service registry.</summary>
        public string? EtcdAddress;
    }
}
