using System.Numerics;
using Client.View;
using Engine;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>On the root of the stage's scene: its places, its cameras, and how they move.</summary>
public sealed class Profile3DViewBehaviour : Component
{
    /// <summary>Metres. What lies farther away is another hall, and the camera does not fly there.</summary>
    private const float Hall = 60;

    /// <summary>The look of the item's plate while nothing is above it; the others go by rarity.</summary>
    private const int EmptyPlate = 6;

    /// <summary>Everything that can be seen.</summary>
    public SceneObject SceneRoot = null!;
    public Camera ProfileCamera = null!;
    public Camera PhotoCamera = null!;

    public Profile3DTharnPlatformBehaviour TharnPlatform = null!;

    /// <summary>Where a creature stands that the player has just got.</summary>
    public Transform RewardSpawnPoint = null!;

    /// <summary>Its rotation is the item's.</summary>
    public Transform ItemSpawnPoint = null!;
    public Ability3DBehaviour Ability = null!;
    public ModelColorStyleComponent ItemPlatformColor = null!;

    /// <summary>Where photographed creatures stand: nothing else is near.</summary>
    public Transform PhotoSpawnPoint = null!;

    public Profile3DViewRenderSettings OverrideRenderSettings = null!;

    public List<StageCameras> TharnCameras = [];
    public List<StageCameras> RewardCameras = [];
    public CameraPositionSettings ItemPosition = null!;
    public CameraPositionSettings ItemConfirmPosition = null!;
    public CameraPositionSettings RewardItemPosition = null!;

    /// <summary>
    /// How a weapon part is looked at that does not say so itself. Its distances are for a weapon that reaches one metre.
    /// </summary>
    public WeaponDetailCameraSettings WeaponView = null!;

    /// <summary>Degrees about the vertical axis from which weapon parts are seen.</summary>
    public float DefaultWeaponDetailCameraAngle = 180;
    public AspectFov WeaponFov = new();

    public float TransitionDuration = 0.6f;

    /// <summary>What moves in the air.</summary>
    public SceneObject BackgroundEffects = null!;

    /// <summary>Shines on what the player has just got.</summary>
    public SceneObject RewardsBackground = null!;

    private readonly SequenceSlot _cameraMove = new();

    /// <summary>Of where the camera is, or goes.</summary>
    private Func<float>? _fov;

    /// <summary>How often the camera was sent to one of its places. What it should have looked at before that is out of date.</summary>
    public int CameraMoves { get; private set; }

    /// <summary>Each frame: the window may have another shape.</summary>
    public void FollowWindow()
    {
        if (_fov is not null && !_cameraMove.IsPlaying) ProfileCamera.FieldOfView = _fov();
    }

    public void ShowTharnView(TharnSize size, string group, bool immediately)
    {
        TharnPlatform.SetSizeView(size);
        MoveMainCamera(StageCameras.Choose(TharnCameras, size, group, static cameras => cameras.GeneralPosition), immediately);
    }

    public void ConfirmTharn(TharnSize size, string group, bool fullTharnInfo) => MoveMainCamera(
        StageCameras.Choose(TharnCameras, size, group, cameras => fullTharnInfo ? cameras.FullTharnInfo : cameras.ConfirmPosition), false);

    public void ShowEmptyTharnPlatform(TharnSize size) => ShowTharnView(size, "", false);

    public void ShowTharnReward(TharnSize size, string group) =>
        MoveMainCamera(StageCameras.Choose(RewardCameras, size, group, static cameras => cameras.GeneralPosition), true);

    public void ShowEmptyBackground() => MoveMainCamera(RewardItemPosition, true);

    public void ShowAbility(Sprite? icon, Rarity rarity)
    {
        Ability.SceneObject.Active = true;
        Ability.SetView(icon, rarity);
        ItemPlatformColor.ApplyStyle((int)rarity);
        MoveMainCamera(ItemPosition, false);
    }

    public void ShowEmptyItemPlatform()
    {
        Ability.SceneObject.Active = false;
        ItemPlatformColor.ApplyStyle(EmptyPlate);
        MoveMainCamera(ItemPosition, false);
    }

    public void ConfirmItem() => MoveMainCamera(ItemConfirmPosition, false);

    public void RotateTharn(float degrees) => TharnPlatform.SpawnPoint.LocalRotation = Rotations.Yaw(degrees);

    public void RotateItem(float degrees)
    {
        ItemSpawnPoint.LocalRotation = Rotations.Yaw(degrees);
        Ability.FaceSign(isBackSeen: MathF.Cos(degrees * Vectors.RadiansPerDegree) > 0);
    }

    public void ShowBackgroundEffects(bool show) => BackgroundEffects.Active = show;

    public void SetBackgroundEffect(LobbyBackgroundFx background) => RewardsBackground.Active = background == LobbyBackgroundFx.Rewards;

    /// <summary>Goes around the focus until the weapon part fills the picture.</summary>
    public void ZoomCameraToWeaponDetail(Vector3 focus, float distance, float angle)
    {
        var way = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(DefaultWeaponDetailCameraAngle));
        var position = focus + Vector3.Transform(way * distance, Rotations.Pitch(angle));
        // What is still under way arrives first.
        _cameraMove.Kill(complete: true);
        OverrideRenderSettings.FitShadows(showOnlyWeapon: true);
        Move(position, Rotations.Look(focus - position), () => WeaponFov.At((float)Runtime.Screen.Width / Runtime.Screen.Height), false);
    }

    /// <summary>A move that is under way goes on from where it is.</summary>
    public void MoveMainCamera(CameraPositionSettings? place, bool immediately)
    {
        if (place is null) return;
        CameraMoves++;
        OverrideRenderSettings.FitShadows(showOnlyWeapon: false);
        Move(place.Transform.Position, place.Transform.Rotation, () => place.FovOf(Runtime.Screen), immediately);
    }

    protected override void OnDisabled() => _cameraMove.Kill(complete: true);

    private void Move(Vector3 position, Quaternion rotation, Func<float> fov, bool immediately)
    {
        _fov = fov;
        var camera = ProfileCamera;
        var (from, turnedFrom, fovFrom) = (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView);
        if (immediately || Vector3.Distance(from, position) > Hall)
        {
            _cameraMove.Kill();
            Show(1);
        }
        else
        {
            _cameraMove.Restart().Number(static () => 0f, Show, 1, TransitionDuration, camera).Ease(EaseKind.InOutQuad);
        }

        void Show(float share)
        {
            (camera.Transform.Position, camera.FieldOfView) = (Vector3.Lerp(from, position, share), float.Lerp(fovFrom, fov(), share));
            camera.Transform.Rotation = Quaternion.Slerp(turnedFrom, rotation, share);
        }
    }
}
