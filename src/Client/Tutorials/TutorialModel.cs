/*
 * Keeps one flag object for each hint that is due and answers from that list which hint may be
 * shown. RefreshTutorial has to come first, as it brings in the player, his preferences and his
 * battle count. A finished hint gets its result at once and goes to the sender; when the batch is
 * accepted, Rebuild asks the progress again and the hint drops out. View counts live on the flags
 * and are copied to the preferences whenever they change or the list is rebuilt.
 */
using System.Collections;
using Engine;
using Session.Models;
using Session.Preferences;
using Tharn.Content;

namespace Client.Tutorials;

/// <summary>Joins the steps that are due with the authored hints, says which may be shown, and reports those that are finished.</summary>
public sealed class TutorialModel : ITutorialModel
{
    private readonly ITutorialProgress _progress;
    private readonly IPrefsDataProvider _prefsDataProvider;
    private readonly IStateAnalysis? _analyticsService;
    private readonly FinishedFlagsSender _sender;
    /// <summary>
    /// Replaced as a whole and not edited in place, so a list handed out earlier stays as it was.
    /// </summary>
    private List<TutorialFlag> _notFinishedFlags = [];
    private IMetaData? _metaData;
    private string? _latestPlayerId;

    /// <summary>Of the player whose hints these are, even when another one was loaded since.</summary>
    private ITutorialData? _prefs;

    public TutorialModel(
        TutorialDb tutorialDb, ITutorialProgress progress, IPrefsDataProvider prefsDataProvider, IStateAnalysis? analyticsService)
    {
        (TutorialDb, _progress, _prefsDataProvider, _analyticsService) = (tutorialDb, progress, prefsDataProvider, analyticsService);
        // Rebuild runs after each accepted batch, which is when finished hints leave the list.
        _sender = new FinishedFlagsSender(progress, Rebuild);
    }

    public IReadOnlyList<TutorialFlag> NotFinishedFlags => _notFinishedFlags;

    public TutorialDb TutorialDb { get; }

    public bool TutorialIsCompleted { get; private set; }

    public bool TutorialIsDisabled => _progress.Disabled || _progress.DisabledForever;

    public bool TutorialIsDisabledForever => _progress.DisabledForever;

    public bool TutorialIsEnabled => !TutorialIsDisabled;

    public int TutorialStartBattleCount => _prefs?.StartTutorialBattleCount ?? 0;

    public ITutorialData? TutorialPrefs => _prefs;

    private int BattleCount => _metaData?.GamesCount ?? 0;

    public void RefreshTutorial(IMetaData metaData)
    {
        _metaData = metaData;
        if (_latestPlayerId != metaData.PlayerId)
        {
            // What one player has seen and finished must not reach the next one.
            _sender.Drop();
            // Must come before the next line: _prefs and the flags still belong to the previous
            // player here. The list is then emptied so that Rebuild makes new flags and doesn't
            // reuse his.
            SaveViewCounts();
            (_latestPlayerId, _prefs, _notFinishedFlags) = (metaData.PlayerId, _prefsDataProvider.AccountData!.TutorialData, []);
        }

        Rebuild();
    }

    public TutorialFlag? GetFlag(TutorialFlagType type)
    {
        foreach (var flag in _notFinishedFlags)
        {
            if (flag.Settings.Type != type) continue;
            // The priority getters read CanBeShown but don't set it, so asking for a flag here is
            // also what lets them pick it.
            flag.CanBeShown = TutorialIsEnabled && IsDue(flag);
            return flag;
        }

        return null;
    }

    public TutorialFlag? GetMetaHighPriorityFlag() => GetHighPriorityFlag(TutorialFlagPlace.Meta);

    public TutorialFlag? GetBattleHighPriorityFlag() => GetHighPriorityFlag(TutorialFlagPlace.Battle);

    public TutorialFlag? GetPostCombatHighPriorityFlag() => GetHighPriorityFlag(TutorialFlagPlace.PostCombat);

    public void SetFlagAsFinished(TutorialFlag flag, TutorialFlagResult result)
    {
        // Set before sending: the flag stays in the list until the batch is accepted, and the
        // result keeps IsDue from offering it meanwhile.
        flag.Result = result;
        _sender.Send(flag.Settings.Id);
        _analyticsService?.SendTutorialEvent(new TutorialAnalyticData(flag.Settings.Id, flag.CurrentViewCount, result));
    }

    public void SetFlagAsFinished(TutorialFlagType flagType, TutorialFlagResult result)
    {
        if (GetFlag(flagType) is { } flag) SetFlagAsFinished(flag, result);
    }

    public void FinishTutorial()
    {
        foreach (var flag in _notFinishedFlags) flag.Result = TutorialFlagResult.Ignored;
        _sender.Send([.. _notFinishedFlags.Select(flag => flag.Settings.Id)]);
    }

