/*
 * Keeps two tables of texts, one for the main and one for the default language, and looks keys up
 * in them in that order. SetLanguage and SetDefaultLanguage each put a LanguageRequest into their
 * own queue and then call Load, which completes it from a table at hand, from the provider or with
 * an error. Completion leads to ProcessResponses, which installs tables and answers callers from
 * the head of the queue. Initialize asks for the main language in the answer to the default one,
 * even when that failed.
 */
using Engine;
using VX.Common.Responses;

namespace VX.Common.Localization;

/// <summary>What to show for a key without a text.</summary>
public delegate string? MissedLocalizationHandler(string key);

/// <summary>What to show when a text does not take its values.</summary>
public delegate string? WrongFormatLocalizationHandler(string key, object?[] args);

/// <summary>
/// Texts in the player's language, and where it lacks one in the default language. Tables may arrive in any order: a change of
/// language takes effect, and is answered, in the order in which it was asked for. The game's own texts come from Client/Texts.
/// </summary>
public partial class LocalizationProvider : IDisposable
{
    public const string DefaultLanguageCode = "en";

    /// <summary>
    /// Held while requests are processed, for both queues together. The same thread may enter it
    /// again, which a callback needs when it asks for another language, as Initialize does.
    /// </summary>
    private readonly Lock _lock = new();
    /// <summary>
    /// Requests in the order in which they were asked for. Each list is also the lock for its own
    /// content.
    /// </summary>
    private readonly List<LanguageRequest> _mainLanguageResponseQueue = [];
    private readonly List<LanguageRequest> _defaultLanguageRequestQueue = [];
    private string? _language;
    private string? _defaultLanguage;

    public LocalizationProvider()
    {
    }

    public LocalizationProvider(ILanguageProvider languageProvider) => LanguageProvider = languageProvider;

    /// <summary>Raised with the new main language.</summary>
    public event Action<string>? LanguageChanged;

    public ILanguageProvider? LanguageProvider { get; set; }

    public MissedLocalizationHandler? MissedLocalizationKeyHandler { get; set; }

    public WrongFormatLocalizationHandler? WrongFormatLocalizationArgsHandler { get; set; }

    public ILocalizationSource DefaultLocalizations { get; private set; } = new LocalizationTable();

    public ILocalizationSource LanguageLocalizations { get; private set; } = new LocalizationTable();

    public string Language
    {
        get => _language ?? DefaultLanguage;
        // Runs after the new table is in place, so handlers of LanguageChanged read the new texts.
        // They are called with the processing lock held.
        private set
        {
            if (_language != value)
            {
                _language = value;
                OnLanguageChanged(value);
            }
        }
    }

    public string DefaultLanguage => _defaultLanguage ?? DefaultLanguageCode;

    /// <summary>Loads both languages and answers once; one that fails is enough for an error.</summary>
    public void Initialize(string language, string defaultLanguage, Action<SimpleResponse> onResponse) =>
        SetDefaultLanguage(
            defaultLanguage,
            first => SetLanguage(
                language,
                second => onResponse.Call(
                    first.Error != null && second.Error != null
                        ? new InvalidOperationException(
                            $"Initialization error: Can't load default language '{defaultLanguage}': {first.Error.Message}\n"
                            + $"Can't load language '{language}: {second.Error.Message}'")
                        : first.Error ?? second.Error),
                forceReload: true),
            forceReload: true);

    public void SetLanguage(string? mainLanguage, Action<SimpleResponse> onResponse, bool forceReload = false)
    {
        var request = new LanguageRequest(onResponse, (language, table) =>
        {
            // The new table goes in before the old one is released, since Release compares the old
            // one with both roles.
            var old = LanguageLocalizations;
            LanguageLocalizations = table;
            Release(old);
            Language = language;
        });
        // Must come before Load, which may complete the request at once; the request has to be in
        // the queue by then to be answered.
        AddToQueue(_mainLanguageResponseQueue, request);
        Load(
            request,
            mainLanguage,
            forceReload,
            (_language, LanguageLocalizations),
            (_defaultLanguage, DefaultLocalizations),
            // Installing it counts as a change, even of the same language.
            () => _language = null);
    }

    public void SetDefaultLanguage(string? defaultLanguage, Action<SimpleResponse> onResponse, bool forceReload = false)
    {
        // Unlike the main language, a new default raises no LanguageChanged.
        var request = new LanguageRequest(onResponse, (_, table) =>
        {
            var old = DefaultLocalizations;
            DefaultLocalizations = table;
            Release(old);
            _defaultLanguage = defaultLanguage;
        });
        AddToQueue(_defaultLanguageRequestQueue, request);
        Load(request, defaultLanguage, forceReload, (_defaultLanguage, DefaultLocalizations), (_language, LanguageLocalizations), null);
    }

    /// <summary>The key itself where there is no text.</summary>
    public string GetLocalization(string? localizationKey, bool throwException = false)
    {
        if (string.IsNullOrEmpty(localizationKey)) return throwException ? throw new ArgumentNullException(nameof(localizationKey)) : "";

        if (!TryGetLocalization(localizationKey, out var text))
        {
            // Without throwException the handler may supply a text. If there is no handler, or it
            // returns null, the key itself is shown.
            text = throwException
                ? throw new KeyNotFoundException($"Localization for key '{localizationKey}' not found in localization database")
                : MissedLocalizationKeyHandler?.Invoke(localizationKey);
        }

        return text ?? localizationKey;
    }

