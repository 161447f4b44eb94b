using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Pointers at whoever hits the player, larger for harder hits.</summary>
public sealed class IncomeDamageContainerWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<IncomeDamageContainerWidget>(prefabsProvider, uiRootProvider, "incomedamagecontainerwidget.prefab", false),
        IIncomeDamageContainerWindow
{
    private const int InitialCapacity = 10;

    private readonly Dictionary<IncomingDamageType, ComponentPool<DamageEffectWidget>> _pools = [];

    public IDamageEffectWidget Create(Camera battleCamera, IncomingDamageId damageId)
    {
        var widget = _pools[damageId.Type].Get();
        widget.Init(battleCamera, damageId);
        widget.SceneObject.Active = true;
        return widget;
    }

    public void Return(IDamageEffectWidget widget) => _pools[widget.Id.Type].Return((DamageEffectWidget)widget);

    public void SetDanger(bool inDanger) => Widget.SetDanger(inDanger);

    public override void Dispose()
    {
        foreach (var pool in _pools.Values) pool.Dispose();
        base.Dispose();
    }

    protected override void OnWidgetInstantiate()
    {
        _pools[IncomingDamageType.Weak] = Pool(Widget.SmallDamagePrefab);
        _pools[IncomingDamageType.Regular] = Pool(Widget.RegularDamagePrefab);
        _pools[IncomingDamageType.Strong] = Pool(Widget.BigDamagePrefab);
    }

    private ComponentPool<DamageEffectWidget> Pool(DamageEffectWidget template) =>
        new ComponentPool<DamageEffectWidget>(template, InitialCapacity, false, Widget.Transform).Fill();
}
