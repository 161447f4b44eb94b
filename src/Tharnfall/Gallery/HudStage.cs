using System.Numerics;
using Engine;

namespace Tharnfall.Gallery;

/// <summary>An interface over the picture, with every way of drawing that screens use.</summary>
internal static class HudStage
{
    private static readonly Color Night = Color.FromBytes(0x07, 0x0D, 0x0F);
    private static readonly Color Slate = Color.FromBytes(0x2A, 0x3B, 0x42);
    private static readonly Color Bone = Color.FromBytes(0xF4, 0xF1, 0xE7);
    private static readonly Color Lime = Color.FromBytes(0xCD, 0xF2, 0x2B);
    private static readonly Color Tide = Color.FromBytes(0x4D, 0xB8, 0xFF);
    private static readonly Color Ember = Color.FromBytes(0xFF, 0x75, 0x45);
    private static readonly Color Gold = Color.FromBytes(0xFF, 0xC2, 0x3D);

    public static void Show()
    {
        var root = new SceneObject("Canvas");
        root.AddComponent<RectTransform>();
        root.AddComponent<Canvas>();
        var canvas = root.Transform;
        AddMap(canvas);
        AddScore(canvas);
        AddHealth(canvas);
        AddAbilities(canvas);
        AddKills(canvas);
        Write(canvas, "<color=#FFC23D><b>1240</b></color>", 40, new(0.5f, 0.5f), new(142, 124), Bone, 2);
        Write(canvas, "Wren down  <color=#CDF22B>+100</color>", 20, new(0.5f, 0.5f), new(0, -112), Bone, 2);
        Write(canvas, "27 m", 16, new(0.5f, 0.5f), new(0, -64), Bone, 2);
    }

    /// <summary>A photo of the arena from above.</summary>
    private static void AddMap(Transform canvas)
    {
        var camera = new SceneObject("Map camera").AddComponent<Camera>();
        (camera.Enabled, camera.IsOrthographic, camera.OrthographicSize, camera.Near) = (false, true, 56, 1);
        camera.Transform.SetPositionAndRotation(new Vector3(0, 90, 0), Rotations.FromEuler(90, 0, 0));
        camera.Target = new RenderTexture(352, 352);
        camera.Render();
        var corner = new Vector2(0, 1);
        Add<RawImage>(canvas, corner, new(120, -120), new(176, 176)).Texture = camera.Target;
        Fill(canvas, corner, new(120, -120), new(176, 176), Night.WithAlpha(0.45f));
    }

    private static void AddScore(Transform canvas)
    {
        var top = new Vector2(0.5f, 1);
        Fill(canvas, top, new(-254, -40), new(216, 12), Night.WithAlpha(0.6f));
        Fill(canvas, top, new(-226, -40), new(160, 8), Tide);
        Fill(canvas, top, new(254, -40), new(216, 12), Night.WithAlpha(0.6f));
        Fill(canvas, top, new(214, -40), new(132, 8), Ember);
        Write(canvas, "<b>742</b>", 28, top, new(-95, -40), Tide, 2);
        Write(canvas, "<b>04:37</b>", 28, top, new(0, -40), Bone, 2);
        Write(canvas, "<b>618</b>", 28, top, new(95, -40), Ember, 2);
        foreach (var (letter, x, color) in new[] { ("A", -56f, Tide), ("B", 0, Tide), ("C", 56, Ember) })
        {
            var point = Fill(canvas, top, new(x, -86), new(32, 32), color);
            point.CornerRadius = color == Tide ? 16 : 0;
            if (color == Ember) point.Transform.LocalRotation = Rotations.FromEuler(0, 0, 45);
            Write(canvas, $"<b>{letter}</b>", 16, top, new(x, -86), Night);
        }
    }

    private static void AddHealth(Transform canvas)
    {
        var corner = Vector2.Zero;
        Write(canvas, "<b>7840</b>", 48, corner, new(94, 99), Bone, 2);
        Icon(canvas, "status-armor", corner, new(287, 92), 20, Bone);
        Write(canvas, "<b>2100</b>", 20, corner, new(327, 92), Bone, 2);
        Fill(canvas, corner, new(192, 66), new(320, 8), Night.WithAlpha(0.6f));
        Fill(canvas, corner, new(144, 66), new(224, 8), Bone);
        Fill(canvas, corner, new(192, 45), new(324, 30), Night.WithAlpha(0.7f)).CornerRadius = 6;
        Fill(canvas, corner, new(144, 45), new(224, 26), Lime).CornerRadius = 4;
        for (var mark = 1; mark < 10; mark++) Fill(canvas, corner, new(32 + (mark * 32), 45), new(1, 26), Night);
        Shape(canvas, "scute", corner, new(50, 150), new(36, 36), Bone, 0.25f);
        Icon(canvas, "status-damage-up", corner, new(50, 150), 26, Night);
        Shape(canvas, "scute", corner, new(92, 150), new(36, 36), Ember, 0.25f);
        Icon(canvas, "status-slow", corner, new(92, 150), 26, Night);
    }

