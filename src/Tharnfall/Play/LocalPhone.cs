using Client.Purchases;
using Client.Texts;
using Engine;
using Session.Preferences;
using Tharn.Startup;
using VX.NativeServices;

namespace Tharnfall.Play;

/// <summary>
/// What stands on this machine in the place of a phone and of its networks. It asks the player on one sheet and keeps its records in his
/// folder.
/// </summary>
internal sealed class LocalPhone : IDisposable
{
    private readonly ISheet _sheet;
    private readonly string? _folder;
    private readonly LocalEvents _events;
    private readonly LocalDevice _machine;
    private readonly LocalNotifications _notifications;
    private readonly LocalAccounts _accounts;

    /// <param name="card">Stands for films.</param>
    /// <param name="folder">Null for a player whom nobody remembers.</param>
    /// <param name="texts">For what is asked first.</param>
    public LocalPhone(
        Runtime runtime, ISheet sheet, IVideoCard card, string? folder, LaunchSettings.Preset preset, Localization texts)
    {
        (_sheet, _folder) = (sheet, folder);
        Preferences = folder is null ? new StoredPreferences() : runtime.Preferences;
        Bridge = new LocalBridge(runtime.MainThread);

        _events = new LocalEvents(Find("events"));
        // Not the secret by which servers know this installation.
        var key = new PrefsStringProperty(Preferences, "Device.Key", Guid.NewGuid().ToString("N")).Value;
        LocalAnalytics.AddTo(Bridge, _events, () => key, Find("crashes"));
        Attribution = new LocalAttribution(_events.Add);

        Support = LocalServices.AddTo(Bridge, sheet, runtime, Find("support.json"), Localize);
        _machine = new LocalDevice(Bridge, runtime, sheet, Localize);
        _notifications = new LocalNotifications(Bridge, _machine, Preferences);
        _accounts = new LocalAccounts(Bridge, sheet, folder, Localize);
        _accounts.AddTo(Bridge);
        new LocalVideos(Bridge, card).Add();

        Advertisements = new LocalAds(sheet, Localize);
        var questions = (preset.AsksForAge ? DeviceQuestions.Age : 0) | (preset.AsksForAgreement ? DeviceQuestions.Agreement : 0)
            | (preset.AsksForPurposes ? DeviceQuestions.Purposes : 0);
        Consent = new LocalConsent(sheet, Preferences, questions, Localize, _events.Add)
        {
            Country = Device.SystemCountry, FindTexts = culture => texts.FindTexts(culture),
        };
    }

    /// <summary>Where the game's services find all that is not handed to them.</summary>
    public LocalBridge Bridge { get; }

    public StoredPreferences Preferences { get; }

    public LocalAttribution Attribution { get; }

    public LocalAds Advertisements { get; }

    public LocalConsent Consent { get; }

    public LocalSupport Support { get; }

    /// <summary>By which the player's own backend knows the accounts of this machine.</summary>
    public byte[] AccountKey => _accounts.PublicKey;

    public static string Localize(string key) => LocalizationWrapper.Localize(key);

    public void OpenStore(StoreShelf shelf) =>
        new LocalStore(Bridge, _sheet, Find("purchases.json"), shelf.Find, Localize).AddTo(Bridge);

    public void Dispose()
    {
        _notifications.Dispose();
        _machine.Dispose();
        _accounts.Dispose();
        Bridge.Dispose();
        _events.Dispose();
    }

    private string? Find(string file) => _folder is null ? null : Path.Combine(_folder, file);
}
