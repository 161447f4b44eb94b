using Tharn.Common.Logger;

namespace Tharn.Startup;

public sealed partial class LaunchSettings
{
    /// <summary>Addresses, ports and service keys of one environment.</summary>
    public sealed class Preset
    {
        private const int ShownSecretLength = 4;

        public EnvironmentType Environment;

        /// <summary>The backend, as clients reach it.</summary>
        public string MetaAddress = "";
        public string MetaProxyAddress = "";
        public bool UseMetaProxy;

        /// <summary>The backend, as game servers reach it.</summary>
        public string MetaAddressForGameServer = "";
        public int MetaServerPort;
        public int MetaServerPortForGameServer;
        public string LobbyIdForMatchmaking = "";

        /// <summary>The game server for bots, and for players without a backend.</summary>
        public string GameServerAddressForFakeRequests = "";

        /// <summary>The game server's UDP port.</summary>
        public int GamePlayPortForFakeRequests = 2345;

        /// <summary>The game server's management interface; it listens on this machine alone unless there is an address.</summary>
        public int HttpPortForGameServer;
        public string HttpAddressForGameServer = "";
        public string AppStoreAppId = "";
        public string TallyoToken = "";
        public string TallyoUrl = "";
        public string AppsFlyerDevKey = "";

        /// <summary>By which purchases of the device's store are checked: base64 of an RSA key.</summary>
        public string StorePublicKey = "";
        public string FacebookAppId = "";
        public string IronSourceAppKeyAndroid = "";

        /// <summary>The publisher has videos of its own, which come before those of the other networks.</summary>
        public bool HasPublisherVideos;

        /// <summary>Content may name it; nothing reads it.</summary>
        public string IronSourceAppKeyIOs = "";
        public string EtcdAddress = "";

        /// <summary>A web server with published content. Without one the game plays with what came with it.</summary>
        public string ContentAddress = "";

        /// <summary>The consent service's account, and what it shows.</summary>
        public string DidomiApiKey = "";
        public string DidomiNoticeId = "";

        // What a player is asked before the game. None of it is needed where nothing leaves his machine.

        public bool AsksForAge;
        public bool AsksForAgreement;

        /// <summary>What may be done with his data.</summary>
        public bool AsksForPurposes;

        public Preset Clone() => (Preset)MemberwiseClone();

        public void WriteSelfToLog()
        {
            Log.Info("Environment: " + Environment);
            Log.Info("MetaAddress: " + MetaAddress);
            Log.Info("MetaProxyAddress: " + MetaProxyAddress);
            Log.Info("UseMetaProxy: " + UseMetaProxy);
            Log.Info("MetaAddressForGameServer: " + MetaAddressForGameServer);
            Log.Info("MetaServerPort: " + MetaServerPort);
            Log.Info("MetaServerPortForGameServer: " + MetaServerPortForGameServer);
            Log.Info("LobbyIdForMatchmaking: " + LobbyIdForMatchmaking);
            Log.Info("GameServerAddressForFakeRequests: " + GameServerAddressForFakeRequests);
            Log.Info("GamePlayPortForFakeRequests: " + GamePlayPortForFakeRequests);
            Log.Info("HttpPortForGameServer: " + HttpPortForGameServer);
            Log.Info("AppStoreAppId: " + AppStoreAppId);
            Log.Info("TallyoToken: " + Mask(TallyoToken));
            Log.Info("TallyoUrl: " + TallyoUrl);
            Log.Info("AppsFlyerDevKey: " + Mask(AppsFlyerDevKey));
            Log.Info("FacebookAppId: " + FacebookAppId);
            Log.Info("IronSourceAppKeyAndroid: " + Mask(IronSourceAppKeyAndroid));
        }

        /// <summary>All but the end of a secret, which is enough to know it again.</summary>
        public static string Mask(string secret) => secret.Length <= ShownSecretLength
            ? new string('*', secret.Length)
            : new string('*', secret.Length - ShownSecretLength) + secret[^ShownSecretLength..];
    }
}
