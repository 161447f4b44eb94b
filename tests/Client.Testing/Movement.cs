using System.Reflection;
using Client.View;
using Engine;

namespace Client.Testing;

/// <summary>One movement of a component, on made-up elements.</summary>
/// <param name="Looks">"seconds part.property value" for each look at it.</param>
public sealed record Movement(Type Component, string Name, Action<Component> Start, string[] Looks)
{
    public string Title => $"{Component.Name} {Name}";

    public static Movement Of<T>(string name, Action<T> start, params string[] looks) where T : Component =>
        new(typeof(T), name, component => start((T)component), looks);

    public void Check(ScreenFixture fixture)
    {
        var template = BareTemplates.Make(Component);
        template.Active = false;
        foreach (var layout in template.GetComponentsInChildren<LayoutGroup>(true)) layout.Enabled = false;
        foreach (var style in template.GetComponentsInChildren<ColorStyleComponent>(true))
            style.Style = new ColorStyle { Values = [.. new Color[6]] };
        var made = template.Instantiate(fixture.UiRoot.Transform);
        var component = made.GetComponent(Component)!;
        made.Active = true;
        Start(component);

        // What starts now moves from the next frame on.
        fixture.Runtime.Step(0.0001);
        var time = 0;
        foreach (var look in Looks.Select(look => look.Split(' ')))
        {
            for (var end = (int)MathF.Round(float.Parse(look[0]) * 200); time < end; time++) fixture.Runtime.Step(0.005);
            var (wanted, seen) = (float.Parse(look[2]), Read(component, look[1]));
            Assert.True(MathF.Abs(wanted - seen) <= 0.03f + MathF.Abs(wanted * 0.02f),
                $"{look[1]} after {look[0]} s: {seen}, not {wanted}");
        }

        Assert.Empty(fixture.Errors);
    }

    private static float Read(Component component, string path)
    {
        var (name, property) = (path[..path.IndexOf('.')], path[(path.IndexOf('.') + 1)..]);
        FieldInfo? field = null;
        for (var type = component.GetType(); field is null; type = type.BaseType!)
            field = type.GetField(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        var value = field.GetValue(component) is Array list ? list.GetValue(0)! : field.GetValue(component)!;
        var part = value as SceneObject ?? ((Component)value).SceneObject;
        var rect = part.Rect!;
        return property switch
        {
            "alpha" => value is CanvasGroup group ? group.Alpha : ((Graphic)value).Alpha,
            "x" => rect.AnchoredPosition.X,
            "y" => rect.AnchoredPosition.Y,
            "width" => rect.SizeDelta.X,
            "height" => rect.SizeDelta.Y,
            "minWidth" => ((LayoutElement)value).MinWidth,
            "scale" => rect.LocalScale.X,
            "scaleY" => rect.LocalScale.Y,
            "angle" => rect.LocalEulerAngles.Z,
            _ => part.Active ? 1 : 0,
        };
    }
}
