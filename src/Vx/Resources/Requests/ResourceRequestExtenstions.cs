using Engine;

namespace VX.ResourceSystem;

public static class ResourceRequestExtenstions
{
    /// <summary>Holds a routine until the request is finished.</summary>
    public static Wait Wait(this ResourceRequest resourceRequest) => Engine.Wait.Until(() => resourceRequest.IsFinished);

    /// <summary>Empty without an error.</summary>
    public static string GetErrorMessage(this ResourceRequest resourceRequest) => resourceRequest.Error?.ToString() ?? "";
}
