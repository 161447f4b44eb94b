using Backend.Clients;
using Google.Protobuf;
using Nexarch.Gateway.Protocol;
using Nexarch.Gateways;
using Nexarch.Sandbox;
using Request = Nexarch.Gateway.Protocol.Request;

/// <summary>What clients send, and how long they wait for the answer.</summary>
internal static class Asking
{
    /// <param name="id">Each order has its own.</param>
    public static Request CreateOrder(string id, ICommand command) => new()
    {
        ExecuteCommand = new()
        {
            TransactionId = id,
            Command = new()
            {
                Custom = new() { TypeFullName = command.GetType().FullName, Json = GatewayJson.Instance.Serialize(command) },
            },
        },
    };

    public static async Task Ask(GatewaySession session, Request request)
    {
        var frame = new ClientToServer { RequestUncompressed = new() { RequestId = "1", Request = request } };
        var bytes = (await session.Answer(frame, compress: false)).ToByteArray();
        var answer = ServerToClient.Parser.ParseFrom(bytes).ResponseUncompressed.Response;
        if (answer.Error is { } error) throw new InvalidOperationException(error.Message);
    }

    public static string Describe(IEnumerable<double> milliseconds)
    {
        var sorted = milliseconds.Order().ToArray();
        return $"half within {sorted[sorted.Length / 2]:0.0} ms, 99 of 100 within {sorted[sorted.Length * 99 / 100]:0.0} ms";
    }
}
