using Engine;

namespace Client.Battle;

/// <summary>Takes photos of creatures as they are equipped.</summary>
public interface IPhotoMaker
{
    /// <param name="renderData">Who is to be seen.</param>
    /// <param name="photo">Is painted over; it stays the caller's.</param>
    IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData renderData, Texture photo);

    /// <summary>Goes on with the photos that are not done. Call it once a frame while waiting for one.</summary>
    void ProcessPhotos();
}
