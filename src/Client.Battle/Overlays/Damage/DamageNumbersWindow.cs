using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The root of the screen with damage numbers; they lie below it.</summary>
public sealed class DamageNumbersContainerWidget : Component;

/// <summary>Numbers over everything that the player damages.</summary>
public sealed class DamageNumbersWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<DamageNumbersContainerWidget>(
        prefabsProvider, uiRootProvider, "damagenumberscontainer.prefab", false, null, BigDamageNumberTemplate), IDamageNumbersWindow
{
    private const string BigDamageNumberTemplate = "bigdamagenumber.prefab";
    private const int InitialCapacity = 10;

    private readonly List<DamageNumberGroupWidget> _damageGroups = new(InitialCapacity);
    private ComponentPool<DamageNumberGroupWidget>? _damagePool;

    public IReadOnlyList<IDamageNumberGroup> DamageGroups => _damageGroups;

    public IDamageNumberGroup CreateDamageGroup(uint targetId)
    {
        foreach (var group in _damageGroups)
        {
            if (group.TargetId == targetId && group.IsAlive) return group;
        }

        var added = _damagePool!.Get();
        added.Init(targetId);
        _damageGroups.Add(added);
        return added;
    }

    public void CleanUpDamageGroups()
    {
        for (var index = _damageGroups.Count - 1; index >= 0; index--)
        {
            var group = _damageGroups[index];
            if (group.IsAlive) continue;
            _damagePool!.Return(group);
            _damageGroups.RemoveAt(index);
        }

        for (var index = _damageGroups.Count - 1; index >= 0; index--) _damageGroups[index].StackSum(_damageGroups);
    }

    public override void Dispose()
    {
        _damagePool?.Dispose();
        base.Dispose();
    }

    protected override void OnWidgetInstantiate() =>
        _damagePool = new ComponentPool<DamageNumberGroupWidget>(
            this.GetTemplate<DamageNumberGroupWidget>(GetResourceById(BigDamageNumberTemplate)), InitialCapacity, true,
            Widget.Transform).Fill();
}
