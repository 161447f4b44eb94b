using Engine;

namespace Client.Battle;

/// <summary>The pop-ups over one bar: a heal goes into the newest while that still counts.</summary>
internal sealed class HealPopUps(HealWidget template) : IDisposable
{
    private const int InitialCapacity = 6;

    private readonly ComponentPool<HealWidget> _healPool =
        new ComponentPool<HealWidget>(template, InitialCapacity, true, template.Transform.Parent).Fill();
    private HealWidget? _lastHealWidget;

    public void Show(int heal)
    {
        if (_lastHealWidget is { State: not HealWidget.WidgetState.Inactive })
        {
            _lastHealWidget.AddHeal(heal);
            return;
        }

        _lastHealWidget = _healPool.Get();
        _lastHealWidget.Init(heal, _healPool);
    }

    public void Dispose() => _healPool.Dispose();
}
