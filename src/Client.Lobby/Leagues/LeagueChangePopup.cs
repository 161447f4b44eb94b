using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="ILeagueChangePopup"/>
public sealed class LeagueChangePopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BasePopup<LeagueChangePopupWidget>(prefabsProvider, uiRootProvider, "leaguepromotionpopup.prefab", true, null, "chestcard.prefab"),
    ILeagueChangePopup
{
    private ChestsCollectionView _chests = null!;

    public void SetData(LeagueGroup newLeague, LeagueChests chests)
    {
        var settings = tharnDb.GetLeagueSettings(newLeague.Id.Value);
        _chests.SetData(chests.Chests, settings, -1, 0, showProgress: false, chests.CountsAllBattles);
        Widget.LeagueName.Localize(settings?.LeagueName ?? "");
        Widget.LeagueIcon.Sprite = settings?.BigIcon;
        Widget.Subheader.Localize(chests.CountsAllBattles ? "leagues.battlechest.header.battle" : "leagues.battlechest.header.victory");
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        _chests = new ChestsCollectionView(GetResourceById("chestcard.prefab")!.GetComponent<BattleChestRewardWidget>()!, Widget.Chests);
    }
}

/// <summary>The parts of <see cref="LeagueChangePopup"/>.</summary>
public sealed class LeagueChangePopupWidget : Component
{
    public Transform Chests = null!;
    public Text LeagueName = null!;
    public Text Subheader = null!;
    public Image LeagueIcon = null!;
    public Button CloseButton = null!;
}

/// <summary>The new league strikes, then what it brings, and only then a click goes on.</summary>
public sealed class LeaguePromotionAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _tapLoopSequence = new();

    [Authored]
    private Text _event = null!;

    [Authored]
    private Text _header = null!;

    [Authored]
    private Button _closeButton = null!;

    [Authored]
    private Text _tapToClose = null!;

    [Authored]
    private CanvasGroup _background = null!;

    [Authored]
    private Image _vignette = null!;

    [Authored]
    private Image _league = null!;

    [Authored]
    private CanvasGroup _chests = null!;

    [Authored]
    private Text _bonusText = null!;

    protected override void OnEnabled()
    {
        _header.Transform.LocalScale = _league.Transform.LocalScale = Vector3.Zero;
        _closeButton.Interactable = false;
        _event.Alpha = _tapToClose.Alpha = _background.Alpha = _chests.Alpha = _vignette.Alpha = _league.Alpha = _bonusText.Alpha = 0;
        Restart(_tapLoopSequence).Wait(1).Alpha(_tapToClose, 0.75f, 0.2f).Call(this, static self => self.AskToGoOn());
        Restart(_sequence)
            .Alpha(_background, 1, 0.2f)
            .At(0.1f).Alpha(_vignette, 0.5f, 0.2f)
            .At(0.3f).Alpha(_league, 1, 0.1f).With.Scale(_league.Transform, 1, 0.1f).Ease(EaseKind.OutBack)
            .At(0.75f).Alpha(_event, 0.9f, 0.2f)
            .At(1).Scale(_header.Transform, 1, 0.2f).Ease(EaseKind.OutBack).With.Alpha(_bonusText, 1, 0.2f)
            .At(1.35f).Alpha(_chests, 1, 0.2f);
    }

    private void AskToGoOn()
    {
        _closeButton.Interactable = true;
        Restart(_tapLoopSequence).Alpha(_tapToClose, 0.3f, 1).Loop(yoyo: true);
    }
}