    public bool TryGetLocalization(string localizationKey, out string? text)
    {
        if (string.IsNullOrEmpty(localizationKey)) throw new ArgumentNullException(nameof(localizationKey));

        // The default table is asked only when the main one lacks the key.
        return LanguageLocalizations.TryGetLocalization(localizationKey, out text)
            || DefaultLocalizations.TryGetLocalization(localizationKey, out text);
    }

    public string GetFormattedLocalization(string localizationKey, params object?[]? args)
    {
        var text = GetLocalization(localizationKey);
        // A null array skips formatting, so braces stay as written. An empty array does not: "{{"
        // becomes "{", and "{0}" counts as a wrong format.
        if (args == null) return text;

        try
        {
            return string.Format(text, args);
        }
        catch (Exception)
        {
            // Reached for example by "{1}" with a single argument. Without a handler the
            // unformatted text is returned; a handler that returns null gives the key.
            return WrongFormatLocalizationArgsHandler == null
                ? text
                : WrongFormatLocalizationArgsHandler(localizationKey, args) ?? localizationKey;
        }
    }

    public bool HasLocalization(string localizationKey) =>
        LanguageLocalizations.ContainsKey(localizationKey) || DefaultLocalizations.ContainsKey(localizationKey);

    public ISet<string> GetSupportedLanguages() => LanguageProvider?.GetSupportedLanguages() ?? new HashSet<string>();

    /// <summary>Ends the tables and their provider too.</summary>
    public void Dispose()
    {
        // One table may serve both roles, and Distinct keeps it from being disposed twice.
        foreach (var part in new object?[] { LanguageLocalizations, DefaultLocalizations, LanguageProvider }.Distinct())
            (part as IDisposable)?.Dispose();

        // Requests dropped here get no answer: when they complete later, they are no longer found
        // in the queue.
        lock (_mainLanguageResponseQueue) _mainLanguageResponseQueue.Clear();
        lock (_defaultLanguageRequestQueue) _defaultLanguageRequestQueue.Clear();
        (_language, _defaultLanguage, LanguageProvider) = (null, null, null);
        (MissedLocalizationKeyHandler, WrongFormatLocalizationArgsHandler) = (null, null);
        (LanguageLocalizations, DefaultLocalizations) = (new LocalizationTable(), new LocalizationTable());
    }

    protected void OnLanguageChanged(string language) => LanguageChanged?.Invoke(language);

    /// <summary>Takes a table that is there already, for either role, or loads it.</summary>
    private void Load(
        LanguageRequest request,
        string? language,
        bool forceReload,
        (string? Language, ILocalizationSource Table) current,
        (string? Language, ILocalizationSource Table) other,
        Action? onLoaded)
    {
        if (language == current.Language && !forceReload)
        {
            request.Complete(language, current.Table);
        }
        else if (language == other.Language && !forceReload)
        {
            // Asking for "de" as main language while "de" is the default takes the default's table
            // without loading. From then on both roles share one object.
            request.Complete(language, other.Table);
        }
        else if (string.IsNullOrEmpty(language))
        {
            // No language means an empty table, so lookups fall through to the other role.
            request.Complete(language, new LocalizationTable());
        }
        else if (LanguageProvider == null)
        {
            request.Complete(new InvalidOperationException("LanguageProvider is null"));
        }
        else
        {
            try
            {
                // The answer may come before this call returns. An exception thrown after that is
                // not caught below, since the request already has its response.
                LanguageProvider.LoadLocalization(language, Answer);
            }
            catch (Exception exception) when (!request.Completed)
            {
                // Nobody behind it would ever be answered.
                request.Complete(exception);
            }
        }

        void Answer(ObjectResponse<ILocalizationSource> response)
        {
            if (response.Error != null)
            {
                // The table in use and its language stay as they are; only the caller learns of
                // the error.
                request.Complete(response.Error);
                return;
            }

            onLoaded?.Invoke();
            request.Complete(language, response.Object!);
        }
    }

    /// <summary>Ends a table that neither role uses any more.</summary>
    private void Release(ILocalizationSource old)
    {
        if (old != LanguageLocalizations && old != DefaultLocalizations) (old as IDisposable)?.Dispose();
    }

    private void AddToQueue(List<LanguageRequest> queue, LanguageRequest request)
    {
        lock (queue)
        {
            // Completing any request checks the whole queue, because it may free others that were
            // waiting behind it.
            request.RequestCompleted += () => ProcessResponses(queue);
            queue.Add(request);
        }
    }

    private void ProcessResponses(List<LanguageRequest> queue)
    {
        // Taking a batch and processing it form one step. Otherwise a second thread could take the
        // next batch and install its tables before this one is done.
        lock (_lock)
        {
            List<LanguageRequest> ready;
            lock (queue)
            {
                // Stops at the first request still loading. With A, B and C asked for in turn, B
                // finishing first yields nothing; when A finishes, A and B are taken and C waits.
                ready = [.. queue.TakeWhile(static request => request.Completed)];
                queue.RemoveRange(0, ready.Count);
            }

            // The queue's own lock is free again here, so other threads can add requests while
            // callbacks run.
            foreach (var request in ready)
            {
                try
                {
                    request.Process();
                }
                catch (Exception exception)
                {
                    // A callback that throws is reported and does not keep the requests behind it
                    // from their turn.
                    EngineLog.Report(exception);
                }
            }
        }
    }
}
