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

/// <summary>Base of those who pay in the store. Their receipts are accepted by a backend for tests alone.</summary>
public abstract class StorePurchaseStrategy : LobbyBotAsyncStrategy
{
    private const int Tries = 60;
    private static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(2);

    /// <summary>As a player's client does, brings the receipt again until there is an answer, and sometimes once too often.</summary>
    protected async Task Buy(IMetaData metaData, string sku)
    {
        var receipt = JsonSerializer.Serialize(new { Store = "Test", TransactionID = Guid.NewGuid().ToString(), Payload = sku });
        Commands++;
        for (var tries = 1; tries <= Tries; tries++)
        {
            var answer = await metaData.HandleReceipt(receipt);
            if (answer.IsSuccess && Random.Shared.Next(4) > 0) return;
            if (!answer.IsSuccess && metaData.State == MetaState.Connected && answer.ErrorMessage is { } error
                && error != MetaResponse.Timeout)
            {
                break;
            }
            await Task.Delay(RetryDelay);
        }

        Refusals++;
    }
}

/// <summary>Buys money or premium for money.</summary>
public sealed class ProductPurchaseStrategy : StorePurchaseStrategy
{
    protected override Task? ExecuteAsync(IMetaData metaData)
    {
        var shop = metaData.LatestPlayerSnapshot!.Shop;
        return PickAny([.. shop.Products.Select(product => product.Sku),
            .. shop.PremiumBlueprints.Where(premium => premium.InShop).Select(premium => premium.Sku)])
            is { } sku ? Buy(metaData, sku) : null;
    }
}

/// <summary>Buys the running season's pass.</summary>
public sealed class BattlePassPurchaseStrategy : StorePurchaseStrategy
{
    protected override Task? ExecuteAsync(IMetaData metaData) =>
        metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.TryGetValue(out var pass) && !pass.Purchased
        && pass.IsActive(metaData.MetaServerTime)
            ? Buy(metaData, pass.SeasonDescription.Sku)
            : null;
}
