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
        Widget.CloseButton.Clicked.AddListener(() => Widget.Animation.Close(Close.Set));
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
    public LeaguePromotionAnimation Animation = null!;

    protected override void OnCreated() => KeyStep.GoOn(SceneObject, CloseButton);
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

    /// <summary>It has left the picture.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>After a moment the player is told that a click goes on, and from then on it does.</summary>
    public void TapToClose() =>
        Restart(_tapLoopSequence).Wait(1).Alpha(_tapToClose, 0.75f, 0.2f).Call(this, static self => self.TapToCloseLoop());

    public void TapToCloseLoop()
    {
        _closeButton.Interactable = true;
        Restart(_tapLoopSequence).Alpha(_tapToClose, 0.3f, 1).Loop(yoyo: true);
    }

    /// <summary>First the words go, then what they were about.</summary>
    /// <param name="closed">All is gone.</param>
    public void Close(Action? closed = null)
    {
        _closeButton.Interactable = false;
        _tapLoopSequence.Kill();
        Restart(_sequence)
            .Alpha(_tapToClose, 0, 0.1f)
            .Alpha(_vignette, 0, 0.2f).With.Alpha(_event, 0, 0.1f).With.Alpha(_header, 0, 0.1f).With.Alpha(_bonusText, 0, 0.1f)
            .Alpha(_background, 0, 0.2f).With.Alpha(_chests, 0, 0.2f)
            // With the arrows beside it.
            .With.Alpha(_league, 0, 0.2f).With.Scale(_league.Transform, 0, 0.2f)
            .Call(() =>
            {
                IsClosed = true;
                closed?.Invoke();
            });
    }

    protected override void OnEnabled()
    {
        IsClosed = _closeButton.Interactable = false;
        _header.Transform.LocalScale = _league.Transform.LocalScale = Vector3.Zero;
        _event.Alpha = _tapToClose.Alpha = _background.Alpha = _chests.Alpha = _vignette.Alpha = _league.Alpha = _bonusText.Alpha = 0;
        _header.Alpha = 0.9f;
        TapToClose();
        Restart(_sequence)
            .Alpha(_background, 1, 0.2f)
            .At(0.1f).Alpha(_vignette, 0.5f, 0.2f)
            .At(0.3f).Alpha(_league, 1, 0.1f).With.Scale(_league.Transform, 1, 0.1f).Ease(EaseKind.OutBack)
            .At(0.75f).Alpha(_event, 0.9f, 0.2f)
            .At(1).Scale(_header.Transform, 1, 0.2f).Ease(EaseKind.OutBack).With.Alpha(_bonusText, 1, 0.2f)
            .At(1.35f).Alpha(_chests, 1, 0.2f);
    }
}
