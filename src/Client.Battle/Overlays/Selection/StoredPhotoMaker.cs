using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Hands out the photos that were taken when the content was built: each creature with its weapon, without equipment.</summary>
public sealed class StoredPhotoMaker(ITharnDb tharnDb) : IPhotoMaker
{
    /// <summary>Answers the stored picture itself: once it was drawn anywhere, it has no pixels left to copy.</summary>
    public IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData renderData, Texture photo) =>
        AsyncResult<Texture>.Completed(tharnDb.GetUi(renderData.TharnDbId)?.TharnIconBig?.Texture ?? photo);

    public void ProcessPhotos()
    {
    }
}
