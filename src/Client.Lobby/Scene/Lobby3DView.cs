using Client.Creatures;
using Client.Startup;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Loads the lobby's scene and fills its slots. Whatever is asked for last holds, in whichever order loads end.</summary>
/// <param name="showBattle">Gives the picture to the battle's camera, or takes it away.</param>
public sealed partial class Lobby3DView(
    IPrefabsProvider prefabsProvider, IVfxProvider vfxProvider, ITharnDb tharnDb, IWorld3DView world3DView, Action<bool> showBattle,
    IResourceProvider resourceProvider) : ILobby3DView
{
    public const string Lobby3DSceneName = "Lobby3D";

    private const int SlotCount = 5;

    private readonly SlotData[] _tharnSlots = new SlotData[SlotCount];
    private readonly SceneObject?[] _tharnInstanced = new SceneObject?[SlotCount];

    /// <summary>What each slot waits for; anything else that arrives for it is out of date.</summary>
    private readonly object?[] _awaited = new object?[SlotCount];
    private readonly CallbackExecutor _callbackExecutor = new(waitForPreviousTasks: false);
    private readonly TharnResourcesBuilderFactory _tharnResourcesBuilderFactory = new();
    private LobbyBehaviour? _lobbyBehaviour;
    private SceneObject? _lobbyReferer;
    private bool _activated;

    public bool IsLoaded => !world3DView.IsLoading && (_lobbyBehaviour is not null || !_activated);

    public void SetActive(bool active)
    {
        if (active == _activated) return;
        if (active) LoadLobby();
        else UnloadLobby();
        showBattle(!active);
    }

    public void ClearSlot(int slot)
    {
        if (slot is < 1 or > SlotCount) Log.Error("wrong slot argument");
        else Clear(slot - 1);
    }

    public void SpawnTharn(
        int slot, int tharnId, TharnSize tharnSize, int armorId, int scopeId, int ammoId, int barrelId, int implantId = 0,
        int reactorId = 0)
    {
        if (slot is < 1 or > SlotCount) Log.Error("wrong arguments SpawnTharn = " + slot);
        else Spawn(slot - 1, new SlotData(true, tharnSize, tharnId, armorId, scopeId, ammoId, barrelId, implantId, reactorId));
    }

    public void Update()
    {
        _callbackExecutor.Process();
        FollowTeam();
    }

    public void Dispose()
    {
        UnloadLobby();
        Log.Debug("Lobby3DView disposed");
    }

    private static AsyncResultType CompleteWhen(bool isThere) => isThere ? AsyncResultType.Complete : AsyncResultType.InProgress;

    private void LoadLobby()
    {
        _activated = true;
        // Whoever was on the way to a match and came back finds it as it was left.
        if (world3DView.SceneName != Lobby3DSceneName) world3DView.LoadWorldAsync(Lobby3DSceneName);
        _callbackExecutor.AddCallback(new CustomCallbackContainer(() => CompleteWhen(!world3DView.IsLoading), OnLobbyLoaded));
    }

    private void OnLobbyLoaded()
    {
        _lobbyBehaviour = world3DView.GetComponentInMainScene<LobbyBehaviour>();
        if (_lobbyBehaviour is null)
        {
            // The reason is in the log. Whoever wants the lobby next tries again.
            SetActive(false);
            return;
        }

        _lobbyReferer = new SceneObject("LobbyReferer");
        _lobbyReferer.KeepAcrossScenes();
        _cullingMask = _lobbyBehaviour.LobbyCamera.CullingMask;
    }

    /// <summary>The scene itself stays until another takes its place, so it is left as it was found.</summary>
    private void UnloadLobby()
    {
        _callbackExecutor.CancelAll();
        _activated = false;
        StopMoves();
        TurnCameraOn();
        for (var index = 0; index < SlotCount; index++) Clear(index);
        if (_lobbyReferer.IsAlive()) _lobbyReferer.DestroyNow();
        prefabsProvider.UnloadUnused();
        (_lobbyReferer, _lobbyBehaviour, _view) = (null, null, null);
    }

    private void Clear(int index)
    {
        if (_tharnInstanced[index] is { IsDestroyed: false } model) model.DestroyNow();
        (_tharnSlots[index].Used, _tharnInstanced[index], _awaited[index]) = (false, null, null);
    }

    private void Spawn(int index, SlotData wanted)
    {
        if (_lobbyBehaviour is null)
        {
            Await(index, () => CompleteWhen(_lobbyBehaviour is not null), () => Spawn(index, wanted));
            return;
        }

        if (_tharnSlots[index] with { TharnSize = wanted.TharnSize } == wanted) return;
        var resources = _tharnResourcesBuilderFactory.CreateTharnProfileResourceBuilder(
                tharnDb.GetRender(wanted.TharnId), tharnDb.FindArmorLook(wanted.ArmorId), tharnDb.GetWeaponSettings(wanted.TharnId),
                tharnDb.FindDetailLook(wanted.ScopedId), tharnDb.FindDetailLook(wanted.AmmoId), tharnDb.FindDetailLook(wanted.BarrelId))
            .Wearing(tharnDb, wanted.ArmorId, wanted.ImplantId, wanted.ReactorId)
            .GetResourcesAsync(_lobbyReferer!, resourceProvider);
        if (_tharnInstanced[index] is { IsDestroyed: false } model) model.Destroy();
        (_tharnSlots[index], _tharnInstanced[index]) = (wanted, null);
        // A record that names no template loads nothing, and that at once.
        var isNothing = resources.Prefab is { AsyncResultType: AsyncResultType.Complete, Result: null };
        Await(index, () => isNothing ? AsyncResultType.Error : resources.AsyncResultType, () => Instantiate(index, resources));
    }

    /// <summary>A slot whose wait fails is free again, so that the same creature can be asked for once more.</summary>
    private void Await(int index, Func<AsyncResultType> state, Action then)
    {
        _awaited[index] = then;
        _callbackExecutor.AddCallback(new CustomCallbackContainer(state, () => IfCurrent(then), () => IfCurrent(() => Clear(index))));

        void IfCurrent(Action action)
        {
            if (ReferenceEquals(_awaited[index], then)) action();
        }
    }

    private void Instantiate(int index, TharnResourcesContainer resources)
    {
        if (_lobbyBehaviour.IsGone())
        {
            Log.Error("Lobby is null");
            return;
        }

        var template = resources.Prefab.Result!;
        var model = _tharnInstanced[index] = template.Instantiate(_lobbyBehaviour.Slots[index].Transform);
        (model.Transform.LocalPosition, model.Transform.LocalRotation) = (default, System.Numerics.Quaternion.Identity);
        if (model.GetComponent<TharnLobbyBehaviour>() is { } behaviour)
        {
            behaviour.TharnBody.SetAnimatorActive(true);
            behaviour.SetVfxProvider(vfxProvider);
            resources.ApplyResources(behaviour);
        }
        else
        {
            Log.Error("There is no TharnLobbyBehaviour on " + template.Name);
        }

        foreach (var renderer in model.GetComponentsInChildren<Renderer>()) renderer.SceneObject.Layer = 0;
    }

    /// <summary>What a slot should show. A cleared one keeps all but <paramref name="Used"/>.</summary>
    private record struct SlotData(
        bool Used, TharnSize TharnSize, int TharnId, int ArmorId, int ScopedId, int AmmoId, int BarrelId, int ImplantId, int ReactorId);
}
