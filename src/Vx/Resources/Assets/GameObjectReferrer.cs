using Engine;

namespace VX.ResourceSystem;

/// <summary>A scene object that needs assets. All who ask for the same object get the same referrer.</summary>
public sealed class GameObjectReferrer(SceneObject gameObject) : IReferrer
{
    private static readonly Dictionary<int, GameObjectReferrer> ReferrersHash = [];

    public SceneObject GameObject => gameObject;

    public static GameObjectReferrer Create(SceneObject? referrer)
    {
        lock (ReferrersHash)
        {
            if (referrer.IsGone()) throw new ArgumentNullException(nameof(referrer));
            // A dictionary lets go of entries while it is walked through.
            foreach (var (id, old) in ReferrersHash)
            {
                if (old.IsDisposed()) ReferrersHash.Remove(id);
            }

            if (!ReferrersHash.TryGetValue(referrer.InstanceId, out var found))
                ReferrersHash.Add(referrer.InstanceId, found = new GameObjectReferrer(referrer));
            return found;
        }
    }

    public static bool IsDestroyed(SceneObject? gameObject) => gameObject.IsGone();

    public bool IsDisposed() => IsDestroyed(gameObject);

    public override bool Equals(object? other) => other is GameObjectReferrer referrer && referrer.GameObject == gameObject;

    public override int GetHashCode() => gameObject.InstanceId;
}
