using System.Numerics;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The root of the screen with the bars over creatures.</summary>
public sealed class HpWidget : Component
{
    /// <summary>The template of one bar.</summary>
    public PlayerInfoWidget PlayerWidget = null!;
}

/// <summary>Hands out the bars over creatures and takes them back. What they show is up to whoever asks for them.</summary>
public sealed class HpWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<HpWidget>(prefabsProvider, uiRootProvider, "playerinfocontainer.prefab", false), IHpWindow
{
    private const int InitialCapacity = 12;

    private readonly List<PlayerInfoWidget> _playerInfoWidgets = new(InitialCapacity);

    /// <summary>They stay switched on, so that a bar can fade after its creature has gone.</summary>
    private readonly Stack<PlayerInfoWidget> _pooledObjects = new(InitialCapacity);

    private readonly BarStacking _stacking = new();

    public IPlayerInfoWidget CreateHp()
    {
        if (!_pooledObjects.TryPop(out var bar)) bar = MakeBar();
        _playerInfoWidgets.Add(bar);
        return bar;
    }

    public void Refresh(IPlayerInfoWidget bar, int tharnDbId)
    {
        bar.Height = tharnDb.GetUi(tharnDbId)?.Height ?? 0;
        bar.TharnFaction = tharnDb.GetFaction(tharnDbId)?.Faction ?? FactionType.Default;
    }

    public void DeleteHp(IPlayerInfoWidget bar)
    {
        for (var index = _playerInfoWidgets.Count - 1; index >= 0; index--)
        {
            if (_playerInfoWidgets[index] != bar) continue;
            _pooledObjects.Push(_playerInfoWidgets[index]);
            _playerInfoWidgets.RemoveAt(index);
            bar.SetActive(false, false);
            return;
        }
    }

    public void KeepLetterFree(Vector3 screenPlace)
    {
        if (screenPlace.Z < 0) return;
        var place = Widget.Transform.InverseTransformPoint(screenPlace with { Z = 0 });
        _stacking.KeepFree(new Vector2(place.X, place.Y));
    }

    public void KeepPanelFree() => _stacking.KeepPanelFree();

    public void Sort()
    {
        for (var index = 0; index < _playerInfoWidgets.Count; index++)
        {
            var bar = _playerInfoWidgets[index].Transform;
            if (bar.SiblingIndex != index) bar.SiblingIndex = index;
        }

        foreach (var bar in _pooledObjects) bar.FadeInPlace();
        _stacking.Arrange(_playerInfoWidgets);
    }

    protected override void OnWidgetInstantiate()
    {
        while (_pooledObjects.Count < InitialCapacity) _pooledObjects.Push(MakeBar());
    }

    private PlayerInfoWidget MakeBar() => Widget.PlayerWidget.SceneObject.Instantiate(Widget.Transform).GetComponent<PlayerInfoWidget>()!;
}
