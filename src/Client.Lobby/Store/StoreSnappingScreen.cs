using Client.Kit;
using Engine;

namespace Client.Lobby;

/// <summary>What the store shows for one of its tabs.</summary>
public sealed class StoreSnappingScreen(StoreTab type, IReadOnlyList<RectTransform> items, RectTransform? separator)
    : SnappingScreen(items, separator)
{
    public StoreTab Type => type;

    public override float GetValue(int index) => Items[index].LocalPosition.X - (Items[index].Width / 2);
}
