namespace Client.Lobby;

/// <summary>The scene waits out of sight. Photos can be taken in it.</summary>
internal sealed class DisabledProfile3DViewState : Profile3DViewStateBase
{
    private readonly StageSet _set;
    private readonly PhotoMaker _photoMaker;

    public DisabledProfile3DViewState(StageSet set, PhotoMaker photoMaker) : base(photoMaker)
    {
        (_set, _photoMaker) = (set, photoMaker);
        photoMaker.IsStageShown = false;
        set.Stage.SceneRoot.Active = false;
        set.Services.World.SetActiveMainScene();
    }

    public override Profile3DState State => Profile3DState.Disabled;

    public override void ActivateView() => SetNewState(new ActivatedProfile3DViewState(_set, _photoMaker));

    public override void UnloadView()
    {
        _set.Services.World.UnloadAdditiveWorld(_set.Scene);
        SetNewState(new Unloaded3DProfileState(_set.Services));
    }
}
