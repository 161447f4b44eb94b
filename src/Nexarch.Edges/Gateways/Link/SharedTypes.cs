using Nexarch.Common.Logging;
using Nexarch.Domain.Model.Catalogs;

namespace Nexarch.Gateways;

/// <summary>Where a game server takes its players.</summary>
public sealed record HostAndPort(string Host, int Port) : ILoggable
{
    public override string ToString() => $"Host={Host},Port={Port}";

    public LogPair ToLogPair() => new("host_and_port", ToString());
}

/// <summary>A part of the catalog that the asker has already.</summary>
public sealed record KnownCatalogPart(CatalogPartId Id, CatalogVersion Version);

/// <summary>Writes commands and match statistics for the backend; the game gives it.</summary>
public interface IJsonSerializer
{
    /// <summary>The members of the value's own type, whatever <typeparamref name="T"/> is.</summary>
    string Serialize<T>(T value);
}

/// <summary>The backend refused a request; the code says why.</summary>
public class ServerException(int errorCode, string message) : Exception(message)
{
    public int ErrorCode { get; } = errorCode;
}

/// <summary>A gateway sent what this side does not know.</summary>
public sealed class ProtocolException(string message) : Exception(message)
{
    internal static ProtocolException UnsupportedPayload(object payloadCase) => new($"Unsupported message (payloadCase={payloadCase})");
}
