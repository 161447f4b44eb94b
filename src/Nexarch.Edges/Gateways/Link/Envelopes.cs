using Google.Protobuf;
using Google.Protobuf.Reflection;
using Nexarch.Common;
using Nexarch.Compression;

namespace Nexarch.Gateways;

/// <summary>What the messages of both gateways have in common.</summary>
internal static class Envelopes
{
    /// <summary>A whole catalog is far smaller. A frame of a hostile peer could ask for half a gigabyte.</summary>
    private const int MaxLength = 64 * 1024 * 1024;

    public static (int UncompressedSize, ByteString Bytes) Compress(IMessage envelope)
    {
        var bytes = envelope.ToByteArray();
        return (bytes.Length, UnsafeByteOperations.UnsafeWrap(Codec.Encode(bytes)));
    }

    public static byte[] Decompress(ByteString bytes, int uncompressedSize) => uncompressedSize <= MaxLength
        ? Codec.Decode(bytes.ToByteArray(), uncompressedSize)
        : throw new InvalidDataException($"An envelope of {uncompressedSize} bytes is too big.");

    public static T Required<T>(T? message)
        where T : class, IMessage => message ?? throw new NexarchException($"A message lacks its {typeof(T).Name}.");

    /// <summary>For logs. Only this text hides credentials: other formatters show them.</summary>
    public static string RequestText(IMessage request) => Text(request, () => CaseOf(request)?.PropertyName ?? "None");

    public static string ResponseText(IMessage response) => Text(response, () =>
    {
        if (CaseOf(response) is not { } field) return "None";

        var value = (IMessage)field.Accessor.GetValue(response);
        return value.Descriptor.FindFieldByName("code") is { } code
            ? $"{field.PropertyName}[Code={code.Accessor.GetValue(value)}]"
            : $"{field.PropertyName}[{CaseOf(value)?.PropertyName ?? "None"}]";
    });

    /// <summary>Half a character, as a cut name can end with, has no text.</summary>
    private static string Text(IMessage message, Func<string> summary)
    {
        try
        {
            return message.ToString()!;
        }
        catch (Exception)
        {
            return $"{summary()} (Can't print content)";
        }
    }

    private static FieldDescriptor? CaseOf(IMessage message) => message.Descriptor.Oneofs[0].Accessor.GetCaseFieldDescriptor(message);
}
