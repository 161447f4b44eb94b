using Engine;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>One icon of the status bar, there for as long as something holds.</summary>
internal abstract class SingleStatusUpdaterBase(IStatusBar statusBar, Sprite? sprite, StatusEffectStyle style)
{
    private IStatusEffect? _effect;

    public void Update(GameState state, uint clientId, int tick)
    {
        if (!IsActive(state, clientId, tick))
        {
            _effect?.Dispose();
            _effect = null;
            return;
        }

        _effect ??= Init(state, clientId);
        UpdateProgress(state, clientId, tick, _effect);
    }

    protected abstract bool IsActive(GameState state, uint clientId, int tick);

    /// <summary>Makes the icon, each time that it appears.</summary>
    protected virtual IStatusEffect Init(GameState state, uint clientId) => CreateIcon(sprite);

    protected abstract void UpdateProgress(GameState state, uint clientId, int tick, IStatusEffect icon);

    protected IStatusEffect CreateIcon(Sprite? picture) => statusBar.CreateStatusEffect(picture, style);
}
