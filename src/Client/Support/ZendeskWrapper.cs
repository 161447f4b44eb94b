using System.Globalization;
using Client.Texts;
using Engine;
using Tharn.Common.Logger;
using Tharn.Startup;
using VX.Common.Extensions;
using VX.NativeServices;

namespace Client.Support;

/// <summary>The way to the support desk, with what helps it to answer: who asks, and on what.</summary>
/// <param name="settings">Null where the game has no desk; then every button for it does nothing.</param>
/// <param name="messaging">Brings the desk's answers while the game is away.</param>
/// <param name="deviceKey">Stands for a player whom nobody knows yet.</param>
public sealed class ZendeskWrapper(
    Zendesk desk, ZendeskSettingsPreset? settings, FirebaseMessaging messaging, ShareApi share, StoredPreferences preferences,
    Func<string> deviceKey)
    : ISupportWrapper
{
    private const string PrefsKeyDeleteRequestSent = "zendeskDeleteAccountSent";
    private const string DeletionSubject = "Account Deletion Request";
    private const string MailSubject = "Support ticket";
    private const long MetadataField = 360002520580;
    private const long GameVersionField = 360002518979;
    private static readonly TimeSpan DeleteRequestCooldown = TimeSpan.FromHours(72);

    private readonly List<Action<bool>> _actionContainer = [];
    private string _playerId = "";
    private bool _awaitsToken;

    public bool IsInitialize { get; private set; }

    private bool DeleteRequestIsSent
    {
        get =>
            double.TryParse(preferences.GetString(PrefsKeyDeleteRequestSent + _playerId, "0"), CultureInfo.InvariantCulture, out var sent)
            && DateTime.UtcNow - DateTime.UnixEpoch - TimeSpan.FromMilliseconds(sent) < DeleteRequestCooldown;
        set
        {
            var now = (DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds;
            if (value) preferences.SetString(PrefsKeyDeleteRequestSent + _playerId, now.ToString("0", CultureInfo.InvariantCulture));
            else preferences.Delete(PrefsKeyDeleteRequestSent + _playerId);
            preferences.Flush();
        }
    }

    public void Initialize()
    {
        if (settings is null) throw new InvalidOperationException("There is no support desk for this environment.");
        Log.Info($"Initialize Zendesk url={settings.ZendeskUrl}, appId={settings.ApplicationId}, clientId={settings.OauthClientId}");
        desk.Initialize(settings.ZendeskUrl, settings.ApplicationId, settings.OauthClientId);
        IsInitialize = true;
    }

    public void SetUserIdentity(string playerId)
    {
        if (playerId.Length == 0 || !IsInitialize) return;
        desk.SetUserIdentity(playerId);
        _playerId = playerId;
        ShowNotification();
        EnablePushNotifications();
    }

    public async Task<bool> DeleteAccount()
    {
        if (!CheckInitialized() || _playerId.Length == 0) return false;
        var wasSent = DeleteRequestIsSent;
        try
        {
            // It waits with those who run the game.
            if (wasSent && !await IsAnswered()) return true;
            Log.Info("Delete account requested");
            // First the mark: an impatient player must not ask twice.
            DeleteRequestIsSent = true;
            desk.SetUserLocale(LocalizationWrapper.CurrentLanguage);
            var request = await desk.RequestProvider.CreateRequestAsync(Describe() with
            {
                Tags = ["deleteaccount"],
                RequestSubject = DeletionSubject,
                RequestDescription = "Account deletion request has been submitted.",
            });
            Log.Debug($"[Zendesk] CreateRequest: deleteaccount sent; id: {request?.Id}");
            return true;
        }
        catch (Exception exception)
        {
            DeleteRequestIsSent = wasSent;
            Log.Error("[Zendesk] CreateRequest failed");
            Log.Exception(exception);
            return false;
        }
    }

    /// <summary>The desk has none, and its button is hidden.</summary>
    public void OpenHelpCenterWindow()
    {
    }

    public void OpenSupportWindow()
    {
        if (!CheckInitialized()) return;
        if (_playerId.Length == 0)
        {
            WriteLetter($"Device ID:{deviceKey()}\nGame version:{Device.Version}\n");
            return;
        }

        Log.Info("Zendesk conversation requested");
        desk.SetUserLocale(LocalizationWrapper.CurrentLanguage);
        desk.ShowTicketList(Describe());
    }

    public void SetNotification(Action<bool> action)
    {
        _actionContainer.Add(action);
        ShowNotification();
    }

    public void ResetNotificationAction() => _actionContainer.Clear();

    public void EnablePushNotifications()
    {
        if (!IsInitialize)
        {
            Log.Error("[Zendesk] Zendesk is not initialized");
            return;
        }

        if (!_awaitsToken) messaging.OnTokenRegistered += RegisterToken;
        _awaitsToken = true;
        RegisterToken(null);
    }

    /// <summary>Whoever is asked whether he is sure says so by asking again.</summary>
    private async Task<bool> IsAnswered()
    {
        var requests = (await desk.RequestProvider.GetAllRequestsAsync())?.Requests ?? [];
        var last = requests.Where(static request => request.Subject == DeletionSubject).MaxBy(static request => request.CreatedAt);
        return last?.LastComment?.Author?.IsAgent == true;
    }

    /// <param name="token">Null for the one that there is.</param>
    private async void RegisterToken(string? token)
    {
        try
        {
            token ??= messaging.DeviceToken;
            if (token.Length == 0) return;
            await desk.RegisterDeviceTokenAsync(token);
            Log.Info("[Zendesk] Token successfully sent to Zendesk");
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private async void ShowNotification()
    {
        if (!IsInitialize || _playerId.Length == 0) return;
        try
        {
            var updates = await desk.GetUpdatesForDeviceAsync();
            var hasNews = updates?.Updates?.Values.Sum() > 0;
            Action<bool>[] waiting = [.. _actionContainer];
            _actionContainer.Clear();
            foreach (var action in waiting) action.InvokeSafe(hasNews);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>With the player's own mail program; without an address he can at least take the words with him.</summary>
    private void WriteLetter(string text)
    {
        if (settings!.SupportEmail.Length == 0)
        {
            share.ShareText($"{MailSubject}\n{text}");
            return;
        }

        var link = $"mailto:{settings.SupportEmail}?subject={Uri.EscapeDataString(MailSubject)}&body={Uri.EscapeDataString(text)}";
        Log.Info(link);
        Runtime.Current.Outside.Open(new Uri(link));
    }

    private bool CheckInitialized()
    {
        if (!IsInitialize) Log.Error("Zendesk is not initialized");
        return IsInitialize;
    }

    private RequestConfiguration Describe() => new()
    {
        CustomFields = new Dictionary<long, string>
        {
            [MetadataField] = string.Join('\n',
                $"Language {LocalizationWrapper.CurrentLanguage}", $"OS Version {Environment.OSVersion.VersionString}",
                $"Device Model {Device.Model}",
                $"DeviceId {deviceKey()}"),
            [GameVersionField] = Device.Version,
        },
    };
}
