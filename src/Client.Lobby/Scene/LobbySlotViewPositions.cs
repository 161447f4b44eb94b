using Engine;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>From where the camera sees a number of creatures, by the size of the largest.</summary>
public sealed class LobbySlotViewPositions : Component
{
    [Authored]
    private List<LobbySlotViewPosition> _positions = [];

    public Transform GetPositionByTharnSize(TharnSize tharnSize)
    {
        if (_positions.Find(position => position.TharnSize == tharnSize) is { } found) return found.Position;
        Log.Error($"Camera settings missing for \"{tharnSize}\" tharn size ");
        return _positions[0].Position;
    }
}

/// <summary>The camera's place for one size.</summary>
public sealed class LobbySlotViewPosition
{
    public TharnSize TharnSize;
    public Transform Position = null!;
}
