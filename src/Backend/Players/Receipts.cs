using System.Text.Json;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Gateway.Protocol;
using Nexarch.Infrastructure;
using Nexarch.Sandbox;

namespace Backend.Players;

/// <summary>
/// Checks proofs of payment. The only store so far is the one that takes no money, whose receipts name the product as their payload, or
/// hold the store's own record there.
/// </summary>
public sealed class Receipts(Engine engine, BackendSettings settings)
{
    private const string TestStore = "Test";

    public HandleReceiptResponse Handle(PlayerState player, HandleReceiptRequest request)
    {
        var purchase = Verify(request.Receipt?.EngineJson ?? "");
        var transaction = engine.HandlePurchase(
            player, OperationSource.ClientApi, RequestId.Generate(), purchase, ClientLimits.Read(request.Receipt!.ExtraPayload));
        return new()
        {
            Purchases =
            {
                new HandleReceiptResponse.Types.Purchase
                {
                    Id = new() { Value = purchase.Id.Value },
                    ProductId = new() { Value = purchase.ProductId.Value },
                    Transaction = new()
                    {
                        BeforeExecution = transaction.VersionBeforeExecution.ToDto(),
                        AfterExecution = transaction.VersionAfterExecution.ToDto(),
                        Events = transaction.Events.ToDto(),
                        ExecutedAt = transaction.CreatedAt.ToDto(),
                        Attributes = transaction.Attributes.ToDto(),
                    },
                },
            },
        };
    }

    private TestPurchase Verify(string json)
    {
        ClientLimits.CheckText(json);
        try
        {
            var receipt = JsonSerializer.Deserialize<Receipt>(json);
            if (settings.AcceptsLocalReceipts && receipt is { Store: TestStore, TransactionID: { } order, Payload: { } product })
            {
                return new(new PurchaseId($"test:{ClientLimits.Id(order)}"), new ProductId(ClientLimits.Id(ReadProduct(product))),
                    Option.Some(order));
            }
        }
        catch (JsonException)
        {
            // As good as none.
        }

        throw new PurchaseVerificationException("No store knows this receipt.");
    }

    private static string ReadProduct(string payload) => payload.StartsWith('{')
        ? JsonSerializer.Deserialize<StoreRecord>(JsonSerializer.Deserialize<Payload>(payload)?.json ?? "null")?.productId ?? ""
        : payload;

    private sealed record Payload(string? json);

    private sealed record StoreRecord(string? productId);

    private sealed record Receipt(string? Store, string? TransactionID, string? Payload);

    private sealed record TestPurchase(PurchaseId Id, ProductId ProductId, Option<string> OrderId) : IPurchase
    {
        public Platform Platform { get; } = Platform.ValueOf(TestStore);

        public Option<DateTime> PurchasedAt => default;
    }
}
