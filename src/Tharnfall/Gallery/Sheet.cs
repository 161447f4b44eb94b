using System.Numerics;
using Engine;

namespace Tharnfall.Gallery;

/// <summary>
/// A page of captioned pictures, each taken by a camera of its own. All exhibits stand on the same spot of the stage; a camera sees the
/// stage and the one layer that holds its exhibit.
/// </summary>
internal sealed class Sheet
{
    private const int FirstLayer = 8;
    private const float Angle = 30;

    private readonly ScreenStage _screen;
    private readonly int _columns;
    private readonly int _rows;
    private int _count;

    public Sheet(Stage stage, ScreenStage screen, int pictures, int columns)
    {
        (_screen, _columns, _rows) = (screen, columns, (pictures + columns - 1) / columns);
        (stage.Camera.CullingMask, stage.Camera.Clear) = (0, CameraClear.Color);
    }

    /// <summary>Takes the next picture so that the model fills it, and follows the model wherever it goes.</summary>
    /// <param name="exhibit">With all that hangs on it.</param>
    /// <param name="caption">Stands below it.</param>
    /// <param name="remark">Stands beside the caption, small.</param>
    /// <param name="side">Where the camera stands, as the exhibit sees it now.</param>
    /// <param name="room">1 lets the exhibit touch the picture's edges.</param>
    public void Add(ModelInstance exhibit, string caption, string remark, Vector3 side, float room = 1.16f)
    {
        var (layer, cell) = (FirstLayer + _count, new Vector2(_count % _columns, _rows - 1 - (_count / _columns)));
        _count++;
        foreach (var renderer in exhibit.GetComponentsInChildren<Renderer>(true)) renderer.SceneObject.Layer = layer;
        exhibit.KeepFinest();
        var (grid, camera) = (new Vector2(_columns, _rows), new SceneObject(caption).AddComponent<Camera>());
        // Twice as fine as it is shown, for soft edges.
        var size = exhibit.Runtime.Screen.Size / grid * 2;
        camera.Target = new RenderTexture((int)size.X, (int)size.Y);
        (camera.FieldOfView, camera.Near, camera.Far, camera.CullingMask) = (Angle, 0.25f, 420, 1 | (1 << layer));
        Frame(camera, exhibit, side, room);

        var picture = _screen.Templates.GetPrefabSync("sheet_picture.prefab", _screen.UiRoot)!.Instantiate(_screen.UiRoot.Transform);
        (picture.Rect!.AnchorMin, picture.Rect.AnchorMax) = (cell / grid, (cell + Vector2.One) / grid);
        picture.GetComponent<Image>()!.Sprite = new Sprite(camera.Target);
        var texts = picture.GetComponentsInChildren<Text>();
        (texts[0].Value, texts[1].Value) = (caption, remark);
    }

    private static void Frame(Camera camera, ModelInstance exhibit, Vector3 side, float room)
    {
        var view = Rotations.Look(-exhibit.Transform.TransformDirection(side));
        var seen = exhibit.GetComponentsInChildren<MeshRenderer>()
            .SelectMany(renderer => renderer.Mesh!.Positions.Select(renderer.Transform.TransformPoint))
            .Select(point => Vector3.Transform(point, Quaternion.Conjugate(view))).ToArray();
        var middle = (seen.Aggregate(Vector3.Min) + seen.Aggregate(Vector3.Max)) / 2;
        var slope = MathF.Tan(Angle / 2 * Vectors.RadiansPerDegree) / room;
        var away = seen.Select(point => point - middle)
            .Max(point => (MathF.Max(MathF.Abs(point.X) / camera.Aspect, MathF.Abs(point.Y)) / slope) - point.Z);
        camera.Transform.Rotation = view;
        var follower = camera.AddComponent<Follower>();
        follower.Target = exhibit.Transform;
        // The caption takes the picture's foot.
        follower.Offset = Vector3.Transform(middle - new Vector3(0, away * slope * 0.09f, away), view) - exhibit.Transform.Position;
    }

    private sealed class Follower : Component
    {
        public Transform Target = null!;
        public Vector3 Offset;

        protected override void OnLateUpdate() => Transform.Position = Target.Position + Offset;
    }
}
