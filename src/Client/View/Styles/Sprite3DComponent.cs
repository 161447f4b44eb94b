using Engine;

namespace Client.View;

/// <summary>Shows a picture on the mesh of its object.</summary>
public sealed class Sprite3DComponent : Component
{
    public void ApplySprite(Sprite sprite) =>
        GetComponent<Renderer>()?.Material?.Properties.SetTexture(Material.MainTextureId, sprite.Texture);
}
