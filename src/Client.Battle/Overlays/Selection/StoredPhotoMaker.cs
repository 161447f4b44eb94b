using Client.Screens;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Hands out the photos that were taken when the content was built: each creature with its weapon, without equipment.</summary>
public sealed class StoredPhotoMaker(ITharnDb tharnDb) : IPhotoMaker
{
    public IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData renderData, Texture photo)
    {
        // Where nothing is drawn, pictures have no pixels.
        if (tharnDb.GetUi(renderData.TharnDbId)?.TharnIconBig?.Texture is { Pixels.Length: > 0 } stored)
            photo.SetPixels(stored.Width, stored.Height, stored.Pixels);
        return AsyncResult<Texture>.Completed(photo);
    }

    public void ProcessPhotos()
    {
    }
}
