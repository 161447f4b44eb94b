using System.Numerics;
using Engine;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>Takes photos in the stage's own light, also while the stage itself is out of sight. Each is taken anew.</summary>
internal sealed class PhotoMaker(StageSet set) : IPhotoMaker
{
    /// <summary>Only the photographed is on it.</summary>
    private const int PhotoLayer = 31;

    private readonly List<ProxyGameObject> _pending = [];

    /// <summary>Otherwise it appears for the moment of the photo.</summary>
    public bool IsStageShown { get; set; }

    private Profile3DViewBehaviour Stage => set.Stage;

    public IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData tharn, Texture photo, FadeFxType fade)
    {
        var result = new AsyncResult<Texture>();
        ProxyGameObject proxy = null!;
        proxy = set.Services.Place(tharn, Stage.PhotoSpawnPoint, (model, resources) => Finish(result, photo, () =>
        {
            var offered = model.GetComponent<TharnOfferBehaviour>();
            var look = (ITharnResourcesApplicable?)offered ?? model.GetComponent<TharnLobbyBehaviour>();
            if (look is not null) resources.ApplyResources(look);
            offered?.Fade(fade);
            Take(model, photo, fade == FadeFxType.FadeShards ? ShardsPhotoFilter.Apply : null, offered?.CameraPosition);
        }), isOffered: true);
        proxy.ScheduleAction(_ =>
        {
            _pending.Remove(proxy);
            proxy.Dispose();
            set.Services.Resources.UnloadUnused();
        });
        _pending.Add(proxy);
        return result;
    }

    public IAsyncResult<Texture> MakeAbilityPhoto(int abilityDbId, Rarity background, Texture photo)
    {
        var result = new AsyncResult<Texture>();
        var plate = Stage.Ability.SceneObject.Instantiate(Stage.PhotoSpawnPoint);
        plate.Active = true;
        plate.Transform.Rotation = Quaternion.Identity;
        Finish(result, photo, () =>
        {
            var ability = plate.GetComponent<Ability3DBehaviour>()!;
            ability.SetView(set.Services.TharnDb.GetAbilitySettings(abilityDbId)?.UiSettings?.Icon, background);
            ability.FaceSign(isBackSeen: false);
            Take(plate, photo, null);
        });
        plate.DestroyNow();
        return result;
    }

    /// <summary>Draws the stage once, which puts all of it on the graphics card before a player waits for it.</summary>
    public void TakeFirstLook() => Draw(Stage.ProfileCamera, new RenderTexture(64, 36));

    public void ProcessPhotos()
    {
        // Who is done leaves the list.
        for (var index = _pending.Count - 1; index >= 0; index--) _pending[index].Process();
    }

    private static void Finish(AsyncResult<Texture> result, Texture photo, Action take)
    {
        try
        {
            take();
            (result.Result, result.AsyncResultType) = (photo, AsyncResultType.Complete);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            (result.Exception, result.AsyncResultType) = (exception, AsyncResultType.Error);
        }
    }

    private void Take(SceneObject model, Texture photo, Action<byte[], int, int>? filter, CameraPositionSettings? place = null)
    {
        if (photo.Width <= 0 || photo.Height <= 0) throw new ArgumentException("A photo needs a size.", nameof(photo));
        var (camera, picture) = (Stage.PhotoCamera, new RenderTexture(photo.Width, photo.Height));
        var renderers = model.GetComponentsInChildren<Renderer>(true);
        foreach (var renderer in renderers) renderer.SceneObject.Layer = PhotoLayer;
        camera.CullingMask = 1 << PhotoLayer;
        if (place is null)
        {
            Draw(camera, picture, () => Frame(camera, renderers));
        }
        else
        {
            var (eye, rotation, fov) = (place.Transform, camera.Transform.Rotation, camera.FieldOfView);
            (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView) = (eye.Position, eye.Rotation, place.FOV);
            Draw(camera, picture);
            (camera.Transform.Rotation, camera.FieldOfView) = (rotation, fov);
        }

        picture.ReadBack();

        // Without a window there is nothing to see.
        if (picture.Pixels.Length == 0) return;
        filter?.Invoke(picture.Pixels, picture.Width, picture.Height);
        photo.SetPixels(picture.Width, picture.Height, picture.Pixels);
    }

    private void Draw(Camera camera, RenderTexture picture, Action? prepare = null)
    {
        if (!IsStageShown)
        {
            Stage.SceneRoot.Active = true;
            Stage.OverrideRenderSettings.Apply(Stage.SceneRoot);
        }

        try
        {
            camera.Target = picture;
            prepare?.Invoke();
            camera.Render();
        }
        finally
        {
            camera.Target = null;
            if (!IsStageShown)
            {
                Stage.OverrideRenderSettings.Restore();
                Stage.SceneRoot.Active = false;
            }
        }
    }

    /// <summary>Steps back until all of it is in the picture.</summary>
    private static void Frame(Camera camera, List<Renderer> renderers)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        Matrix4x4.Invert(Matrix4x4.CreateFromQuaternion(camera.Transform.Rotation), out var toCamera);
        foreach (var renderer in renderers)
        {
            // The corners of a box around an animal lie far outside of it.
            foreach (var position in (renderer as MeshRenderer)?.Mesh?.Positions ?? [])
            {
                var seen = Vector3.Transform(renderer.Transform.TransformPoint(position), toCamera);
                (min, max) = (Vector3.Min(min, seen), Vector3.Max(max, seen));
            }
        }

        if (min.X > max.X) return;
        var (size, middle) = (max - min, (min + max) / 2);
        var reach = MathF.Tan(camera.FieldOfView / 2 * Vectors.RadiansPerDegree);
        var away = MathF.Max(size.Y, size.X / camera.Aspect) / 2 / reach * 1.04f;
        camera.Transform.Position = Vector3.Transform(middle with { Z = min.Z - away }, camera.Transform.Rotation);
    }
}

/// <summary>Stands in while there is no stage to take photos on.</summary>
internal sealed class NotReadyPhotoMaker : IPhotoMaker
{
    public IAsyncResult<Texture> MakeTharnPhoto(TharnRenderData tharn, Texture photo, FadeFxType fade) => Refuse(nameof(MakeTharnPhoto));

    public IAsyncResult<Texture> MakeAbilityPhoto(int abilityDbId, Rarity background, Texture photo) => Refuse(nameof(MakeAbilityPhoto));

    public void ProcessPhotos()
    {
    }

    private static AsyncResult<Texture> Refuse(string operation)
    {
        Profile3DViewStateBase.Refuse(operation);
        return AsyncResult<Texture>.Failed(null);
    }
}
