namespace VX.Common.Net;

/// <summary>Builds, wires and starts a transfer in one call.</summary>
public static class NetHelper
{
    public static NetClient SendRequest(
        string url,
        Action<NetClient>? onSuccessful,
        Action<NetClient>? onError,
        Action<NetClient>? onProgress = null,
        byte[]? postData = null,
        IReadOnlyDictionary<string, string>? headers = null,
        object? externalData = null) =>
        Send(new NetClient(url, postData, headers), onSuccessful, onError, onProgress, externalData);

    public static NetClientDownload DownloadFile(
        string url,
        string savePath,
        Action<NetClient>? onSuccessful,
        Action<NetClient>? onError,
        Action<NetClient>? onProgress = null,
        byte[]? postData = null,
        IReadOnlyDictionary<string, string>? headers = null,
        string? checkSum = "",
        object? externalData = null) =>
        Send(new NetClientDownload(url, savePath, postData, headers, checkSum), onSuccessful, onError, onProgress, externalData);

    private static T Send<T>(
        T client, Action<NetClient>? onSuccessful, Action<NetClient>? onError, Action<NetClient>? onProgress, object? externalData)
        where T : NetClient
    {
        client.OnSuccessful += onSuccessful;
        client.OnError += onError;
        client.OnProgress += onProgress;
        client.SetExternalData(externalData);
        client.SendData();
        return client;
    }
}
