using System.Numerics;
using Engine;
using Tharn.Meta;

namespace Client.View;

/// <summary>The scene behind the lobby's screens, where the player's team stands. Nothing arrives without <see cref="Update"/>.</summary>
public interface ILobby3DView : IDisposable
{
    /// <summary>The scene is no longer on its way; creatures may still be.</summary>
    bool IsLoaded { get; }

    bool IsCameraMoving { get; }

    /// <summary>Null until the scene is there.</summary>
    Camera? Camera { get; }

    /// <summary>Off while another scene is to be seen.</summary>
    void SetActive(bool active);

    /// <param name="slot">From 1 to 5.</param>
    void ClearSlot(int slot);

    /// <summary>Slots count from 1 to 5. A creature that already stands there with these details stays.</summary>
    void SpawnTharn(
        int slot, int tharnId, TharnSize tharnSize, int armorId, int scopeId, int ammoId, int barrelId, int implantId = 0,
        int reactorId = 0);

    void Update();

    /// <summary>A creature that is seen at this point of the window answers.</summary>
    void Tap(Vector2 point);

    /// <summary>Brings the whole team into the picture.</summary>
    void InitCameraBaseTransition(bool immediately);

    /// <summary>Lets the creature of a new slot walk in.</summary>
    /// <param name="slotIndex">From 1 to 4: it counts from 0, and the first slot is never new.</param>
    void InitSlotFadeInTransition(int slotIndex);

    void TurnCameraOff();

    void TurnCameraOn();
}
