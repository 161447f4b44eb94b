using System.Globalization;
using Client.Texts;
using Engine;
using Tharn.Common.Logger;
using VX.NativeServices;

namespace Client.Support;

/// <summary>The way to the support desk, with what helps it to answer: who asks, and on what.</summary>
/// <param name="deviceKey">Stands for a player whom nobody knows yet.</param>
public sealed class ZendeskWrapper(Zendesk desk, ShareApi share, StoredPreferences preferences, Func<string> deviceKey) : ISupportWrapper
{
    private const string PrefsKeyDeleteRequestSent = "zendeskDeleteAccountSent";
    private const long MetadataField = 360002520580;
    private const long GameVersionField = 360002518979;

    /// <summary>It asks for no account.</summary>
    private const string LocalDesk = "local";
    private static readonly TimeSpan DeleteRequestCooldown = TimeSpan.FromHours(72);

    private readonly List<Action<bool>> _actionContainer = [];
    private string _playerId = "";

    public bool IsInitialize { get; private set; }

    private bool DeleteRequestIsSent
    {
        get => double.TryParse(preferences.GetString(PrefsKeyDeleteRequestSent + _playerId, "0"), CultureInfo.InvariantCulture, out var sent)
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
        desk.Initialize(LocalDesk, LocalDesk, LocalDesk);
        IsInitialize = true;
    }

    public void SetUserIdentity(string playerId)
    {
        if (playerId.Length == 0 || !IsInitialize) return;
        desk.SetUserIdentity(playerId);
        _playerId = playerId;
        ShowNotification();
    }

    public async void DeleteAccount()
    {
        if (!IsInitialize || _playerId.Length == 0) return;
        if (DeleteRequestIsSent)
        {
            Log.Error("Request was already sent");
            return;
        }

        // First the mark: an impatient player must not ask twice.
        DeleteRequestIsSent = true;
        try
        {
            await desk.CreateRequestAsync(Describe() with
            {
                Tags = ["deleteaccount"], RequestSubject = "Account Deletion Request",
                RequestDescription = "Account deletion request has been submitted.",
            });
        }
        catch (Exception exception)
        {
            DeleteRequestIsSent = false;
            Log.Error("[Zendesk] CreateRequest failed");
            Log.Exception(exception);
        }
    }

    /// <summary>The desk has none, and its button is hidden.</summary>
    public void OpenHelpCenterWindow()
    {
    }

    public void OpenSupportWindow()
    {
        if (!IsInitialize)
        {
            Log.Error("Zendesk is not initialized");
        }
        else if (_playerId.Length == 0)
        {
            share.SendEmail("support", "Support ticket", $"Device ID:{deviceKey()}\nGame version:{Device.Version}\n");
        }
        else
        {
            desk.SetUserLocale(LocalizationWrapper.CurrentLanguage);
            desk.ShowTicketList(Describe());
        }
    }

    public void SetNotification(Action<bool> action)
    {
        _actionContainer.Add(action);
        ShowNotification();
    }

    public void ResetNotificationAction() => _actionContainer.Clear();

    /// <summary>Nothing pushes to a desktop: the desk is asked when a screen opens.</summary>
    public void EnablePushNotifications()
    {
    }

    private async void ShowNotification()
    {
        if (!IsInitialize || _playerId.Length == 0) return;
        try
        {
            var updates = await desk.GetUpdatesForDeviceAsync();
            var hasNews = updates?.Updates.Values.Sum() > 0;
            _actionContainer.ForEach(action => action(hasNews));
            _actionContainer.Clear();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private RequestConfiguration Describe() => new()
    {
        CustomFields = new Dictionary<long, string>
        {
            [MetadataField] = string.Join('\n',
                $"Language {LocalizationWrapper.CurrentLanguage}", $"OS Version {Environment.OSVersion.VersionString}", $"Device Model {Device.Model}",
                $"DeviceId {deviceKey()}"),
            [GameVersionField] = Device.Version,
        },
    };
}
