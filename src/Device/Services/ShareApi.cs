namespace VX.NativeServices;

/// <summary>Gives something to other programs, for the player to send it on. Each answers whether there was anything to give.</summary>
public sealed class ShareApi(JniDispatcher device)
{
    private const string ClassName = "com.velmora.nativeservices.tools.ShareApi";

    public bool ShareText(string? text) => Post(ClassName, "shareText", text);

    public bool ShareResource(string? resourceUri, string text) => Post(ClassName, "shareResource", resourceUri, text);

    public bool ShareData(byte[]? data, string mimeType, string text)
    {
        if (data is not { Length: > 0 }) return false;
        device.Post(ClassName, "shareData", data, mimeType, text);
        return true;
    }

    public bool SendEmail(string? address, string? subject, string? text) =>
        !string.IsNullOrEmpty(text) && Post("com.velmora.nativeservices.Utils", "sendEMail", address, subject ?? "", text);

    private bool Post(string className, string method, string? first, params object?[] others)
    {
        if (string.IsNullOrEmpty(first)) return false;
        device.Post(className, method, [first, .. others]);
        return true;
    }
}
