using Engine;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>On a root of the lobby's scene: where the creatures stand, and from where the camera sees them.</summary>
public sealed class LobbyBehaviour : Component
{
    public List<LobbySlot> Slots = [];
    public Camera LobbyCamera = null!;

    /// <summary>Stands in for the camera while that is off.</summary>
    public LastLook? LastLook;

    /// <summary>Where the camera's way in begins.</summary>
    public Transform LobbyBasePosition = null!;

    /// <summary>The camera's field of view.</summary>
    public AspectFov Fov = new();

    /// <summary>One entry for each number of creatures, from one on.</summary>
    [Authored]
    private List<LobbySlotViewPositions?> _slotViewPositions = [];

    public Transform GetCameraTargetPosition(int slotIndex, TharnSize tharnSize)
    {
        if (_slotViewPositions.ElementAtOrDefault(slotIndex) is { } positions) return positions.GetPositionByTharnSize(tharnSize);
        Log.Error($"Wrong camera settings for \"{slotIndex + 1}\" tharn slot");
        return LobbyBasePosition;
    }
}

/// <summary>Marks where one creature of the team stands.</summary>
public sealed class LobbySlot : Component;
