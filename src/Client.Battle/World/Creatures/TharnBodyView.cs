using Client.Creatures;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Owns the shown bodies of a match: loads them, brings them in, and lets them fall.</summary>
public sealed class TharnBodyView : ITharnBodyView, IDisposable
{
    private const int MostBodies = 12;

    private static readonly TharnBodyData EmptyData = new() { Weapons = [] };

    private readonly IFxSpawnPlaceContainer _fxContainer;
    private readonly ITharnDb _tharnDb;
    private readonly IResourceProvider _resourceProvider;
    private readonly ITharnWorld _world;
    private readonly SceneObject _referrer;
    private readonly Dictionary<uint, int> _idToIndexMap = new(MostBodies);
    private readonly TharnBodyData[] _data = new TharnBodyData[MostBodies];
    private readonly ShownBody[] _shown = new ShownBody[MostBodies];
    private readonly Dictionary<(uint DropTeamId, TharnRenderData Looks), ShownBody> _bodies = [];
    private readonly TharnResourcesBuilderFactory _builderFactory = new();
    private int _creatureCount;

    /// <param name="fxContainer">Learns of everything that effects can attach to.</param>
    /// <param name="tharnDb">What each creature looks like.</param>
    /// <param name="resourceProvider">Where the templates come from.</param>
    /// <param name="world">The ground on which the feet stand.</param>
    public TharnBodyView(IFxSpawnPlaceContainer fxContainer, ITharnDb tharnDb, IResourceProvider resourceProvider, ITharnWorld world)
    {
        (_fxContainer, _tharnDb, _resourceProvider, _world) = (fxContainer, tharnDb, resourceProvider, world);
        _referrer = new SceneObject("TharnViewReferrer");
        _referrer.KeepAcrossScenes();
        for (var index = 0; index < _data.Length; index++) _data[index].Weapons = [];
    }

    public int Count => _data.Length;

    public IEnumerable<TharnBody> Seen => _bodies.Values.Select(body => body.Seen).OfType<TharnBody>();

    public TharnBodyData this[int avatarIndex] => _data[avatarIndex];

    public TharnBodyData FindBody(uint avatarId) => _idToIndexMap.TryGetValue(avatarId, out var index) ? _data[index] : EmptyData;

    /// <summary>Once a frame. Every creature that the players bring along is loaded and built as soon as the rules name it.</summary>
    public void Update(GameState gameState)
    {
        if (_creatureCount != gameState.RuleBook.DropTeamMemberDetails.Count) LoadAll(gameState);
        foreach (var body in _bodies.Values) body.Update();
    }

    /// <summary>Starts to load what the player's creature is made of.</summary>
    public TharnBodyData CreateResourceContainer(in PlayerModel player)
    {
        ref var data = ref _data[player.AvatarIndex];
        var looks = new TharnRenderData(
            player.TharnDbId, player.ArmorDbId, player.BarrelDbId, player.AmmoDbId, player.ScopeDbId, player.ImplantDbId,
            player.ReactorDbId);
        _shown[player.AvatarIndex] = Load(player.DropTeamId, looks);
        data.ResourcesContainer = _shown[player.AvatarIndex].Resources;
        data.DropTeamId = player.DropTeamId;
        _fxContainer.RegisterSpawnPlaceLoading(player.AvatarId);
        var weapons = player.Weapons;
        for (var index = 0; index < weapons.Count; index++) _fxContainer.RegisterSpawnPlaceLoading(weapons[index].WeaponId);
        return data;
    }

    /// <summary>Brings the creature into the fight, once its parts are loaded.</summary>
    public TharnBodyData CreateTharn(in PlayerModel player)
    {
        ref var data = ref _data[player.AvatarIndex];
        CreateBody(ref data, player);
        InitializeWeapons(data, player);
        _idToIndexMap[player.AvatarId] = player.AvatarIndex;
        data.IsAlive = true;
        data.ResourcesContainer = null;
        return data;
    }

    /// <summary>Once a frame, for who is in the fight.</summary>
    public void Place(in PlayerModel player) => _shown[player.AvatarIndex].Place(player.Position, player.Rotation);

