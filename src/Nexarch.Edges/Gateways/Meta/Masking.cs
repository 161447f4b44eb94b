/*
 * Keeps secret fields out of the text form of protobuf messages. Each partial class implements
 * ICustomDiagnosticMessage, which protobuf consults when it prints a message, also one nested in
 * another, and names its secret fields to TextWithout.
 */
using Google.Protobuf;

// The texts of these messages end up in logs, wherever the messages are nested; what they prove must not.
namespace Nexarch.Gateway.Protocol;

internal static class Masking
{
    private const string Mask = "***";

    public static string TextWithout<T>(this T message, params ReadOnlySpan<int> secretFields)
        where T : IMessage<T>
    {
        // The mask goes into a copy, since the message itself may yet be sent.
        var masked = message.Clone();
        foreach (var number in secretFields)
        {
            var field = masked.Descriptor.FindFieldByNumber(number).Accessor;
            // Only non-empty strings are replaced, so the text still shows that a field was empty.
            // Fields of other types stay as they are.
            if (field.GetValue(masked) is string { Length: > 0 }) field.SetValue(masked, Mask);
        }

        // Must not become ToString, which would call ToDiagnosticString again without end.
        return JsonFormatter.Default.Format(masked);
    }
}

public sealed partial class InstallToken : ICustomDiagnosticMessage
{
    public string ToDiagnosticString() => this.TextWithout(ValueFieldNumber);
}

public sealed partial class GoogleIdToken : ICustomDiagnosticMessage
{
    public string ToDiagnosticString() => this.TextWithout(ValueFieldNumber);
}

public sealed partial class GoogleOAuthCode : ICustomDiagnosticMessage
{
    public string ToDiagnosticString() => this.TextWithout(ValueFieldNumber);
}

public sealed partial class GameCenterAuthData : ICustomDiagnosticMessage
{
    public string ToDiagnosticString() => this.TextWithout(SaltBase64FieldNumber, SignatureBase64FieldNumber);
}

public sealed partial class HandleReceiptRequest
{
    public static partial class Types
    {
        public sealed partial class Receipt : ICustomDiagnosticMessage
        {
            public string ToDiagnosticString() => this.TextWithout(EngineJsonFieldNumber);
        }
    }
}
