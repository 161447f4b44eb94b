using Client.Kit;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="ISelectProfilePopup"/>
public sealed class SelectProfilePopup(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb)
    : BaseWindow<SelectProfileWidget>(prefabsProvider, uiRootProvider, "selectprofile.prefab", true, uiPoolManager), ISelectProfilePopup
{
    private readonly UIMessage _localProfile = new();
    private readonly UIMessage _nativeFactorProfile = new();
    private readonly UIMessage _helpShift = new();

    public bool LocalProfile => _localProfile.TryGet();

    public bool NativeFactorProfile => _nativeFactorProfile.TryGet();

    public bool HelpShift => _helpShift.TryGet();

    public void SetData(PlayerSnapshot? local, PlayerSnapshot? native, TharnCatalog catalog, string socialName)
    {
        Widget.SocialName.WriteTyped(socialName);
        Widget.LocalProfile.Show(
            local is null ? null : new TharnPlayerSnapshot(local, PlayerDataVersion.Initial, catalog), UIPoolManager!, tharnDb);
        Widget.NativeFactorProfile.Show(
            native is null ? null : new TharnPlayerSnapshot(native, PlayerDataVersion.Initial, catalog), UIPoolManager!, tharnDb);
    }

    public override void Clear()
    {
        Widget.LocalProfile.Clear();
        Widget.NativeFactorProfile.Clear();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.LocalProfile.Select.Clicked.AddListener(_localProfile.Set);
        Widget.NativeFactorProfile.Select.Clicked.AddListener(_nativeFactorProfile.Set);
        Widget.HelpShift.Clicked.AddListener(_helpShift.Set);
    }
}

/// <summary>The parts of <see cref="SelectProfilePopup"/>.</summary>
public sealed class SelectProfileWidget : Component
{
    /// <summary>Whom the device's game service knows.</summary>
    public ProfileInfoWidget NativeFactorProfile = null!;

    /// <summary>Whom this device knows.</summary>
    public ProfileInfoWidget LocalProfile = null!;
    public Text SocialName = null!;
    public Button HelpShift = null!;
}

/// <summary>One of the players between whom somebody has to choose.</summary>
public sealed class ProfileInfoWidget : Component
{
    private RewardRow? _team;

    [Authored]
    private Text _playerName = null!;

    [Authored]
    private Text _playerLevel = null!;

    [Authored]
    private AmountWidget _soft = null!;

    [Authored]
    private AmountWidget _hard = null!;

    [Authored]
    private Transform _slots = null!;

    [Authored]
    private WindowTooltipOrientationSettings _tooltips = null!;

    /// <summary>What is known of the player.</summary>
    [Authored]
    private SceneObject _selectPart = null!;

    /// <summary>In its place where there is none yet.</summary>
    [Authored]
    private SceneObject _createPart = null!;

    [Authored]
    private Text _selectText = null!;

    public Button Select = null!;

    /// <param name="player">Null for somebody who is only made when he is chosen.</param>
    public void Show(TharnPlayerSnapshot? player, IUiPoolManager pools, ITharnDb tharnDb)
    {
        (_selectPart.Active, _createPart.Active) = (player is not null, player is null);
        _selectText.Localize(player is null ? "account.choice.create" : "account.choice.select");
        Clear();
        if (player is null) return;
        var shown = new SquadMemberViewData("", player);
        _playerName.WriteTyped(shown.Name);
        _playerLevel.Localize("squad.level", shown.Level);
        _soft.Show(TharnCurrency.Soft, player.Wallet[TharnCurrency.Soft]);
        _hard.Show(TharnCurrency.Hard, player.Wallet[TharnCurrency.Hard]);
        (_team ??= new RewardRow(_slots)).Show(pools, tharnDb, shown.DropTeam, null, _tooltips);
    }

    public void Clear() => _team?.Clear();
}
