using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// Takes the pictures of creatures and abilities that screens show. Each goes into the texture that the asking screen owns.
/// </summary>
public interface IPhotoMaker
{
    IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData tharn, Texture photo, FadeFxType fade);

    IAsyncResult<Texture> MakeAbilityPhoto(int abilityDbId, Rarity background, Texture photo);

    /// <summary>Each frame while a photo is awaited.</summary>
    void ProcessPhotos();
}

/// <summary>What of a photographed creature is faded out.</summary>
[Flags]
public enum FadeFxType
{
    None = 0,
    FadeWeapons = 2,
    FadeTharn = 4,

    /// <summary>Only its outline is left.</summary>
    FadeShards = 8,
}
