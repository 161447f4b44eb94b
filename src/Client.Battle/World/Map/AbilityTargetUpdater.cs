/*
 * Keeps as many markers active as there are targets and moves each to its target's position. Init
 * has to come first, since without the pool the show and hide calls do nothing. The nested pool
 * keeps active markers in a list, whose index matches the target's, and idle ones on a stack for
 * reuse.
 */
using Engine;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Puts a marker on each entity that an ability would hit.</summary>
public sealed class AbilityTargetUpdater(SceneObject abilityTargetTemplate) : IDisposable
{
    /// <summary>The content's template.</summary>
    public const string FileName = "ability_target.prefab";

    private ObjectPool? _targetViewPool;

    /// <summary>Before the fight: the first marker is made here, and costs no frame later.</summary>
    public void Init()
    {
        _targetViewPool = new ObjectPool(abilityTargetTemplate, 10);
        _targetViewPool.Take();
        _targetViewPool.Return();
    }

    /// <summary>0 for nobody.</summary>
    public void ShowTarget(GameState gameState, uint targetId)
    {
        // Sized before placing, because Place reads the marker at index 0.
        _targetViewPool?.Resize(targetId == 0 ? 0 : 1);
        if (targetId != 0) Place(gameState, targetId, 0);
    }

    public void ShowTargets(GameState gameState, IReadOnlyList<uint> targetIds)
    {
        // With 3 markers active and 5 targets, two more are taken; with 1 target, two go back.
        _targetViewPool?.Resize(targetIds.Count);
        for (var index = 0; index < targetIds.Count; index++) Place(gameState, targetIds[index], index);
    }

    public void HideTargets() => _targetViewPool?.Resize(0);

    public void Dispose() => _targetViewPool?.Dispose();

    private void Place(GameState gameState, uint targetId, int index)
    {
        if (gameState.WorldState.CTransform[targetId] is { } place && _targetViewPool is not null)
            _targetViewPool[index].Transform.Position = place.Position;
    }

    /// <summary>As many copies of a template as were asked for last; the others wait unseen.</summary>
    public sealed class ObjectPool(SceneObject template, int initialCapacity) : IDisposable
    {
        private readonly Stack<SceneObject> _inactiveObjects = new(initialCapacity);
        /// <summary>
        /// Grows and shrinks only at its end, so the markers that stay keep their indices.
        /// </summary>
        private readonly List<SceneObject> _activeObjects = new(initialCapacity);

        public SceneObject this[int index] => _activeObjects[index];

        public void Resize(int count)
        {
            while (_activeObjects.Count > count) Return();
            while (_activeObjects.Count < count) Take();
        }

        public void Take()
        {
            if (!_inactiveObjects.TryPop(out var marker))
            {
                marker = template.Instantiate();
                // A scene change does not clear these markers away, so Dispose has to destroy
                // them.
                marker.KeepAcrossScenes();
            }

            marker.Active = true;
            _activeObjects.Add(marker);
        }

        /// <summary>
        /// Needs at least one active marker; on an empty list the index below throws. Resize keeps
        /// to this by checking the count first.
        /// </summary>
        public void Return()
        {
            var last = _activeObjects[^1];
            _activeObjects.RemoveAt(_activeObjects.Count - 1);
            _inactiveObjects.Push(last);
            last.Active = false;
        }

        public void Dispose()
        {
            // Active and idle markers are in separate collections, and both have to be destroyed.
            foreach (var marker in _activeObjects) marker.DestroyNow();
            foreach (var marker in _inactiveObjects) marker.DestroyNow();
            _activeObjects.Clear();
            _inactiveObjects.Clear();
        }
    }
}
