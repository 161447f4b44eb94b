/*
 * Keeps the creatures of a match in fixed slots, chosen by the player's AvatarIndex. A slot goes
 * through CreateResourceContainer, which starts loading, then CreateTharn once the prefab is
 * there, and finally DestroyTharn, which empties it for the next creature. The effects container
 * is told of each step, so that it knows which bodies and weapons are expected, present or gone.
 * Dispose ends all slots at once.
 */
using System.Numerics;
using Client.Creatures;
using Engine;
using Engine.Physics;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Owns the shown bodies of a match: loads them, builds them with their weapons, and lets them end.</summary>
public sealed class TharnBodyView : ITharnBodyView, IDisposable
{
    /// <summary>
    /// The number of slots. Every AvatarIndex must lie between 0 and 11, as the array is read
    /// without a check.
    /// </summary>
    private const int MostBodies = 12;

    /// <summary>
    /// The answer for unknown ids. All callers share its Weapons list, so nobody may add to it.
    /// </summary>
    private static readonly TharnBodyData EmptyData = new() { Weapons = [] };

    private readonly IFxSpawnPlaceContainer _fxContainer;
    private readonly ITharnDb _tharnDb;
    private readonly IResourceProvider _resourceProvider;
    private readonly ITharnWorld _world;
    private readonly SceneObject _referrer;
    private readonly Dictionary<uint, int> _idToIndexMap = new(MostBodies);
    private readonly TharnBodyData[] _data = new TharnBodyData[MostBodies];
    private readonly TharnResourcesBuilderFactory _builderFactory = new();

    /// <param name="fxContainer">Learns of everything that effects can attach to.</param>
    /// <param name="tharnDb">What each creature looks like.</param>
    /// <param name="resourceProvider">Where the templates come from.</param>
    /// <param name="world">The ground on which the feet stand.</param>
    public TharnBodyView(IFxSpawnPlaceContainer fxContainer, ITharnDb tharnDb, IResourceProvider resourceProvider, ITharnWorld world)
    {
        (_fxContainer, _tharnDb, _resourceProvider, _world) = (fxContainer, tharnDb, resourceProvider, world);
        _referrer = new SceneObject("TharnViewReferrer");
        _referrer.KeepAcrossScenes();
        // DestroyTharn walks through the weapons of unused slots too, for instance from Dispose,
        // so the list must never be null.
        for (var index = 0; index < _data.Length; index++) _data[index].Weapons = [];
    }

    public int Count => _data.Length;

    /// <summary>
    /// Hands out a copy of the slot. Its fields don't follow later changes, but the Weapons list is
    /// the slot's own.
    /// </summary>
    public TharnBodyData this[int avatarIndex] => _data[avatarIndex];

    public TharnBodyData FindBody(uint avatarId) => _idToIndexMap.TryGetValue(avatarId, out var index) ? _data[index] : EmptyData;

    /// <summary>Loads every creature that the players have with them, so that none of them stops the fight for a moment when it comes.</summary>
    public void Preload(GameState gameState)
    {
        foreach (var (id, member) in gameState.RuleBook.DropTeamMember)
        {
            // The returned container is not kept; the call only starts the loading. Members
            // without details are passed over.
            if (gameState.RuleBook.DropTeamMemberDetails[id] is { } details) Load(member.TharnDbId, details.ArmorId, details.ScopeId, details.AmmoId, details.BarrelId);
        }
    }

    /// <summary>Starts to load what the player's creature is made of.</summary>
    public TharnBodyData CreateResourceContainer(in PlayerModel player)
    {
        ref var data = ref _data[player.AvatarIndex];
        data.ResourcesContainer = Load(player.TharnDbId, player.ArmorDbId, player.ScopeDbId, player.AmmoDbId, player.BarrelDbId);
        data.DropTeamId = player.DropTeamId;
        // Announces the body and its weapons before they exist. The announcement is followed by
        // AddSpawnPlace when they are built, or withdrawn by Forget when the slot is emptied.
        _fxContainer.RegisterSpawnPlaceLoading(player.AvatarId);
        var weapons = player.Weapons;
        for (var index = 0; index < weapons.Count; index++) _fxContainer.RegisterSpawnPlaceLoading(weapons[index].WeaponId);
        return data;
    }

