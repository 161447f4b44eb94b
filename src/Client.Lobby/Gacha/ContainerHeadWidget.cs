using Client.Screens;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The rarest creature of a container looks over its edge.</summary>
public sealed class ContainerHeadWidget : Component
{
    [Authored]
    private Image _picture = null!;

    public void Show(ITharnDb tharnDb, IEnumerable<BaseRewardContent> rewards)
    {
        var rarest = rewards.OfType<BaseTharnShardRewardContent>().MaxBy(static strands => strands.ShardRarity);
        _picture.Sprite = rarest is null ? null : tharnDb.GetUi(rarest.TharnDbId)?.TharnIcon;
        _picture.SceneObject.Active = _picture.Sprite is not null;
    }
}
