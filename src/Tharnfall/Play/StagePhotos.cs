using Client;
using Client.Battle;
using Client.Lobby;
using Engine;
using Tharn.Content;
using IPhotoMaker = Client.Battle.IPhotoMaker;

namespace Tharnfall.Play;

/// <summary>
/// Photographs the creatures for a match on the stage of the creature room, in all that they wear. Whoever has not been in the lobby has
/// no stage, and gets the photos that came with the content.
/// </summary>
internal sealed class StagePhotos(Profile3DView stage, ITharnDb tharnDb) : IPhotoMaker
{
    private readonly StoredPhotoMaker _stored = new(tharnDb);

    public IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData renderData, Texture photo)
    {
        var stored = _stored.MakeTharnPhoto(renderData, photo);
        if (stage.State == Profile3DState.Unloaded || photo.Height <= 0) return stored;
        // Wider than a card, which leaves out the tail's end: so the creature is seen larger.
        photo.SetPixels(photo.Height * 3 / 2, photo.Height, new byte[photo.Height * 3 / 2 * photo.Height * 4]);
        return stage.MakeTharnPhoto(renderData, photo, FadeFxType.None);
    }

    public void ProcessPhotos() => stage.ProcessPhotos();
}
