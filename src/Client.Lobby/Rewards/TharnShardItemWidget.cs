using Client.Texts;
using Client.View;
using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Strands of a creature as a reward.</summary>
public sealed class TharnShardItemWidget : PoolObject
{
    public SceneObject CornerMarker = null!;
    public Image TharnIcon = null!;
    public StateStyleComponent RarityStyle = null!;
    public Text ShardCountText = null!;

    /// <param name="amountSize">Of its letters.</param>
    public void SetWidgetSize(bool isSmall, float amountSize)
    {
        ShardCountText.FontSize = amountSize;
        CornerMarker.Active = ShardCountText.SceneObject.Active = !isSmall;
    }

    public void SetTharn(Sprite? icon, Rarity rarity)
    {
        TharnIcon.Sprite = icon;
        RarityStyle.ApplyStyle((int)rarity);
    }

    public void SetCount(int count)
    {
        ShardCountText.SceneObject.Active = true;
        ShardCountText.Write(count);
    }

    public void SetCount(int min, int max)
    {
        SetCount(min);
        if (min != max) ShardCountText.Value = LocalizationWrapper.Localize(LocalizationKeys.TharnShardRange, min, max);
    }

    public void HideCount() => ShardCountText.SceneObject.Active = false;
}
