using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Infrastructure;
using Proto = Nexarch.Gateway.Protocol;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Players;

/// <summary>Reads what clients send. All of it could be stored for ever, so all of it has a limit.</summary>
internal static class ClientLimits
{
    public const int MaxIdLength = 64;
    public const int MaxTokenLength = 4096;

    private const int MaxTextLength = 16 * 1024;

    /// <summary>With a prefix: matches and tasks have transactions too, and a client knows the ids of its matches.</summary>
    public static TransactionId TransactionId(string id) => new($"client:{Id(id)}");

    /// <summary>It may come to stand in the log, also in the words of others.</summary>
    public static string Id(string? id) => !string.IsNullOrWhiteSpace(id) && id.Length <= MaxIdLength && LogQuote.Of(id) == id
        ? id
        : throw new InvalidRequestException($"An id has 1 to {MaxIdLength} characters, all visible.");

    public static Locale Locale(string locale) => locale.Length <= Nexarch.Domain.Model.Locale.MaxLength
        ? new Locale(locale)
        : throw new InvalidRequestException("Unknown language");

    public static void CheckText(string text)
    {
        if (text.Length > MaxTextLength) throw new InvalidRequestException($"A text has at most {MaxTextLength} characters.");
    }

    public static IReadonlyBundle Read(Proto.Bundle? bundle)
    {
        if (bundle is null) return ReadonlyBundle.Empty;

        return bundle.Data.Length <= MaxTextLength
            ? Read(() => Serializer.BundleFromBytes(bundle.Data.ToByteArray()))
            : throw new InvalidRequestException($"Attributes have at most {MaxTextLength} bytes.");
    }

    public static Nexarch.Protocol.ProfileAttributes Read(Proto.ProfileAttributes? attributes)
    {
        if (attributes is null) return Nexarch.Protocol.ProfileAttributes.Empty;

        if (attributes.Data.Length > MaxTokenLength + MaxIdLength)
            throw new InvalidRequestException($"A push token has at most {MaxTokenLength} characters.");

        var read = Read(() => Serializer.ProfileAttributesFromBytes(attributes.Data.ToByteArray()));
        return new(read.PushToken, read.Locale is { } locale ? Locale(locale.Value) : null);
    }

    /// <summary>Bytes that are no message, or hold a time that there is not, are the client's mistake and none of ours.</summary>
    private static T Read<T>(Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception error) when (error is not NexarchException)
        {
            throw new InvalidRequestException("Attributes that can't be read");
        }
    }
}
