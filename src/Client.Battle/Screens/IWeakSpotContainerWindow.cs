using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

public interface IWeakSpotContainerWindow : IExtendedWindow
{
    IWeakSpotWidget CreateWeakSpot();
}

public interface IWeakSpotWidget : IDisposable
{
    void PlayOpen();

    void UpdateWidget(Vector3 targetPos, Camera currentCam, float heat, bool forcedInvisible);

    void PlayClose();

    void SetActive(bool val);
}
