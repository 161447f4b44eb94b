using System.Text.Json;
using Client.Kit;
using Engine;
using Session.Preferences;
using VX.Common.Net;
using VX.ResourceSystem;

namespace Client.Startup;

/// <summary>
/// Sits in the scene between the start and the game itself. Asks the content's host whether players have to say how old they are, and goes
/// on to the scene "Root" when that is settled. A host that does not answer holds nobody up for long.
/// </summary>
public sealed class CoppaSceneController : Component
{
    public const string RootSceneName = "Root";

    private const string GetCoppaSettingsUrl = "config/coppa.json";
    private const string CoppaCountry = "GB";
    private const double MinRequestingDelaySec = 2.5;
    private const double CoppaTimeoutSec = 5;

    private PrefsBoolProperty _wasInCoppaCountry = null!;
    private PrefsBoolProperty _userConfirmedHeIsAbove18 = null!;
    private double _nextRequestAttemptTime;
    private double? _skipCoppaTime;
    private ProcessingState _state;
    private bool _isAsking;
    private bool _saidYes;
    private bool _saidNo;

    /// <summary>Shown while the host is asked.</summary>
    public SceneObject ConnectionScreen = null!;
    public CoppaDialogWidget CoppaDialog = null!;

    private enum ProcessingState
    {
        NotProcessed,
        Processing,
        Processed,
    }

    /// <summary>Set before the start scene opens.</summary>
    public static string ContentHost { get; set; } = "";

    /// <summary>Its patience is real time, while the scene goes by the game's.</summary>
    internal static HttpClient Http { get; set; } = new(HttpTransfer.Handler) { Timeout = TimeSpan.FromSeconds(5) };

    protected override void OnCreated()
    {
        _wasInCoppaCountry = new PrefsBoolProperty(Runtime.Preferences, "WasInCoppaCountry", false);
        _userConfirmedHeIsAbove18 = new PrefsBoolProperty(Runtime.Preferences, "UserConfirmedHeIsAbove18", false);
        Show(isAsking: false);
    }

    protected override void OnUpdate()
    {
        // Counted from here: a first frame may take longer than that, and the host has to be asked all the same.
        _skipCoppaTime ??= Clock.UnscaledTime + CoppaTimeoutSec;
        if (_isAsking) TakeAnswer();
        else if (_nextRequestAttemptTime < Clock.UnscaledTime) _ = ProcessCoppa();
    }

    private static async Task<CoppaSettings> GetCoppaSettings()
    {
        var json = await GetJsonByUrl(UrlUtils.Concatenate(ContentHost, GetCoppaSettingsUrl));
        return new CoppaSettings(
            json.GetProperty("enabled").GetBoolean(), json.GetProperty("get_country_url").GetString() ?? "",
            json.GetProperty("show_to_everyone").GetBoolean());
    }

    private static async Task<string?> GetCountryCode(CoppaSettings settings) =>
        (await GetJsonByUrl(settings.GetCountryUrl)).GetProperty("country").GetString();

    private static async Task<JsonElement> GetJsonByUrl(string url)
    {
        var text = await Http.GetStringAsync(url);
        EngineLog.Debug($"[COPPA resolving] Json has been downloaded: {text}");
        return JsonElement.Parse(text);
    }

    private async Task ProcessCoppa()
    {
        if (_state != ProcessingState.NotProcessed) return;
        if (_userConfirmedHeIsAbove18.Value || _skipCoppaTime < Clock.UnscaledTime)
        {
            LoadRoot();
            return;
        }

        _state = ProcessingState.Processing;
        _nextRequestAttemptTime = Clock.UnscaledTime + MinRequestingDelaySec;
        try
        {
            if (_wasInCoppaCountry.Value || await HasToAsk()) Ask();
            else LoadRoot();
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            Show(isAsking: false);
            _state = ProcessingState.NotProcessed;
        }
    }

    private async Task<bool> HasToAsk()
    {
        var settings = await GetCoppaSettings();
        if (!settings.Enabled || settings.ShowToEveryone) return settings.Enabled;
        if (await GetCountryCode(settings) != CoppaCountry) return false;
        return _wasInCoppaCountry.Value = true;
    }

    private void Ask()
    {
        (_saidYes, _saidNo) = (false, false);
        CoppaDialog.Yes.Does(() => _saidYes = true);
        CoppaDialog.No.Does(() => _saidNo = true);
        Show(isAsking: true);
    }

    /// <summary>Who is too young stays here.</summary>
    private void TakeAnswer()
    {
        if (!_saidNo && !_saidYes) return;
        _isAsking = false;
        if (_saidNo)
        {
            CoppaDialog.Deny();
        }
        else
        {
            _userConfirmedHeIsAbove18.Value = true;
            LoadRoot();
        }

        EngineLog.Debug("[COPPA resolving] COPPA processed");
    }

    private void Show(bool isAsking) =>
        (_isAsking, ConnectionScreen.Active, CoppaDialog.SceneObject.Active) = (isAsking, !isAsking, isAsking);

    private void LoadRoot()
    {
        _state = ProcessingState.Processed;
        if (EntryPointSceneController.ResourceProvider is { } resources) resources.LoadSceneSync(RootSceneName, SceneLoadMode.Single);
        else Runtime.Scenes.Load(RootSceneName);
    }

    /// <summary>What the host says.</summary>
    /// <param name="Enabled">Anybody may be asked at all.</param>
    /// <param name="GetCountryUrl">Tells in which country this device is.</param>
    /// <param name="ShowToEveryone">Wherever they are.</param>
    private readonly record struct CoppaSettings(bool Enabled, string GetCountryUrl, bool ShowToEveryone);
}
