namespace VX.ResourceSystem;

/// <summary>What the manifest's provider does with bundles, to be awaited.</summary>
public static class ManifestProviderAsyncTasks
{
    extension(ManifestResourceProvider provider)
    {
        public Task LoadBundlesAsync(
            IReadOnlyList<BundleInfo> bundleInfos, OnProgress? progress = null, bool loadToMemory = false,
            RequestPriority priority = RequestPriority.Medium,
            LoadMode loadMode = LoadMode.Default) =>
            ResponseTask.Run(response => provider.LoadBundles(bundleInfos, response, progress, loadToMemory, priority, loadMode));

        public Task PreLoadAssets(
            IReadOnlyCollection<string> assetKeys, OnProgress? onProgress = null, RequestPriority priority = RequestPriority.Medium) =>
            ResponseTask.Run(response => provider.PreLoadAssets(assetKeys, response, onProgress, priority));
    }
}
