using System.Numerics;
using Client.Creatures;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>
/// The drawn body of one creature of one player, with its weapons. It is built as soon as its parts are loaded and serves all its lives,
/// so that nobody's arrival stops the fight for a moment.
/// </summary>
internal sealed class ShownBody(TharnResourcesContainer resources, ITharnWorld world)
{
    /// <summary>Out of sight, where a new body spends the frame in which its components start.</summary>
    private static readonly Vector3 Backstage = new(0, -10000, 0);

    private readonly List<WeaponBehaviour?> _weapons = [];
    private TharnBody? _body;
    private double _hiddenAt = double.MaxValue;

    public TharnResourcesContainer Resources => resources;

    public MountPointScript? Frame { get; private set; }

    /// <summary>One for each mount point; null where that has no lever.</summary>
    public IReadOnlyList<WeaponBehaviour?> Weapons => _weapons;

    /// <summary>Null while it waits for its next life.</summary>
    public TharnBody? Seen => _body.IsAlive() && _body.SceneObject.Active ? _body : null;

    private static double Now => Runtime.Current.Clock.Time;

    public void Update()
    {
        if (_body is null && resources.AsyncResultType == AsyncResultType.Complete) (_body, _hiddenAt) = (Build(), Now);
        else if (_body is not null && Now > _hiddenAt) (_body.SceneObject.Active, _hiddenAt) = (false, double.MaxValue);
    }

    /// <summary>For another life. Its parts must be loaded.</summary>
    public TharnBody Enter(Vector3 position, Quaternion rotation)
    {
        var body = _body ??= Build();
        Place(position, rotation);
        (body.SceneObject.Active, body.IsAlreadySpawned, _hiddenAt) = (true, false, double.MaxValue);
        (body.Materials as TharnMaterialManager)?.Reset();
        body.GetComponent<TharnMotion>()!.Revive();
        return body;
    }

    /// <summary>Right where it is in the match, also with its head in a rock: shots meet it there.</summary>
    public void Place(Vector3 position, Quaternion rotation) => _body?.Transform.SetPositionAndRotation(position, rotation);

    /// <summary>It lies there with its weapons on its back until it has burnt away.</summary>
    public void Fall()
    {
        if (_body.IsGone()) return;
        // The weapons sink with the body. A lever that still points where they last aimed would throw them around.
        foreach (var weapon in _weapons) weapon?.MountPoint?.ResetRotation();
        _hiddenAt = Now + ((_body.Materials as TharnMaterialManager)?.PlayDeathFx() ?? 0) - 0.1f;
    }

    public void Destroy()
    {
        if (_body.IsAlive()) _body.SceneObject.DestroyNow();
    }

    private TharnBody Build()
    {
        var copy = resources.Prefab.Result!.Instantiate(Backstage, Quaternion.Identity);
        copy.KeepAcrossScenes();
        var body = copy.GetComponent<TharnBody>()
            ?? throw new InvalidOperationException($"The creature template \"{copy.Name}\" has no body.");
        body.Animator ??= copy.GetComponent<Animator>() ?? copy.AddComponent<Animator>();
        var motion = TharnMotion.Install(body, (x, z) => FindGround(body, x, z));
        resources.ApplyResources(body);
        Frame = copy.GetComponentInChildren<MountPointScript>(true);
        foreach (var mount in Frame?.WeaponMountPoints ?? [])
        {
            var weapon = mount.Lever?.AddComponent<WeaponBehaviour>();
            if (weapon is not null) (weapon.MountPoint, weapon.GunLight) = (mount, weapon.GetComponentInChildren<GunLight>(true));
            _weapons.Add(weapon);
        }

        if (Frame is not null) motion.Carry(Frame);
        if (body.Materials is null) copy.AddComponent<TharnMaterialManager>();
        (body.Materials as TharnMaterialManager)?.RenderersChanged();
        return body;
    }

    /// <summary>The ground near the creature's own height: it may walk under an arch.</summary>
    private float FindGround(TharnBody body, float x, float z)
    {
        const float above = 1.6f, below = 3.5f;
        var height = body.Transform.Position.Y;
        var from = new Vector3(x, height + above, z);
        return world.Raycast(from, -Vector3.UnitY, out RayHit hit, above + below, 1 << LayerIds.Geometry) ? hit.Point.Y : height;
    }
}
