using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Tells which effects nobody would see. It knows the camera as it stood at the last update.</summary>
public sealed class FxFrustumCulling(Camera camera)
{
    private readonly Plane[] _frustumPlanes = new Plane[6];
    private Vector3 _cameraPosition;
    private bool _cullingEnabled = true;

    public void SetCullingEnabled(bool enabled) => _cullingEnabled = enabled;

    public void Update()
    {
        if (!_cullingEnabled || camera.IsGone()) return;
        _cameraPosition = camera.Transform.Position;
        camera.GetFrustumPlanes(_frustumPlanes);
    }

    /// <summary>The point is out of the picture.</summary>
    public bool CullPoint(Vector3 point)
    {
        if (!_cullingEnabled) return false;
        foreach (var plane in _frustumPlanes)
        {
            if (Plane.DotCoordinate(plane, point) < 0) return true;
        }

        return false;
    }

    /// <summary>From the camera.</summary>
    public float DistanceToPointSq(Vector3 point) => _cullingEnabled ? Vector3.DistanceSquared(_cameraPosition, point) : 0;
}
