using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Keeps one pointer for each attacker and force of its hits, as long as it goes on hitting.</summary>
public sealed class IncomeDamageContainerUpdater(IIncomeDamageContainerWindow window, IBattleCameraView cameraView)
{
    private readonly Dictionary<IncomingDamageId, IDamageEffectWidget> _widgetMap = new(32);
    private readonly List<IDamageEffectWidget> _aliveWidgets = new(32);
    private int _lastTime;

    public void PostUpdate(GameState state, uint clientId)
    {
        if (state.ServerTime > _lastTime)
        {
            _lastTime = state.ServerTime;
            CreateWidgets(state, clientId);
        }

        for (var index = _aliveWidgets.Count - 1; index >= 0; index--)
        {
            var widget = _aliveWidgets[index];
            if (widget.IsAlive)
            {
                // Of a fallen attacker it points at where he fell, also when the player turns.
                var (world, id) = (state.WorldState, widget.Id.SourceId);
                if ((world.CTransform[id]?.Position ?? world.Dead[id]?.Position) is { } source) widget.UpdatePosition(source);
                continue;
            }

            _aliveWidgets.RemoveAt(index);
            _widgetMap.Remove(widget.Id);
            window.Return(widget);
        }
    }

    private void CreateWidgets(GameState state, uint clientId)
    {
        var danger = false;
        var list = state.WorldState.IncomingDamageList[clientId];
        for (var index = 0; index < (list?.Count ?? 0); index++)
        {
            var info = list!.CmpAt(index);
            var id = new IncomingDamageId(info.SourceId, (IncomingDamageType)DamageUtils.ToIncomingDamageType(info.Flags));
            if (!_widgetMap.TryGetValue(id, out var widget))
            {
                _widgetMap[id] = widget = window.Create(cameraView.BattleCamera, id);
                _aliveWidgets.Add(widget);
            }

            widget.Play();
            danger |= id.Type == IncomingDamageType.Strong;
        }

        window.SetDanger(danger);
    }
}