    /// <summary>Builds the creature from its loaded parts.</summary>
    public TharnBodyData CreateTharn(in PlayerModel player)
    {
        // A reference into the array, so that what CreateBody writes stays in the slot.
        ref var data = ref _data[player.AvatarIndex];
        // The body comes first, because the weapons are mounted on a frame found inside it.
        CreateBody(ref data, player);
        InitializeWeapons(data, player);
        _idToIndexMap[player.AvatarId] = player.AvatarIndex;
        data.IsAlive = true;
        // Dropped once the creature is built, so building again needs a new call of
        // CreateResourceContainer.
        data.ResourcesContainer = null;
        return data;
    }

    public void DestroyTharn(int avatarIndex) => DestroyTharn(avatarIndex, false);

    /// <param name="avatarIndex">The slot.</param>
    /// <param name="dispose">At once, without a death to be seen.</param>
    public void DestroyTharn(int avatarIndex, bool dispose)
    {
        ref var data = ref _data[avatarIndex];
        foreach (var weapon in data.Weapons)
        {
            Forget(weapon.WeaponId);
            // A fallen creature keeps its weapon on its back until both are gone.
            if (dispose || data.Body.IsGone()) weapon.Dispose();
            else weapon.DestroyNow();
        }

        if (data.Body.IsAlive())
        {
            Forget(data.Body.EntityId);
            End(data.Body, dispose);
        }

        // Emptied in place rather than replaced, since copies of the slot handed out earlier share
        // this list.
        data.Weapons.Clear();
        data.Weapons.Frame = null;
        // The copy made by "with" keeps the same, now empty, Weapons list for the next creature.
        data = data with { ResourcesContainer = null, Body = null, DropTeamId = 0, IsAlive = false };
    }

    /// <summary>For films of the empty map.</summary>
    public void RemoveAllSurfaces()
    {
        foreach (var data in _data)
        {
            if (data.Body.IsAlive()) data.Body.Materials?.SetTharnInvisible(true);
        }
    }

    public void Dispose()
    {
        // Bodies go before the referrer for which their resources were loaded.
        for (var index = 0; index < _data.Length; index++) DestroyTharn(index, true);
        if (!_referrer.IsDestroyed) _referrer.DestroyNow();
    }

    private static void End(TharnBody body, bool dispose)
    {
        var materials = body.Materials as TharnMaterialManager;
        if (dispose)
        {
            materials?.Cleanup();
            body.SceneObject.DestroyNow();
            return;
        }

        // Who falls while he looks through the scope is seen falling too.
        body.SetZoomed(false);
        // The body goes slightly before its death effect ends: a returned 2 gives a delay of 1.9.
        // Without a material manager the result would be -0.1, which Max raises to 0.
        body.SceneObject.Destroy(MathF.Max((materials?.PlayDeathFx() ?? 0) - 0.1f, 0));
    }

    private TharnResourcesContainer Load(int tharnDbId, int armorDbId, int scopeDbId, int ammoDbId, int barrelDbId) =>
        _builderFactory.CreateTharnGameplayResourceBuilder(
            _tharnDb.GetRender(tharnDbId), _tharnDb.FindArmorLook(armorDbId), _tharnDb.GetWeaponSettings(tharnDbId),
            _tharnDb.FindDetailLook(scopeDbId), _tharnDb.FindDetailLook(ammoDbId), _tharnDb.FindDetailLook(barrelDbId))
            .GetResourcesAsync(_referrer, _resourceProvider);

    private void Forget(uint id)
    {
        _fxContainer.RemoveSpawnPlace(id);
        _fxContainer.RemoveSpawnPlaceLoading(id);
    }

