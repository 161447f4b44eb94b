using Engine;

namespace Client.Battle;

/// <summary>Takes photos of creatures as they are equipped.</summary>
public interface IPhotoMaker
{
    /// <param name="renderData">Who is to be seen.</param>
    /// <param name="photo">To paint over; it stays the caller's.</param>
    /// <returns>That photo, or one that was there already.</returns>
    IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData renderData, Texture photo);

    /// <summary>Goes on with the photos that are not done. Call it once a frame while waiting for one.</summary>
    void ProcessPhotos();
}
