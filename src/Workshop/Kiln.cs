using Engine;

namespace Workshop;

/// <summary>
/// Hands out what grew from the texts under <c>creatures</c>, <c>weapons</c>, <c>landmarks</c> and <c>arenas</c>, for whoever shows
/// single things. What is missing or out of date is built first.
/// </summary>
public sealed class Kiln(ContentBuilder builder)
{
    /// <summary>Towards the sun of the painted sky.</summary>
    public static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.72f, 0.52f, 0.46f));

    public string ContentFolder => builder.ContentFolder;

    public Model Creature(string name) => builder.GetModel("creatures", name);

    public Model Weapon(string name) => builder.GetModel("weapons", name);

    public Model Landmark(string name) => builder.GetModel("landmarks", name);

    public Model Arena(string name) => builder.GetModel("arenas", name);

    /// <summary>Textures that belong to no single thing: Sky, Grain, Scales, Stamps.</summary>
    public Model Shared()
    {
        var model = builder.GetModel(null, "shared");
        model.Textures["Sky"] = builder.GetModel(null, "sky", ".texture").Textures["Sky"];
        return model;
    }
}
