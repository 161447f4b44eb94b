using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The choice of the next creature: up to five cards and one button.</summary>
public sealed class TharnSelectWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<TharnSelectWidget>(prefabsProvider, uiRootProvider, "ChooseCharacterScreen.prefab", true), ITharnSelectWindow
{
    private readonly UIMessage _confirmClick = new();
    private readonly UIMessage _selectionChange = new();
    private readonly List<TharnCardWindow> _cards = new(5);
    private TharnCardWindow? _chosen;

    public bool IsConfirmed => _confirmClick.TryGet();

    public bool IsSelectionChanged => _selectionChange.TryGet();

    public IBattleInfoBarWindow BattleInfoBar { get; private set; } = null!;

    public IReadOnlyList<ITharnCardWindow> Cards => _cards;

    public void ShowTutorial(TutorialFlag tutorialFlag, bool tharnIsChosen)
    {
        HideTutorial();
        var slotHint = tutorialFlag.Settings.Type switch
        {
            TutorialFlagType.ChooseTharn2Slot => Widget.TutorialChooseTharnSlot2,
            TutorialFlagType.ChooseTharn3Slot => Widget.TutorialChooseTharnSlot3,
            _ => null,
        };
        if (tutorialFlag.Settings.Type == TutorialFlagType.ChooseTharn)
        {
            Show(Widget.TutorialChooseTharn, true);
        }
        else if (slotHint is not null && tharnIsChosen)
        {
            Show(Widget.TutorialChooseTharn, true);
            Show(Widget.TutorialChooseTharnTooltip, true);
        }
        else
        {
            Show(slotHint, true);
        }
    }

    public void HideTutorial()
    {
        Show(Widget.TutorialChooseTharnTooltip, false);
        Show(Widget.TutorialChooseTharn, false);
        Show(Widget.TutorialChooseTharnSlot1, false);
        Show(Widget.TutorialChooseTharnSlot2, false);
        Show(Widget.TutorialChooseTharnSlot3, false);
    }

    public void SetActiveSelectButton(bool active)
    {
        if (active == Widget.ConfirmButton.Interactable) return;
        Widget.ConfirmButton.Interactable = active;
        NameChoice();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.ConfirmButton.Clicked.AddListener(_confirmClick.Set);
        BattleInfoBar = new BattleInfoBarWindow(Widget.BattleInfoBarWidget, tharnDb);
        foreach (var card in Widget.Cards)
        {
            card.Toggle.Group = Widget.CardToggleGroup;
            card.Toggle.SetIsOnWithoutNotify(false);
            var window = new TharnCardWindow(card, _cards.Count, tharnDb, Widget.Colors);
            card.Toggle.Changed.AddListener(isOn =>
            {
                _selectionChange.Set();
                if (isOn) _chosen = window;
                NameChoice();
            });
            _cards.Add(window);
        }

        HideTutorial();
    }

    private static void Show(SceneObject? hint, bool show)
    {
        if (hint is not null) hint.Active = show;
    }

    /// <summary>The button says whom it sends in, or why it does nothing.</summary>
    private void NameChoice()
    {
        if (Widget.ConfirmButton.Interactable && _chosen is not null)
            Widget.ConfirmText.Localize(LocalizationKeys.BattleChooseConfirm, _chosen.Widget.OriginName);
        else Widget.ConfirmText.Localize(LocalizationKeys.BattleChooseWait);
    }
}
