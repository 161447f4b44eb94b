using Engine;

namespace VX.ResourceSystem;

/// <summary>What an asset provider does, to be awaited.</summary>
public static class AssetProviderAsyncTasks
{
    extension(AssetsProvider provider)
    {
        public Task<TAsset> LoadAssetAsync<TAsset>(
            string key, IReferrer referrer, OnProgress? progress = null, RequestPriority priority = RequestPriority.Medium,
            ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default) where TAsset : class =>
            ResponseTask.Run<TAsset>(response =>
                provider.LoadAsset(key, referrer, response, progress, priority, forceReferenceInfo, loadMode));

        /// <summary>By asset key.</summary>
        public async Task<IReadOnlyDictionary<string, TAsset>> LoadAssetsAsync<TAsset>(
            IReadOnlyCollection<string> keys, IReferrer referrer, OnProgress? progress = null,
            RequestPriority priority = RequestPriority.Medium,
            ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default) where TAsset : class
        {
            IReadOnlyList<LoadAssetRequest<TAsset>> requests = [];
            await ResponseTask.Run(response =>
                requests = provider.LoadAssets<TAsset>(keys, referrer, response, progress, priority, forceReferenceInfo, loadMode))
                .ConfigureAwait(false);
            var assets = new Dictionary<string, TAsset>();
            foreach (var request in requests) assets[request.AssetKey] = request.Resource!;
            return assets;
        }

        public Task<SceneObject> InstantiatePrefabAsync(
            string key, OnProgress? progress = null, RequestPriority priority = RequestPriority.Medium,
            ReferenceInfo? forceReferenceInfo = null,
            LoadMode loadMode = LoadMode.Default) =>
            ResponseTask.Run<SceneObject>(response =>
                provider.InstantiatePrefab(key, response, progress, priority, forceReferenceInfo, loadMode));

        public Task<SceneObject> InstantiatePrefabAsync(
            string key, InstantiateMethod instantiate, OnProgress? progress = null, RequestPriority priority = RequestPriority.Medium,
            ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default) =>
            ResponseTask.Run<SceneObject>(response =>
                provider.InstantiatePrefab(key, instantiate, response, progress, priority, forceReferenceInfo, loadMode));

        public Task<SceneObject> InstantiatePrefabAsync(
            string key, Transform parent, InstantiateWithParentMethod? instantiate = null, OnProgress? progress = null,
            RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null,
            LoadMode loadMode = LoadMode.Default) =>
            ResponseTask.Run<SceneObject>(response =>
                provider.InstantiatePrefab(key, parent, response, instantiate, progress, priority, forceReferenceInfo, loadMode));

        public Task<LoadedScene> LoadSceneAsync(
            string key, OnProgress? progress = null, SceneLoadMode loadSceneMode = SceneLoadMode.Single,
            RequestPriority priority = RequestPriority.Medium,
            LoadMode loadMode = LoadMode.Default) =>
            ResponseTask.Run<LoadedScene>(response => provider.LoadScene(key, response, progress, loadSceneMode, priority, loadMode));

        public Task UnloadSceneAsync(LoadedScene scene) => ResponseTask.Run(response => provider.UnloadSceneAsync(scene, response));
    }
}
