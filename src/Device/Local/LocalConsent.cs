/*
 * Decides from the DeviceQuestions flags which questions the player gets: agreement, age and
 * advertising purposes. Each has a check that looks at flag and stored answer, and a step that
 * asks on the sheet and stores the result through Store. A question that was left without an
 * answer stores nothing and so comes again. The purposes end in ConsentReceived, after which
 * listeners can read Purposes and CanShowPersonalizedAds. What a publisher would be told goes to
 * the record delegate instead.
 */
using Engine;

namespace VX.NativeServices;

/// <summary>
/// Stands for publisher and consent SDK: asks on the sheet what the settings want asked, each thing once, and remembers the answers.
/// </summary>
/// <param name="preferences">Keep the answers.</param>
/// <param name="texts">Writes a text of the sheet by its key.</param>
/// <param name="record">Notes what a publisher would hear: the service, the event and its properties.</param>
public sealed class LocalConsent(
    ISheet sheet, StoredPreferences preferences, DeviceQuestions questions, Func<string, string> texts,
    Action<string, string, IReadOnlyDictionary<string, object?>> record)
    : IPublisherSdk, IConsentSdk
{
    private const string AgreementKey = "Device.Agreement";
    private const string AdultKey = "Device.Adult";
    private const string NotSharingKey = "Device.NotSharing";
    /// <summary>
    /// A prefix: the purpose follows, as in "Device.Purpose.ads".
    /// </summary>
    private const string PurposeKey = "Device.Purpose.";
    private const string PersonalizedAds = "personalized_ads";
    private const int Adult = 18;
    /// <summary>
    /// The order counts: Ask matches the sheet's toggles to these by index. Each name is also part
    /// of a preference key and of a text key.
    /// </summary>
    private static readonly string[] AllPurposes = ["ads", PersonalizedAds];
    /// <summary>
    /// Compared exactly, so Country must be in capitals: "de" would count as outside.
    /// </summary>
    private static readonly string[] Union =
    [
        "AT", "BE", "BG", "CY", "CZ", "DE", "DK", "EE", "ES", "FI", "FR", "GR", "HR", "HU", "IE", "IT", "LT", "LU", "LV", "MT", "NL", "PL",
        "PT", "RO",
        "SE", "SI", "SK",
    ];

    public event Action? ConsentReceived;

    /// <summary>Where the player is, by its code; empty where nobody knows.</summary>
    public string Country { get; init; } = "";

    /// <summary>Has the texts of a language by its culture; null for one that there is not.</summary>
    public Func<string, IReadOnlyDictionary<string, string>?> FindTexts { get; init; } = _ => null;

    public bool ShouldShowCcpaButton => IsConsentRequired;

    public bool IsNotSharing
    {
        get => preferences.GetInt(NotSharingKey) == 1;
        set => Store(NotSharingKey, value);
    }

    public bool IsConsentRequired => questions.HasFlag(DeviceQuestions.Purposes);

    /// <summary>
    /// One stored purpose is enough to stop asking, because Ask stores all of them or none. A
    /// refusal is stored as 0 and counts as an answer too.
    /// </summary>
    public bool ShouldUserStatusBeCollected => IsConsentRequired && !AllPurposes.Any(purpose => preferences.Has(PurposeKey + purpose));

    /// <summary>
    /// Where purposes are not asked, personalized ads are allowed. Otherwise both must be granted:
    /// "ads" at 1 with "personalized_ads" at 0 gives false.
    /// </summary>
    public bool CanShowPersonalizedAds => !IsConsentRequired || (Purposes["ads"] && Purposes[PersonalizedAds]);

    /// <summary>
    /// Read anew from the preferences at each call, so a copy taken earlier does not follow later
    /// answers.
    /// </summary>
    public IReadOnlyDictionary<string, bool> Purposes =>
        AllPurposes.ToDictionary(one => one, one => preferences.GetInt(PurposeKey + one) == 1);

    public async Task Start(PublisherAccount account, bool isDebug, Action<string> serverDataLoaded) => await Task.Yield();

    public async Task Start(string apiKey, string noticeId) => await Task.Yield();

    public async Task<AgreementReason> ShouldShowAgreement(PublisherAccount account)
    {
        await Task.Yield();
        // An unknown country counts as inside, so the player is rather asked. For an account only
        // for the EU, "US" gives None, while "FR" and "" give Initial as long as nothing is
        // stored.
        var isElsewhere = account.IsOnlyForEU && Country.Length > 0 && !Union.Contains(Country);
        return questions.HasFlag(DeviceQuestions.Agreement) && !preferences.Has(AgreementKey) && !isElsewhere
            ? AgreementReason.Initial
            : AgreementReason.None;
    }

    public async Task<bool> ShowAgreement(AgreementWindow window)
    {
        // The fallback works key by key: a text that the window's language lacks comes from the
        // game's own texts.
        var translation = window.Language.Length > 0 ? FindTexts(window.Language) : null;
        var answer = await sheet.Ask(new SheetQuestion(
            Write("tos.header"), window.Page ?? Write("device.agreement.text"), Write("tos.apply"), Write("device.decline"))
        {
            Background = window.Background,
        });
        // Button 0 is the first one, which accepts. Declining and leaving both store nothing, so
        // the agreement is due again next time.
        if (answer.Button != 0) return false;
        Store(AgreementKey, true);
        return true;

        string Write(string key) => translation?.GetValueOrDefault(key) ?? texts(key);
    }

    public async Task<AgeRange?> RequestAgeRange(PublisherAccount account)
    {
        await Task.Yield();
        if (!questions.HasFlag(DeviceQuestions.Age)) return null;
        // Has, not the value, decides: a "no" is stored as 0 and is not asked again.
        if (!preferences.Has(AdultKey))
        {
            var answer = await sheet.Ask(new SheetQuestion(
                texts("device.age.header"), texts("device.age.text"), texts("common.yes"), texts("common.no")));
            // Closing the game is no answer, and must not lock anybody out.
            if (answer.WasLeft) return null;
            Store(AdultKey, answer.Button == 0);
        }

        // Yes gives an age from 18 and Verified, no gives 0 and Supervised. Null is kept for "not
        // asked" and "not answered".
        return preferences.GetInt(AdultKey) == 1
            ? new AgeRange(Adult, UserLegalStatus.Verified)
            : new AgeRange(0, UserLegalStatus.Supervised);
    }

    public Task ShowNotice() => Ask();

    /// <summary>
    /// Returns while the sheet is still open; ConsentReceived tells when it is done.
    /// </summary>
    public void ShowPreferences() => _ = Ask();

    /// <summary>
    /// Forgets only the purposes, which makes ShouldUserStatusBeCollected true again where consent
    /// is required. Agreement, age and the choice about sharing stay.
    /// </summary>
    public void Reset()
    {
        foreach (var purpose in AllPurposes) preferences.Delete(PurposeKey + purpose);
        preferences.Flush();
    }

    public void ShareWithFirebase() => record("consent", "firebase", new Dictionary<string, object?>());

    public void SetUserId(string playerId) => record("publisher", "user", new Dictionary<string, object?> { ["id"] = playerId });

    public void CheckIntegration() =>
        record("publisher", "integration", new Dictionary<string, object?> { ["questions"] = questions.ToString() });

    /// <summary>
    /// Only the product is noted; purchase data and signature are left out.
    /// </summary>
    public void TrackPurchase(string product, string purchaseData, string signature) =>
        record("publisher", "purchase", new Dictionary<string, object?> { ["product"] = product });

    private async Task Ask()
    {
        var known = Purposes;
        var answer = await sheet.Ask(new SheetQuestion(
            texts("device.purposes.header"), texts("device.purposes.text"), texts("device.purposes.save"), texts("device.purposes.all"),
            texts("device.purposes.none"))
        {
            Toggles = [.. AllPurposes.Select(purpose => (texts("device.purposes." + purpose), known[purpose]))],
        });
        // Button 0 saves the toggles, 1 grants everything, 2 refuses everything. With toggles on
        // and off, that stores 1 and 0, 1 and 1, or 0 and 0. If the sheet was left, the loop does
        // not run and the earlier answers stand.
        for (var index = 0; index < AllPurposes.Length && !answer.WasLeft; index++)
            Store(PurposeKey + AllPurposes[index], answer.Button == 1 || (answer.Button == 0 && answer.Toggles[index]));
        // Raised even when the sheet was left, so whoever waits for it can go on with the old
        // state.
        ConsentReceived?.Invoke();
    }

    /// <summary>
    /// Flushed at once, so that an answer outlives a game that breaks off right after it.
    /// </summary>
    private void Store(string key, bool value)
    {
        preferences.SetInt(key, value ? 1 : 0);
        preferences.Flush();
    }
}