    /// <summary>Empties the slot; the body is seen to fall.</summary>
    public void DestroyTharn(int avatarIndex)
    {
        ref var data = ref _data[avatarIndex];
        foreach (var weapon in data.Weapons) Forget(weapon.WeaponId);
        if (data.Body is not null)
        {
            Forget(data.Body.EntityId);
            _shown[avatarIndex].Fall();
        }

        data.Weapons.Clear();
        data.Weapons.Frame = null;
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
        for (var index = 0; index < _data.Length; index++) DestroyTharn(index);
        foreach (var body in _bodies.Values) body.Destroy();
        if (!_referrer.IsDestroyed) _referrer.DestroyNow();
    }

    private void LoadAll(GameState gameState)
    {
        var rules = gameState.RuleBook;
        _creatureCount = rules.DropTeamMemberDetails.Count;
        foreach (var (id, member) in rules.DropTeamMember)
        {
            if (rules.DropTeamMemberDetails[id] is not { } details) continue;
            Load(id, new TharnRenderData(
                member.TharnDbId, details.ArmorId, details.BarrelId, details.AmmoId, details.ScopeId, details.ImplantId,
                details.ReactorId));
        }
    }

    private ShownBody Load(uint dropTeamId, TharnRenderData looks)
    {
        if (_bodies.TryGetValue((dropTeamId, looks), out var body)) return body;
        var builder = _builderFactory.CreateTharnGameplayResourceBuilder(
                _tharnDb.GetRender(looks.TharnDbId), _tharnDb.FindArmorLook(looks.ArmorDbId), _tharnDb.GetWeaponSettings(looks.TharnDbId),
                _tharnDb.FindDetailLook(looks.ScopeDbId), _tharnDb.FindDetailLook(looks.AmmoDbId),
                _tharnDb.FindDetailLook(looks.BarrelDbId))
            .Wearing(_tharnDb, looks.ArmorDbId, looks.ImplantDbId, looks.ReactorDbId);
        return _bodies[(dropTeamId, looks)] = new ShownBody(builder.GetResourcesAsync(_referrer, _resourceProvider), _world);
    }

    private void Forget(uint id)
    {
        _fxContainer.RemoveSpawnPlace(id);
        _fxContainer.RemoveSpawnPlaceLoading(id);
    }

    private void CreateBody(ref TharnBodyData data, in PlayerModel player)
    {
        var body = _shown[player.AvatarIndex].Enter(player.Position, player.Rotation);
        body.EntityId = player.AvatarId;
        body.SetIsAlly(player.IsAlly);
        body.SetIsPlayer(player.IsClient);
        if (player.IsClient) body.GetComponent<ModelInstance>()?.KeepFinest();
        _fxContainer.AddSpawnPlace(player.AvatarId, body);
        (data.Body, data.ServerSpawnTick) = (body, player.SpawnTick);
        if (!player.IsClient || body.ShadowDistance <= 0 || Runtime.Current.Graphics.Pipeline is not GGXRenderPipelineAsset) return;
        GGXRenderSettings.ShadowDistance = body.ShadowDistance;
        Log.Debug($"shadow distance applied {body.ShadowDistance}");
    }

    private void InitializeWeapons(in TharnBodyData data, in PlayerModel player)
    {
        var shown = _shown[player.AvatarIndex];
        data.Weapons.Frame = shown.Frame;
        data.Weapons.Clear();
        var weapons = player.Weapons;
        for (var index = 0; index < weapons.Count; index++)
        {
            if (index >= shown.Weapons.Count || shown.Weapons[index] is not { } weapon)
            {
                // Effects must not wait for it.
                _fxContainer.RemoveSpawnPlaceLoading(weapons[index].WeaponId);
                continue;
            }

            weapon.WeaponId = weapons[index].WeaponId;
            weapon.Init();
            _fxContainer.AddSpawnPlace(weapon.WeaponId, weapon);
            data.Weapons.Add(weapon);
        }
    }
}