    private static void AddAbilities(Transform canvas)
    {
        var corner = new Vector2(1, 0);
        foreach (var (icon, key, x, color, left) in new[] { ("ability-ram", "Q", -256f, Bone, 0f), ("ability-dash", "E", -164, Slate, 0.62f), ("ability-nova", "R", -72, Lime, 0) })
        {
            var ink = left > 0 ? Bone.WithAlpha(0.6f) : Night;
            Shape(canvas, "scute", corner, new(x, 72), new(80, 80), color, 0.625f);
            if (left > 0)
            {
                var cover = Shape(canvas, "scute", corner, new(x, 72), new(80, 80), Night.WithAlpha(0.6f), 1);
                (cover.Kind, cover.FillMethod, cover.FillOrigin, cover.FillAmount) = (ImageKind.Filled, FillMethod.Radial360, 2, left);
                Write(canvas, "<b>6</b>", 28, corner, new(x, 72), Bone);
            }
            else
            {
                Icon(canvas, icon, corner, new(x, 70), 48, ink);
            }

            Write(canvas, $"<b>{key}</b>", 14, corner, new(x + 26, 98), ink);
        }
    }

    private static void AddKills(Transform canvas)
    {
        var corner = Vector2.One;
        foreach (var (first, second, icon, y, color) in new[] { ("Sable", "Ines", "weapon-pod", -48f, Ember), ("Tavi", "Quill", "weapon-cannon", -86, Tide) })
        {
            Shape(canvas, "plate", corner, new(-96, y), new(128, 32), Night.WithAlpha(0.74f), 0.5f);
            Write(canvas, $"<b>{first}</b>", 14, corner, new(-130, y), color);
            Icon(canvas, icon, corner, new(-91, y), 18, Bone);
            Write(canvas, $"<b>{second}</b>", 14, corner, new(-56, y), color == Tide ? Ember : Tide);
        }
    }

    private static T Add<T>(Transform canvas, Vector2 anchor, Vector2 at, Vector2 size) where T : Graphic
    {
        var made = new SceneObject(typeof(T).Name, canvas);
        made.AddComponent<RectTransform>();
        var rect = made.Rect!;
        rect.AnchorMin = rect.AnchorMax = anchor;
        (rect.SizeDelta, rect.AnchoredPosition) = (size, at);
        return made.AddComponent<T>();
    }

    private static Image Fill(Transform canvas, Vector2 anchor, Vector2 at, Vector2 size, Color color)
    {
        var image = Add<Image>(canvas, anchor, at, size);
        image.Color = color;
        return image;
    }

    private static Image Shape(Transform canvas, string shape, Vector2 anchor, Vector2 at, Vector2 size, Color color, float frame)
    {
        var image = Fill(canvas, anchor, at, size, color);
        image.Sprite = new Sprite(Load($"shapes/{shape}")) { Border = new Vector4(shape == "scute" ? 32 : 12) };
        (image.Kind, image.FrameScale) = (ImageKind.Sliced, frame);
        return image;
    }

    private static void Icon(Transform canvas, string icon, Vector2 anchor, Vector2 at, float size, Color color) =>
        Fill(canvas, anchor, at, new(size, size), color).Sprite = new Sprite(Load($"icons/{icon}"));

    private static Texture Load(string name) => VectorPicture.Read(File.ReadAllBytes(Path.Combine("content", "ui", name + ".svg")));

    private static void Write(Transform canvas, string words, float size, Vector2 anchor, Vector2 at, Color color, float edge = 0)
    {
        var text = Add<Text>(canvas, anchor, at, new(400, size * 1.5f));
        (text.Value, text.FontSize, text.Color, text.OutlineWidth, text.OutlineColor) = (words, size, color, edge, Night.WithAlpha(0.7f));
    }
}
