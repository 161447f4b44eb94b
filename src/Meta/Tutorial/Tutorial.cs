/*
 * Keeps a player's tutorial progress and choices as attributes of his profile. Finished steps lie
 * in a group of their own, one flag for each step id, while the switches and the retry notice are
 * separate attributes beside it. TutorialConfig decides which steps exist and which may be reset;
 * this class asks it before it marks or removes a step.
 */
namespace Tharn.Meta;

/// <summary>How much of the tutorial a player has seen, and whether he wants to see it at all.</summary>
public sealed class Tutorial
{
    private const string TutorialAttributesPrefix = "ttr";

    private readonly TutorialConfig _config;
    private readonly BundleUnion _profileAttributes;
    private readonly BundleGroup _steps;
    private readonly Func<IReadOnlyCollection<TutorialStep>> _notFinished;
    private readonly BoolProperty _disabled;
    private readonly BoolProperty _disabledForever;
    private readonly BoolProperty _retryNotificationEnabled;
    private readonly IntProperty _daysSinceLastLogin;

    public Tutorial(TutorialConfig config, ProfileUnion profile)
    {
        _config = config;
        _profileAttributes = profile.Attributes;
        _steps = _profileAttributes.With(TutorialAttributesPrefix);
        // The memo is told whether the attributes are read-only, since a list kept from before
        // would be stale once a step is marked or reset.
        _notFinished = MemoCompanion.Memo(tutorial => tutorial.FindNotFinishedSteps(), _profileAttributes.IsReadonly, this);
        _disabled = new BoolProperty(_profileAttributes, "ttr_disabled", false);
        _disabledForever = new BoolProperty(_profileAttributes, "ttr_f_disabled", false);
        _retryNotificationEnabled = new BoolProperty(_profileAttributes, "ttr_retry_notification", false);
        _daysSinceLastLogin = new IntProperty(_profileAttributes, "ttr_days_since_last_login", 0);
    }

    public bool Enabled => !Disabled;

    /// <summary>
    /// Either switch is enough. EnableTutor clears only the ordinary one, so after DisableForever
    /// the tutorial stays off.
    /// </summary>
    public bool Disabled => DisabledForever || _disabled.Get();

    public bool DisabledForever => _disabledForever.Get();

    /// <summary>The player was away for long and has not been asked yet whether he wants the tutorial again.</summary>
    public bool RetryNotificationEnabled => _retryNotificationEnabled.Get();

    public int DaysSinceLastLogin => _daysSinceLastLogin.Get();

    public IReadOnlyCollection<TutorialStep> NotFinishedSteps => _notFinished();

    public bool IsStepCompleted(TutorialStepId id) => _steps.GetBool(id.Value, false);

    public void MarkStepAsCompleted(TutorialStepId id)
    {
        // Checked before the write, so an id that the config doesn't know leaves no flag behind.
        if (!_config.HasStep(id))
            throw new TharnException($"Can't mark tutorial step as completed. Step with id {id.Value} does not exist.");

        _steps[id.Value] = true;
    }

    public void EnableTutor() => _disabled.Set(false);

    public void DisableTutor() => _disabled.Set(true);

    /// <summary>Nothing brings it back.</summary>
    public void DisableForever() => _disabledForever.Set(true);

    /// <summary>Shows all steps again but those that are to be seen only once.</summary>
    public void Reset()
    {
        // The slash keeps the switches out of the reset: "ttr/intro" is the flag of step "intro",
        // while "ttr_disabled" doesn't match and stays.
        const string prefix = TutorialAttributesPrefix + "/";
        foreach (var path in _profileAttributes.ToDictionary().Keys.Where(path =>
            path.Value.StartsWith(prefix, StringComparison.OrdinalIgnoreCase)
            && _config.AllowReset(new TutorialStepId(path.Value[prefix.Length..]))))
        {
            _profileAttributes.Remove(path);
        }
    }

    /// <summary>
    /// While a notice is pending, further calls change nothing, so the days of the first absence
    /// stand. Only whole days are kept: 95 days and 20 hours become 95.
    /// </summary>
    public void EnableRetryNotification(TimeSpan timeSinceLastLogin)
    {
        if (RetryNotificationEnabled) return;
        _retryNotificationEnabled.Set(true);
        _daysSinceLastLogin.Set(timeSinceLastLogin.Days);
    }

    /// <summary>
    /// Clears the notice but not the number of days, which stays until the next notice overwrites
    /// it.
    /// </summary>
    public void DisableRetryNotification()
    {
        if (RetryNotificationEnabled) _retryNotificationEnabled.Set(false);
    }

    /// <summary>
    /// Keeps the config's order and goes by completion alone; a step's enabled flag isn't looked at
    /// here.
    /// </summary>
    private IReadOnlyCollection<TutorialStep> FindNotFinishedSteps() => [.. _config.Steps.Where(step => !IsStepCompleted(step.Id))];
}
