/*
 * Makes scene objects from prefabs and ties each prefab's lifetime to the objects made of it. The
 * short overloads lead to two that do the work, one synchronous and one with a response handler.
 * Both take a referrer and a lock id from PrefabInstancesReferrerFactory, load the prefab in that
 * referrer's name, run the instantiate method and trade the lock for the instance through
 * AddInstance. A path that yields no instance must unlock instead, or the referrer never counts as
 * disposed.
 */
using Engine;

namespace VX.ResourceSystem;

/// <summary>
/// The returned object is the one the referrer watches, so the prefab is kept for as long as that
/// object lives.
/// </summary>
public delegate SceneObject InstantiateMethod(SceneObject prefab);

public delegate SceneObject InstantiateWithParentMethod(SceneObject prefab, Transform parent);

/// <summary>Loads a template and makes an object of it, which then keeps the template in memory.</summary>
public static class InstantiatePrefabsExtensions
{
    extension(AssetsProvider provider)
    {
        public SceneObject InstantiatePrefab(string assetName) => provider.InstantiatePrefab(assetName, Clone);

        public SceneObject InstantiatePrefab(string assetName, InstantiateMethod instantiateMethod)
        {
            // The lock is taken before the load, because a referrer with neither locks nor living
            // instances counts as disposed and could be cleared away midway.
            var referrer = PrefabInstancesReferrerFactory.GetReferrer(assetName, out var lockId);
            try
            {
                var instance = instantiateMethod(provider.LoadAsset<SceneObject>(assetName, referrer));
                // Adds the instance and drops the lock in one step, so the referrer does not look
                // disposed in between.
                referrer.AddInstance(instance, lockId);
                return instance;
            }
            catch
            {
                // Reached when the load fails and when the instantiate method throws; both leave
                // no instance to hold the prefab.
                referrer.Unlock(lockId);
                throw;
            }
        }

        public SceneObject InstantiatePrefab(string assetName, Transform parent) => provider.InstantiatePrefab(assetName, parent, Clone);

        public SceneObject InstantiatePrefab(string assetName, Transform parent, InstantiateWithParentMethod instantiateMethod) =>
            provider.InstantiatePrefab(assetName, prefab => instantiateMethod(prefab, parent));

        public LoadAssetRequest<SceneObject> InstantiatePrefab(
            string assetName, OnResponse<SceneObject> onResponse, OnProgress? onProgress = null,
            RequestPriority priority = RequestPriority.Medium,
            ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default) =>
            provider.InstantiatePrefab(assetName, Clone, onResponse, onProgress, priority, forceReferenceInfo, loadMode);

        public LoadAssetRequest<SceneObject> InstantiatePrefab(
            string assetName, Transform parent, OnResponse<SceneObject> onResponse, InstantiateWithParentMethod? instantiateMethod = null,
            OnProgress? onProgress = null, RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null,
            LoadMode loadMode = LoadMode.Default) =>
            provider.InstantiatePrefab(
                assetName, prefab => (instantiateMethod ?? Clone)(prefab, parent), onResponse, onProgress, priority, forceReferenceInfo,
                loadMode);

        public LoadAssetRequest<SceneObject> InstantiatePrefab(
            string assetName, InstantiateMethod instantiateMethod, OnResponse<SceneObject> onResponse, OnProgress? onProgress = null,
            RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null,
            LoadMode loadMode = LoadMode.Default)
        {
            // Names are compared in lower case, but each call gets its own lock: the first two
            // calls, for "Tree" and "tree", share one referrer and hold locks 1 and 2.
            var referrer = PrefabInstancesReferrerFactory.GetReferrer(assetName, out var lockId);
            // Stays null if LoadAsset throws or answers before it returns, hence the check in
            // Release.
            LoadAssetRequest<SceneObject>? request = null;
            try
            {
                request = provider.LoadAsset<SceneObject>(
                    assetName, referrer, Instantiate, onProgress, priority, forceReferenceInfo, loadMode);
                // A canceled request may bring no response, so the lock is given back here as
                // well.
                request.Canceled += Release;
                return request;
            }
            catch
            {
                Release();
                throw;
            }

            // May run more than once: lock ids are not reused, and removing one that is already
            // gone changes nothing. That also makes a cancel after success harmless to the new
            // instance.
            void Release()
            {
                referrer.Unlock(lockId);
                if (request is not null) request.Canceled -= Release;
            }

            void Instantiate(Common.Responses.ObjectResponse<SceneObject> response)
            {
                if (response.HasErrors)
                {
                    Release();
                    onResponse(response);
                    return;
                }

                SceneObject instance;
                try
                {
                    // Runs the caller's code; an exception from it becomes an error response,
                    // since the caller of InstantiatePrefab may have returned long ago.
                    instance = instantiateMethod(response.Object!);
                }
                catch (Exception mistake)
                {
                    Release();
                    onResponse.Call(mistake);
                    return;
                }

                // Done before the handler is called, so the instance already holds the prefab even
                // if the handler throws.
                referrer.AddInstance(instance, lockId);
                onResponse.Call(instance);
            }
        }
    }

    private static SceneObject Clone(SceneObject prefab) => prefab.Instantiate();

    private static SceneObject Clone(SceneObject prefab, Transform parent) => prefab.Instantiate(parent);
}
