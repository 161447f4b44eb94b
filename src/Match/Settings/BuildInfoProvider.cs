using System.Text.Json;
using Engine;
using Tharn.Common.Logger;

namespace Tharn.Startup;

/// <summary>
/// The build's names, and values that would take the place of launch settings. Nothing in the text fills those, so a provider as it
/// is read replaces nothing.
/// </summary>
public sealed class BuildInfoProvider
{
    public bool HasEnvironmentOverride;
    public string BranchName = "";
    public string Commit = "";
    public LaunchSettings.EnvironmentType EnvType = LaunchSettings.EnvironmentType.Stage;
    public int? GamePlayPort;
    public int? HttpApiPort;
    public string MetaForGameAddress = "";
    public int? MetaForGamePort;
    public string LobbyIdForMatchmaking = "";
    public string Region = "";
    public string EtcdAddress = "";
    public string BuildId = "";

    public BuildInfoProvider(ContentLibrary? content = null)
    {
        try
        {
            if ((content ?? Runtime.Current.Content)?.LoadResource<TextAsset>(BuildInfo.ResourceName) is not { } text) return;
            using var document = JsonDocument.Parse(text.Data);
            BranchName = document.RootElement.GetProperty("BranchName").ToString();
            Commit = document.RootElement.GetProperty("Commit").ToString();
            if (document.RootElement.TryGetProperty("BuildID", out var buildId)) BuildId = buildId.ToString();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
