using System.Collections;
using Engine;
using VX.Common.Engine;
using VX.Common.Responses;

namespace VX.ResourceSystem;

/// <summary>
/// Takes assets out of open bundles one frame after it was asked, so that many of them don't hold up one frame. A
/// <see cref="BundlesAssetMemoryCache"/> can be given it.
/// </summary>
public sealed class AssetsFromBundleLoader : IAssetsLoader<LoadAssetFromBundleRequest>
{
    public void ProcessRequest(LoadAssetFromBundleRequest request) => CoroutineManager.Instance.StartCoroutineInMainThread(Load(request));

    /// <summary>Who can't wait asks the bundle.</summary>
    public EngineObject ProcessRequestSync(LoadAssetFromBundleRequest request) => throw new NotImplementedException();

    private static IEnumerator Load(LoadAssetFromBundleRequest request)
    {
        // An asset is read in one go: there is nothing to tell between its beginning and its end.
        request.OnProgressChanged(0);
        yield return null;
        request.OnLoadComplete(Take(request));
    }

    private static ObjectResponse<EngineObject> Take(LoadAssetFromBundleRequest request)
    {
        try
        {
            return new(request.AssetBundle.LoadAsset(request.AssetKey, BundlesAssetMemoryCache.GetAssetTypeToLoad(request.AssetType)));
        }
        catch (KeyNotFoundException)
        {
            return new(new InvalidOperationException(
                $"'{request.AssetKey}' can't be loaded from bundle '{request.AssetBundle.Name}'."));
        }
        catch (Exception mistake)
        {
            return new(mistake);
        }
    }
}
