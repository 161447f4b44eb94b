using Client.Tutorials;
using Session.Models;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>
/// Leads a newcomer through his first days between battles: of all that he could do next, one thing at a time is pointed at. What is
/// possible is asked anew whenever the player changes. Each place has its own updater, which shows the hint there and knows when it was
/// followed.
/// </summary>
public class MetaTutorialUpdater(TutorialScreens screens) : LobbyUpdater
{
    private readonly TutorialRules _rules = new(screens);

    /// <summary>When the place was entered.</summary>
    private int _battleCount;
    private bool _tutorialEnabled;
    private bool _isStale;

    protected ITutorialModel TutorialModel => screens.Model;

    /// <summary>What is pointed at now.</summary>
    protected TutorialFlag? CurrentFlag { get; private set; }

    /// <summary>The bar above the creatures need not lead to them.</summary>
    protected virtual bool IsTharnProfile => false;

    public override void Enter(IApplicationModel model)
    {
        if (model.MetaData is { } metaData) Enter(metaData);
    }

    public void Enter(IMetaData metaData) => _battleCount = metaData.GamesCount;

    public override void TakePlayer(IMetaData metaData) => _isStale = true;

    public override void Show(IMetaData metaData)
    {
        if (TutorialModel.TutorialIsCompleted)
        {
            if (CurrentFlag is not null) Forget();
        }
        else if (TutorialModel.TutorialIsEnabled != _tutorialEnabled)
        {
            _tutorialEnabled = !_tutorialEnabled;
            if (_tutorialEnabled) UpdateFlagsAndShowHighestPriorityFlag(metaData);
            else HideTutorial();
        }
        else
        {
            // What was followed makes room at once, whenever the backend hears of it.
            if (_isStale || CurrentFlag is { Result: not TutorialFlagResult.None }) UpdateFlagsAndShowHighestPriorityFlag(metaData);
            OnUpdate(metaData);
        }
    }

    public override void Exit() => Forget();

    /// <summary>Also for places whose windows were filled anew: nothing points at what is gone.</summary>
    public void UpdateFlagsAndShowHighestPriorityFlag(IMetaData metaData)
    {
        if (TutorialModel.TutorialIsCompleted) return;
        _isStale = false;
        _rules.UpdateAllFlags(metaData, _battleCount);
        IgnoreFlags();
        Forget();
        CurrentFlag = TutorialModel.GetMetaHighPriorityFlag();
        RefreshView();
        if (CurrentFlag is { } flag) TutorialModel.FlagViewCountIncrement(flag);
    }

    /// <summary>The same hint, after the player has turned to something else.</summary>
    public void RefreshView()
    {
        if (CurrentFlag is not { } flag) return;
        HideTutorial();
        if (!TutorialModel.TutorialIsDisabled && !PointToReward()) ShowTutorial(flag);
    }

    /// <summary>What can be collected in the place comes before the way to anything else.</summary>
    /// <returns>False where nothing is left.</returns>
    protected virtual bool PointToReward() => false;

    protected virtual void ShowTutorial(TutorialFlag flag)
    {
        screens.Store.ShowTutorialFlag(flag);
        screens.Bar.ShowTutorial(flag.Settings.Type, IsTharnProfile && !screens.Store.IsShown);
        screens.Craft.ShowTutorialFlag(flag);
    }

    protected virtual void HideTutorial()
    {
        CurrentFlag?.IsShown = false;
        screens.Store.HideAllTutorialFlags();
        screens.Bar.HideAllTutorialFlags();
        screens.Craft.HideTutorialFlags();
    }

    /// <summary>Each frame: sees whether the player has done what a hint asked for.</summary>
    protected virtual void OnUpdate(IMetaData metaData)
    {
        if (!screens.Store.CollectRegularChest.TryGet()) return;
        if (screens.Gift.IsAvailable) Complete(TutorialFlagType.DailyGift);
        if (screens.Gift.VideoAdIsAvailable) Complete(TutorialFlagType.VideoAds);
    }

    protected void Complete(params ReadOnlySpan<TutorialFlagType> types)
    {
        foreach (var type in types)
        {
            // A second press while the backend has not heard of the first is no second success.
            if (TutorialModel.GetFlag(type) is { Result: TutorialFlagResult.None } flag)
                TutorialModel.SetFlagAsFinished(flag, TutorialFlagResult.Completed);
        }
    }

    private void Forget()
    {
        HideTutorial();
        CurrentFlag = null;
    }

    /// <summary>Whoever has passed a hint by in battle after battle does not want it.</summary>
    private void IgnoreFlags()
    {
        foreach (var flag in TutorialModel.NotFinishedFlags)
        {
            if (flag.Result == TutorialFlagResult.None && flag.CurrentViewCount > flag.Settings.MaxViewCount
                && flag.MetaSettings.LatestBattleCountView < _battleCount)
            {
                TutorialModel.SetFlagAsFinished(flag, TutorialFlagResult.Ignored);
            }
        }
    }
}