    private void CreateBody(ref TharnBodyData data, in PlayerModel player)
    {
        // Expects CreateResourceContainer to have run and the prefab to be loaded; a missing
        // result fails on the next line.
        var resources = data.ResourcesContainer!;
        var copy = resources.Prefab.Result!.Instantiate(player.Position, player.Rotation);
        copy.KeepAcrossScenes();
        var body = copy.GetComponent<TharnBody>() ?? throw new InvalidOperationException($"The creature template \"{copy.Name}\" has no body.");
        // DestroyTharn later uses this id to withdraw the body from the effects container.
        body.EntityId = player.AvatarId;
        // Takes the body's own animator, else one on the same object, else a new one, so there is
        // one in every case.
        body.Animator ??= copy.GetComponent<Animator>() ?? copy.AddComponent<Animator>();
        TharnMotion.Install(body, FindGround(body));
        resources.ApplyResources(body);
        // Checked after ApplyResources, so a manager is added only if the body still has none.
        if (body.Materials is null) copy.AddComponent<TharnMaterialManager>();
        body.SetIsAlly(player.IsAlly);
        body.SetIsPlayer(player.IsClient);
        if (player.IsClient) body.GetComponent<ModelInstance>()?.KeepFinest();
        _fxContainer.AddSpawnPlace(player.AvatarId, body);
        (data.Body, data.ServerSpawnTick) = (body, player.SpawnTick);
        // The shadow distance is one setting for the whole picture, so only the player's own
        // creature may change it, and only if its body names a distance above 0.
        if (!player.IsClient || body.ShadowDistance <= 0 || Runtime.Current.Graphics.Pipeline is not GGXRenderPipelineAsset) return;
        GGXRenderSettings.ShadowDistance = body.ShadowDistance;
        Log.Debug($"shadow distance applied {body.ShadowDistance}");
    }

    /// <summary>The ground near the creature's own height: it may walk under an arch.</summary>
    private Func<float, float, float> FindGround(TharnBody body)
    {
        // The ray starts 1.6 above the body and ends 3.5 below it: at height 10 it finds ground
        // between 11.6 and 6.5. A roof above 11.6 is ignored.
        const float above = 1.6f, below = 3.5f;
        return (x, z) =>
        {
            // Read at each call, so the search follows the body as it climbs or falls.
            var height = body.Transform.Position.Y;
            // Only the geometry layer counts. When nothing is hit, the body's own height serves as
            // the ground.
            return _world.Raycast(new Vector3(x, height + above, z), -Vector3.UnitY, out RayHit hit, above + below, 1 << LayerIds.Geometry) ? hit.Point.Y : height;
        };
    }

    private void InitializeWeapons(in TharnBodyData data, in PlayerModel player)
    {
        var frame = data.Body!.SceneObject.GetComponentInChildren<MountPointScript>(true);
        data.Weapons.Frame = frame;
        data.Weapons.Clear();
        var weapons = player.Weapons;
        for (var index = 0; index < weapons.Count; index++)
        {
            // A weapon without a frame, a mount point or a lever is not built, and the remaining
            // ones still are.
            if (frame is null || index >= frame.WeaponMountPoints.Length || frame.WeaponMountPoints[index].Lever is not { } lever)
            {
                // Effects must not wait for it.
                _fxContainer.RemoveSpawnPlaceLoading(weapons[index].WeaponId);
                continue;
            }

            var weapon = lever.AddComponent<WeaponBehaviour>();
            (weapon.MountPoint, weapon.WeaponId, weapon.GunLight) = (frame.WeaponMountPoints[index], weapons[index].WeaponId, lever.GetComponentInChildren<GunLight>(true));
            // Called after the mount point, id and light are set, and before effects can find the
            // weapon.
            weapon.Init();
            _fxContainer.AddSpawnPlace(weapon.WeaponId, weapon);
            data.Weapons.Add(weapon);
        }

        // Runs after the loop, so the frame already has its weapons when the body takes it up.
        if (frame is not null) data.Body.GetComponent<TharnMotion>()?.Carry(frame);
        (data.Body.Materials as TharnMaterialManager)?.RenderersChanged();
    }
}
