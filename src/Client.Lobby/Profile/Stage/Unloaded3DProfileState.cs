using Engine;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>There is no scene yet. A load that fails can be asked for again.</summary>
internal sealed class Unloaded3DProfileState(StageServices services) : Profile3DViewStateBase(new NotReadyPhotoMaker())
{
    public const string ProfileSceneName = "ProfileScene";

    private IAsyncResult<LoadedScene>? _loading;

    public override Profile3DState State => Profile3DState.Unloaded;

    public override void LoadViewAsync()
    {
        if (_loading is null) _loading = services.World.LoadWorldAdditiveAsync(ProfileSceneName);
        else Log.Error("3D profile is loading");
    }

    public override void Update()
    {
        // While another scene is on its way, nobody can look into this one.
        if (_loading is null or { AsyncResultType: AsyncResultType.InProgress } || services.World.IsLoading) return;
        var loaded = _loading;
        _loading = null;
        if (loaded.AsyncResultType == AsyncResultType.Error) Log.Error("Can't load scene");
        else if (loaded.Result is { } scene && services.World.GetComponentInScene<Profile3DViewBehaviour>(scene) is { } stage)
            Open(scene, stage);
    }

    private void Open(LoadedScene scene, Profile3DViewBehaviour stage)
    {
        var set = new StageSet(scene, stage, services);
        var photoMaker = new PhotoMaker(set);
        SetNewState(new DisabledProfile3DViewState(set, photoMaker));
        photoMaker.TakeFirstLook();
    }
}

/// <summary>The scene of the creature room, with what code needs of it.</summary>
internal sealed record StageSet(LoadedScene Scene, Profile3DViewBehaviour Stage, StageServices Services);
