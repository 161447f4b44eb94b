using Client.Screens;
using Client.View;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// Shows what the player has got, wherever it came from: a new creature on its stage first, then the rest as cards. What comes while
/// something is shown waits for its turn, and what comes when the player has left waits in the lobby.
/// </summary>
public sealed class RewardPopupUpdater(
    IRewardPopup rewardPopup, IJokerPopup jokerPopup, ICommonTooltipPopup tooltipPopup, IWindowsStack windowsStack, Place place,
    LeftRewards leftRewards, IProfile3DView? stage = null)
    : LobbyUpdater
{
    private readonly Queue<Batch> _waiting = [];

    /// <summary>What is still to be shown of the batch that is open, once its creature has been seen.</summary>
    private Batch? _current;
    private bool _isLastStep;
    private bool _isOpen;
    private bool _isLeft;

    /// <summary>Nobody can have pressed anything on it yet.</summary>
    private bool _isNew;

    /// <summary>From the moment that something is handed over until all of it has been closed.</summary>
    public bool IsShown => _current is not null || _waiting.Count > 0;

    private IProfile3DView? Stage => stage is { State: not Profile3DState.Unloaded } ? stage : null;

    /// <param name="rewards">Null or none shows nothing.</param>
    /// <param name="header">A text's key, like the next one.</param>
    /// <param name="subHeader">Names what it is.</param>
    /// <param name="disable3dViewOnClose">What was opened needs no stage. Where the player sees one all the time, it stays.</param>
    /// <param name="parameters">Go into both texts.</param>
    public void ShowNewItems(
        IEnumerable<BaseRewardContent>? rewards, string header, string subHeader, bool disable3dViewOnClose, params object[] parameters)
    {
        if (rewards?.ToList() is not { Count: > 0 } items) return;
        if (_isLeft)
        {
            leftRewards.Add(items, wereSeen: false);
            return;
        }

        _waiting.Enqueue(new Batch(items, header, subHeader, disable3dViewOnClose, parameters));
        // At once: in the next frame the place would flash up where a popup has just closed.
        if (!_isOpen || _current is not null) return;
        ShowNext();
        _isNew = true;
    }

    public override void Enter(IApplicationModel model) => _isOpen = true;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (_current is not null && !_isNew) FollowPopup();
        _isNew = false;
        ShowNext();
        return false;
    }

    public override void Exit()
    {
        (_isOpen, _isLeft) = (false, true);
        // Before his new creature he has not seen the rest yet.
        if (_current is not null) leftRewards.Add(_current.Cards, wereSeen: _isLastStep);
        foreach (var batch in _waiting) leftRewards.Add(batch.Rewards, wereSeen: false);
        _waiting.Clear();
    }

    private void ShowNext()
    {
        if (_current is null && !rewardPopup.IsShown && _waiting.TryDequeue(out _current)) ShowBatch(_current);
    }

    private void FollowPopup()
    {
        if (rewardPopup.Close.TryGet())
        {
            if (rewardPopup.IsJokerAvailable) jokerPopup.Show();
            else StartClosing();
        }
        else if (rewardPopup.NeedHideWindow)
        {
            CloseStep();
        }

        if (jokerPopup.Close.TryGet())
        {
            jokerPopup.Hide();
            StartClosing();
        }
        else if (jokerPopup.ShowAd.TryGet())
        {
            jokerPopup.Hide();
            rewardPopup.FirstJokerClick();
        }
    }

    private void StartClosing()
    {
        // What follows takes its place at once: else the empty stage would flash between the two.
        if (rewardPopup.IsCloseWithAnimation && _waiting.Count == 0) rewardPopup.StartCloseAnimation();
        else CloseStep();
    }

    private void CloseStep()
    {
        if (_current is not { } batch) return;
        rewardPopup.Hide();
        windowsStack.ShowAllActive();
        rewardPopup.NeedHideWindow = false;
        if (!_isLastStep)
        {
            ShowOnlyItems(batch, needOpen: false);
            return;
        }

        if (_waiting.TryDequeue(out _current))
        {
            ShowBatch(_current);
            return;
        }

        if (batch.Disable3dViewOnClose && !place.HasStage)
        {
            Stage?.DisableView();
        }
        else if (Stage is { } view)
        {
            view.ShowBackgroundEffects(true);
            view.SetBackgroundEffect(LobbyBackgroundFx.Default);
        }
    }

    private void ShowBatch(Batch batch)
    {
        if (Stage is { } view && batch.Creature is { } creature) ShowNewTharn(batch, creature, view);
        else ShowOnlyItems(batch, needOpen: true);
    }

    private void ShowNewTharn(Batch batch, TharnRewardContent creature, IProfile3DView view)
    {
        var size = (TharnSize)creature.Size;
        PrepareStage();
        view.ShowTharnReward(creature.GetRenderData(), size);
        view.ShowTharnFx(LobbyTharnFx.PlayGifted);
        _isLastStep = batch.Cards.Count == 0;
        rewardPopup.SetCloseButton(_isLastStep);
        rewardPopup.SetTharnReward(creature.TharnDbId, batch.SubHeader);
        rewardPopup.Show();
    }

    private void ShowOnlyItems(Batch batch, bool needOpen)
    {
        PrepareStage();
        Stage?.ShowEmptyBackground();
        _isLastStep = true;
        rewardPopup.SetCloseButton(true);
        // Without a stage the creature is a card like all others.
        rewardPopup.SetItemRewards(
            Stage is null ? [.. batch.Rewards.Order()] : batch.Cards, tooltipPopup, batch.Header, batch.SubHeader, needOpen,
            batch.Parameters);
        rewardPopup.Show();
    }

    private void PrepareStage()
    {
        windowsStack.HideAll();
        if (Stage is not { } view) return;
        if (view.State != Profile3DState.Activated) view.ActivateView();
        view.ShowBackgroundEffects(false);
        view.SetBackgroundEffect(LobbyBackgroundFx.Rewards);
    }

    private sealed record Batch(
        IReadOnlyList<BaseRewardContent> Rewards, string Header, string SubHeader, bool Disable3dViewOnClose, object[] Parameters)
    {
        public TharnRewardContent? Creature { get; } = Rewards.OfType<TharnRewardContent>().FirstOrDefault(reward => !reward.IsBuyUnlock);

        /// <summary>All but whole creatures.</summary>
        public IReadOnlyList<BaseRewardContent> Cards { get; } = [.. Rewards.Where(reward =>
            reward is not TharnRewardContent { IsBuyUnlock: false }).Order()];
    }
}
