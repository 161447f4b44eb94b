using Engine;

namespace Client.View;

/// <summary>Templates made from nothing but a widget's class: every part that its fields name, in a column.</summary>
public static class BareTemplates
{
    public static SceneObject Make(Type widget)
    {
        var types = Runtime.Current.Content?.Types ?? new TypeCatalog();
        types.Add(widget.Assembly);
        types.Add(typeof(BareTemplates).Assembly);
        var file = widget.Name + ContentLibrary.TemplateEnding;
        var text = new TextSource { [file] = new SkeletonWriter(types).Write(widget) };
        var template = new ContentLibrary(types, text).Load<SceneObject>(file);
        template.Name = widget.Name;
        return template;
    }
}
