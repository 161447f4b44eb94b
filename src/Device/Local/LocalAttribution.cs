namespace VX.NativeServices;

/// <summary>Nobody has advertised the game on this machine: notes what such a service would hear.</summary>
/// <param name="record">Takes the service, the event and its properties.</param>
public sealed class LocalAttribution(Action<string, string, IReadOnlyDictionary<string, object?>> record) : IInstallAttribution
{
    private const string Service = "appsflyer";

    public void Start(string devKey) => record(Service, "start", new Dictionary<string, object?>());

    public void SetCustomerUserId(string id) => record(Service, "user", new Dictionary<string, object?> { ["id"] = id });

    public void SendEvent(string eventName, IReadOnlyDictionary<string, string> values) =>
        record(Service, eventName, values.ToDictionary(one => one.Key, one => (object?)one.Value));

    /// <summary>What a purchase could be proven with stays out of the notes.</summary>
    public void ValidateAndSendInAppPurchase(
        string publicKey, string signature, string purchaseData, string price, string currency,
        IReadOnlyDictionary<string, string> additionalParameters) =>
        record(Service, "purchase",
            new Dictionary<string, object?>(additionalParameters.ToDictionary(one => one.Key, one => (object?)one.Value))
            {
                ["price"] = price, ["currency"] = currency,
            });
}
