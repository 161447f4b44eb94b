using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

public interface IDeathMarkerWindow : IExtendedWindow
{
    IDeathMarkerWidget Create();
}

public interface IDeathMarkerWidget : IDisposable
{
    void Play(Vector3 position, bool isAlly, Camera currentCam);
}
