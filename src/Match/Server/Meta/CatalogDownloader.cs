using Nexarch.Domain.Model.Catalogs;
using Nexarch.GameGateway.Client;
using Nexarch.Gateways;
using Tharn.Startup;

namespace Tharn.Server.Meta;

/// <summary>Fetches the whole catalog from a backend, as a game server does, for tools that can wait for it.</summary>
public static class CatalogDownloader
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(60);
    private static readonly TimeSpan ServiceInterval = TimeSpan.FromMilliseconds(100);

    /// <summary>Throws where the backend can't be reached or refuses.</summary>
    public static Catalog GetCatalog(LaunchSettings settings)
    {
        var preset = settings.CurrentPreset();
        return GetCatalog(new GameGatewayTcpConnectionFactory(preset.MetaAddress, preset.MetaServerPortForGameServer, Timeout));
    }

    public static Catalog GetCatalog(IGatewayConnectionFactory connections)
    {
        var client = new GameGatewayClient("TharnfallGameMetaClient", connections, Timeout, compressionEnabled: true);
        try
        {
            Await(client, client.Connect());
            var parts = new GameGatewayApi(client, GatewayJson.Instance).GetCatalogPartsAsync([]);
            Await(client, parts);
            return Catalog.FromParts(parts.Result);
        }
        finally
        {
            client.Disconnect();
        }
    }

    private static void Await(GameGatewayClient client, Task task)
    {
        while (!task.IsCompleted)
        {
            Thread.Sleep(ServiceInterval);
            client.Service();
        }

        task.GetAwaiter().GetResult();
    }
}
