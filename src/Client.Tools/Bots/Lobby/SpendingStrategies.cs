using System.Text.Json;
using Session.Models;

namespace Client.Tools;

public sealed class SpinGachaStrategy : LobbyBotAsyncManyStrategy
{
    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData) =>
        from line in metaData.LatestPlayerSnapshot!.Gacha
        where metaData.LatestPlayerSnapshot!.Wallet.CanAfford(line.NextSpin.Price)
        select metaData.GachaSpinPayed(line.Kind.Value, line.NextSpin.Id.Id.Value);
}

/// <summary>Buys the running season's pass with a receipt that only a backend for tests accepts.</summary>
public sealed class BattlePassPurchaseStrategy : LobbyBotAsyncStrategy
{
    protected override Task? ExecuteAsync(IMetaData metaData) =>
        metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.TryGetValue(out var pass) && !pass.Purchased && pass.IsActive(metaData.MetaServerTime)
            ? Send(metaData.HandleReceipt(WriteReceipt(pass.SeasonDescription.Sku)))
            : null;

    private static string WriteReceipt(string sku) => JsonSerializer.Serialize(new { Store = "Test", TransactionID = Guid.NewGuid().ToString(), Payload = sku });
}
