using System.Numerics;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The choice of a place: the team's home, or a tower that it holds.</summary>
public sealed class ChooseSpawnPointWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<ChoosePointWidget>(
        prefabsProvider, uiRootProvider, "choosepointscreen.prefab", true, null, SpawnPointPlayerTemplate, ChooseControlPointTemplate),
        IChooseSpawnPointWindow
{
    private const string ChooseControlPointTemplate = "choosecontrolpoint.prefab";
    private const string SpawnPointPlayerTemplate = "spawnpointplayer.prefab";

    private readonly MapPicture _picture = new(prefabsProvider);
    private readonly UIMessage _chooseTharn = new();
    private readonly UIMessage _changePoint = new();
    private readonly UIMessage _goToBattle = new();
    private ChooseSpawnPointControlPointWidget? _selectedPoint;
    private ComponentPool<SpawnPointPlayerWidget>? _playerPool;
    private ComponentPool<ChooseSpawnPointControlPointWidget>? _pointPool;
    private Vector2 _shownShare = Vector2.One;

    public bool ChangeTharn => _chooseTharn.TryGet();

    public bool ChangePoint => _changePoint.TryGet();

    public bool GoBattle => _goToBattle.TryGet();

    public uint SelectedPoint { get; private set; }

    public IBattleInfoBarWindow BattleInfoBar { get; private set; } = null!;

    /// <summary>What the projection's whole range would take.</summary>
    public Vector2 Size => Widget.Map.BaseSize.Size / _shownShare;

    public bool IsInitialized => _picture.IsReady;

    public void Deselect(IChooseSpawnPointControlPointWidget point)
    {
        if (_selectedPoint is null || _selectedPoint != point) return;
        _selectedPoint.Deselect();
        _selectedPoint = null;
        SelectedPoint = 0;
        Widget.Map.AllyHome.Select();
    }

    public void SetSelectedTharn(int tharnDbId, int rank)
    {
        Widget.TharnRank?.ApplyStyle(rank);
        var looks = tharnDb.GetUi(tharnDbId);
        if (Widget.TharnIcon is { } icon) icon.Sprite = looks?.TharnIcon;
        Widget.TharnName.Localize(looks?.DisplayName);
        Widget.TharnPhoto?.Show(looks?.TharnIconBig?.Texture);
    }

    public void SetTutorial(bool showTutor, bool pointChosen)
    {
        Show(Widget.Tutorial, showTutor && pointChosen);
        Show(Widget.TutorialTooltip, showTutor && !pointChosen);
    }

    public void CreateMap(string? miniMapPrefab) =>
        _picture.Load(miniMapPrefab, ScreenParent, Widget.Map.Picture, picture => _shownShare = Spread(picture));

    public void CreateHome(Vector2 allySpawnPoint, Vector2 enemySpawnPoint)
    {
        var (ally, enemy) = (Widget.Map.AllyHome, Widget.Map.EnemyHome);
        (ally.Rect!.AnchoredPosition, enemy.Rect!.AnchoredPosition) = (allySpawnPoint, enemySpawnPoint);
        ally.Select();
        enemy.Deselect();
        ally.Button.Clicked.AddListener(() => Select(null));
    }

    public IMinimapPlayerWidget CreatePlayer(TharnMiniMapData data)
    {
        var marker = _playerPool!.Get();
        marker.SetPool(_playerPool);
        marker.SetSettings(data.IsSelfPlayer, data.IsAllyTeam);
        marker.SetTharnIcon(tharnDb.GetUi(data.TharnDbId)?.TharnIcon);
        return marker;
    }

    public IMinimapControlPointWidget CreatePoint(char litera, Vector2 position)
    {
        var marker = _pointPool!.Get();
        marker.SetPool(_pointPool);
        marker.SetSettings(TowerNames.Of(litera), position);
        marker.Deselect();
        marker.ButtonSelect.Clicked.RemoveAllListeners();
        marker.ButtonSelect.Clicked.AddListener(() =>
        {
            marker.Select();
            Select(marker);
        });
        return marker;
    }

    public override void Dispose()
    {
        _picture.Dispose();
        _playerPool?.Dispose();
        _pointPool?.Dispose();
        base.Dispose();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.ChangeTharn.Clicked.AddListener(_chooseTharn.Set);
        Widget.GoToBattle.Clicked.AddListener(_goToBattle.Set);
        BattleInfoBar = new BattleInfoBarWindow(Widget.BattleInfoBarWidget, tharnDb);
        _playerPool = new ComponentPool<SpawnPointPlayerWidget>(
            this.GetTemplate<SpawnPointPlayerWidget>(GetResourceById(SpawnPointPlayerTemplate)), 12, false,
            Widget.Map.PlayersContainer);
        _pointPool = new ComponentPool<ChooseSpawnPointControlPointWidget>(
            this.GetTemplate<ChooseSpawnPointControlPointWidget>(GetResourceById(ChooseControlPointTemplate)), 8, false,
            Widget.Map.ControlPointsContainer);
    }

    private static void Show(TutorialFlagWidget? flag, bool show)
    {
        if (show) flag?.Show();
        else flag?.Hide();
    }

    /// <summary>Lets the arena's picture fill the map, and tells which share of the projection's range it shows.</summary>
    private static Vector2 Spread(SceneObject picture)
    {
        if (picture.Transform is not RectTransform rect) return Vector2.One;
        var share = rect.AnchorMax - rect.AnchorMin;
        if (share.X <= 0 || share.Y <= 0) return Vector2.One;
        rect.Stretch();
        return share;
    }

    private void Select(ChooseSpawnPointControlPointWidget? point)
    {
        if (point == _selectedPoint) return;
        var previous = _selectedPoint;
        _selectedPoint = point;
        SelectedPoint = point?.PointId ?? 0;
        _changePoint.Set();
        if (previous is null) Widget.Map.AllyHome.Deselect();
        else previous.Deselect();
    }
}
