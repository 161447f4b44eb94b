using Client.Kit;
using Client.Screens;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The parts of <see cref="BattlePassWindow"/>.</summary>
public sealed class BattlePassWidget : Component
{
    public BattlePassBarWidget BattlePassBar = null!;
    public BattlePassSeasonEndsWidget BattlePassSeasonEnds = null!;
    public Transform RewardsContainer = null!;
    public SmartScrollWidget Scroll = null!;
    public ProfileMessageWidget MessageWidget = null!;
    public Button ClaimAllFreeRewardsButton = null!;

    /// <summary>In place of the one above while nothing waits.</summary>
    public Button NoFreeRewardsButton = null!;
    public Button ClaimAllPaidRewardsButton = null!;
    public Button NoPaidRewardsButton = null!;
    public Button BuyBattlePassButton = null!;
    public UniversalButtonWidget BuyLevelButton = null!;
    public Text BuyLevelButtonLabel = null!;
    public AmountWidget BuyLevelPrice = null!;

    /// <summary>1 for who can't pay it.</summary>
    public ColorStyleComponent BuyLevelPriceColor = null!;
    public Button ToQuestsButton = null!;
    public NotificationDot QuestsNotification = null!;

    /// <summary>Draws the eye to news among them.</summary>
    public SceneObject QuestsGlare = null!;
    public Text ToQuestButtonLabel = null!;

    /// <summary>The heads of the two rows lead back to the player's level.</summary>
    public Button FreeIconButton = null!;
    public Button PaidIconButton = null!;
    public TutorialFlagWidget SeasonTutorial = null!;
    public TutorialFlagWidget SeasonRewardTutorial = null!;
    public TutorialFlagWidget PremiumSeasonRewardTutorial = null!;
    public WindowTooltipOrientationSettings TooltipOrientationSettings = null!;

    [Authored]
    private SceneObject _seasonProgress = null!;

    [Authored]
    private SceneObject _purchaseAnimation = null!;

    /// <summary>Says what the pass is good for.</summary>
    [Authored]
    private SceneObject _passHint = null!;

    [Authored]
    private Text _freeRewardsCount = null!;

    [Authored]
    private Text _paidRewardsCount = null!;

    public void SetSeasonActive(bool active) => (_seasonProgress.Active, BattlePassSeasonEnds.SceneObject.Active) = (active, !active);

    /// <summary>Shown once; it goes by itself.</summary>
    public void OnPurchase()
    {
        _purchaseAnimation.Active = false;
        _purchaseAnimation.Active = true;
    }

    /// <summary>How much waits in each row.</summary>
    public void SetClaims(int free, int paid, bool paidLineIsBought, bool passIsSold)
    {
        (ClaimAllFreeRewardsButton.SceneObject.Active, NoFreeRewardsButton.SceneObject.Active) = (free > 0, free == 0);
        ClaimAllPaidRewardsButton.SceneObject.Active = paidLineIsBought && paid > 0;
        NoPaidRewardsButton.SceneObject.Active = paidLineIsBought && paid == 0;
        BuyBattlePassButton.SceneObject.Active = _passHint.Active = !paidLineIsBought && passIsSold;
        _freeRewardsCount.Localize("battlepass.collect.count", free);
        _paidRewardsCount.Localize("battlepass.collect.count", paid);
    }
}

/// <summary>How far the player is in the season, and how long it still takes.</summary>
public sealed class BattlePassBarWidget : Component
{
    public Button BattlePassInfo = null!;
    public TimerWidget Timer = null!;

    [Authored]
    private Text _seasonName = null!;

    /// <summary>Hidden at the highest level.</summary>
    [Authored]
    private Text _progressText = null!;

    [Authored]
    private Slider _progress = null!;

    [Authored]
    private Text _level = null!;

    public void SetSeasonProgress(string seasonName, int currentPoints, int maxPoints, int level)
    {
        Show(seasonName, level, (float)currentPoints / maxPoints);
        _progressText.Localize("battlepass.points", currentPoints, maxPoints);
        _progressText.SceneObject.Active = true;
    }

    public void SetMaxSeasonLevel(string seasonName, int level)
    {
        Show(seasonName, level, 1);
        _progressText.SceneObject.Active = false;
    }

    private void Show(string seasonName, int level, float progress)
    {
        _seasonName.Localize("battlepass.season", seasonName);
        _level.Write(level);
        _progress.Value = progress;
    }
}

/// <summary>What the player has reached in a season that is over.</summary>
public sealed class BattlePassSeasonEndsWidget : Component
{
    /// <summary>1 for who had the pass.</summary>
    [Authored]
    private ColorStyleComponent _pass = null!;

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _description = null!;

    public void SetSeasonEnds(bool battlePassIsBought, string seasonName, int level, int maxLevel)
    {
        _pass.ApplyStyle(battlePassIsBought ? 1 : 0);
        _header.Localize("battlepass.season.end", seasonName);
        _description.Localize("battlepass.season.finished.result", level, maxLevel);
    }
}