    public void FlagViewCountIncrement(TutorialFlag flag)
    {
        // The start value of -1 lets a view count even at zero battles: the first call stores 0,
        // and the next one in the same battle stops at 0 >= 0.
        if (!flag.IsShown || flag.MetaSettings.LatestBattleCountView >= BattleCount) return;
        flag.CurrentViewCount++;
        flag.MetaSettings.LatestBattleCountView = BattleCount;
        SaveViewCounts();
    }

    public void SwitchTutorial()
    {
        if (TutorialIsEnabled)
        {
            DisableTutorial();
            return;
        }

        _progress.EnableTutorial();
        Rebuild();
        _analyticsService?.SendTutorialAction("turn_on");
    }

    public void DisableTutorial()
    {
        _progress.DisableTutorial();
        _analyticsService?.SendTutorialAction("turn_off");
    }

    public void RetryTutorial() => _progress.RetryTutorial();

    public void ResetTutorial() => Runtime.Current.Routines.Start(Reset());

    private IEnumerator Reset()
    {
        // A batch that arrived after the reset would finish its hints again.
        _sender.Drop();
        var response = _progress.ResetTutorial();
        yield return Wait.For(response);
        // A refusal ends here, before the preferences or the flags are touched; a failed task
        // throws at this point.
        if (!response.GetAwaiter().GetResult()) yield break;
        _prefs!.StartTutorialBattleCount = BattleCount;
        _prefs.ResetTutorial();
        Rebuild();
        _analyticsService?.SendTutorialAction("reset");
        // Rebuild has kept the objects of flags that were still due and saved their old counts, so
        // they are cleared by hand and saved again.
        foreach (var flag in _notFinishedFlags) (flag.CurrentViewCount, flag.Result) = (0, TutorialFlagResult.None);
        SaveViewCounts();
        _progress.EnableTutorial();
    }

    /// <summary>
    /// Battles count from the start of the tutorial: begun at 20, a hint with a minimum of 3 is due
    /// from battle 23.
    /// </summary>
    private bool IsDue(TutorialFlag flag) =>
        flag.Result == TutorialFlagResult.None && BattleCount >= flag.Settings.MinBattleCount + TutorialStartBattleCount;

    private TutorialFlag? GetHighPriorityFlag(TutorialFlagPlace place)
    {
        TutorialFlag? best = null;
        foreach (var flag in _notFinishedFlags)
        {
            if (flag.Settings.Place != place || !flag.CanBeShown || !IsDue(flag)) continue;
            // The comparison is strict, so among equal priorities the earlier flag in the list
            // wins: 5, 2, 2 gives the first 2.
            if (flag.Settings.Priority < (best?.Settings.Priority ?? int.MaxValue)) best = flag;
        }

        return best;
    }

    /// <summary>Flags that stay keep their object: the views hold on to them.</summary>
    private void Rebuild()
    {
        // Comes first because flags that drop out below take their counts with them.
        SaveViewCounts();
        // ToList finishes before the assignment, so Find still searches the old list. Steps
        // without an authored hint give null and are filtered out by OfType.
        _notFinishedFlags = _progress.NotFinishedSteps
            .Where(step => !step.Disabled)
            .Select(step => _notFinishedFlags.Find(flag => flag.Settings.Id == step.Id) ?? CreateFlag(step))
            .OfType<TutorialFlag>()
            .ToList();
        TutorialIsCompleted = _notFinishedFlags.Count == 0;
    }

    /// <summary>
    /// Writes the step's numbers into the authored record itself, which TutorialDb shares with its
    /// other readers. A flag that already exists doesn't pass through here and keeps the numbers it
    /// has.
    /// </summary>
    private TutorialFlag? CreateFlag(TutorialStep step)
    {
        if (TutorialDb.Flags.Find(authored => authored.Id == step.Id) is not { } data) return null;
        (data.Priority, data.TimeView) = (step.Priority, step.ShowTime);
        (data.MaxViewCount, data.MinBattleCount) = (step.AttemptsCount, step.MinBattleCount);
        var flag = new TutorialFlag(data);
        if (_prefs?.FlagViewCount.GetValueOrDefault(step.Id) is { } views)
            (flag.CurrentViewCount, flag.MetaSettings.LatestBattleCountView) = (views.ViewCount, views.LatestBattleCount);
        return flag;
    }

    private void SaveViewCounts()
    {
        // Before the first refresh there is no record to write to. Entries of hints no longer in
        // the list are left as they are.
        if (_prefs is null || _notFinishedFlags.Count == 0) return;
        foreach (var flag in _notFinishedFlags)
        {
            _prefs.FlagViewCount[flag.Settings.Id] =
                new FlagViewCount { ViewCount = flag.CurrentViewCount, LatestBattleCount = flag.MetaSettings.LatestBattleCountView };
        }

        _prefs.Save();
    }
}
