using Client.Content;
using Client.Kit;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IBattlePassTechPopup"/>
public sealed class BattlePassTechPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, BattlePassDb battlePassDb)
    : BasePopup<BattlePassTechPopupWidget>(prefabsProvider, uiRootProvider, "battlepassendpopup.prefab", true), IBattlePassTechPopup
{
    public UIMessage ToQuests { get; } = new();

    public UIMessage ToBattlePass { get; } = new();

    public void SetBattlePassEnd(bool isPaid, int seasonDbId, int seasonNumber, bool hasRewards)
    {
        Widget.SetNotice(isPaid, "End", Widget.OkButton);
        Widget.Header.Localize("battlepass.season.end", battlePassDb.GetSeasonName(seasonDbId, seasonNumber));
        Widget.Description.Localize(hasRewards ? "battlepass.season.end.desc" : "battlepass.season.end.none");
    }

    public void SetBattlePassLevelUp(bool isPaid, int level)
    {
        Widget.SetNotice(isPaid, "Promotion", Widget.ToBattlePassButton);
        Widget.Header.Localize("battlepass.levelup", level);
        Widget.Description.Localize("battlepass.levelup.desc");
    }

    public void SetBattlePassEnding(bool isPaid, int seasonDbId, int seasonNumber)
    {
        Widget.SetNotice(isPaid, "Soon", Widget.ToQuestButton);
        Widget.Timer.SceneObject.Active = true;
        Widget.Header.Localize("battlepass.season.finishing.header", battlePassDb.GetSeasonName(seasonDbId, seasonNumber));
        Widget.Description.Localize("battlepass.season.finishing.desc");
    }

    public void UpdateTimer(TimeSpan timer) => Widget.Timer.Show(timer);

    public void ShowTutorialFlag(TutorialFlag currentFlag)
    {
        if (currentFlag.Settings.Type is TutorialFlagType.SeasonReward or TutorialFlagType.PremiumSeasonReward)
            Widget.SeasonRewardTutorial.Show();
    }

    public void HideAllTutorialFlags() => Widget.SeasonRewardTutorial.Hide();

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        Widget.OkButton.Clicked.AddListener(Close.Set);
        KeyStep.GoOn(Widget.SceneObject, Widget.OkButton);
        CloseBeside(Widget.CloseBgButton);
        Widget.ToQuestButton.Clicked.AddListener(ToQuests.Set);
        Widget.ToBattlePassButton.Clicked.AddListener(ToBattlePass.Set);
    }
}

/// <summary>The parts of <see cref="BattlePassTechPopup"/>.</summary>
public sealed class BattlePassTechPopupWidget : Component
{
    public Button OkButton = null!;
    public Button CloseButton = null!;

    /// <summary>Beside the popup.</summary>
    public Button CloseBgButton = null!;
    public Button ToQuestButton = null!;
    public Button ToBattlePassButton = null!;
    public TutorialFlagWidget SeasonRewardTutorial = null!;
    public Text Header = null!;
    public Text Description = null!;
    public TimerWidget Timer = null!;

    /// <summary>Whether the player has the pass.</summary>
    [Authored]
    private ColorStyleComponent _pass = null!;

    /// <param name="notice">What the player closes, in statistics.</param>
    /// <param name="next">The one button that leads on.</param>
    internal void SetNotice(bool isPaid, string notice, Button next)
    {
        _pass.ApplyStyle(isPaid ? 1 : 0);
        (CloseButton.Name, CloseBgButton.Name) = ("CloseBattlePass" + notice, "BGCloseBattlePass" + notice);
        foreach (var button in (Button[])[OkButton, ToQuestButton, ToBattlePassButton]) button.SceneObject.Active = button == next;
        Timer.SceneObject.Active = false;
    }
}
