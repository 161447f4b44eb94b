namespace ReactiveBindings;

/// <summary>
/// Put on a class whose constructor takes all that code needs of a template's view model. The content check makes one for the template,
/// and so finds what was renamed on only one side.
/// </summary>
/// <param name="collection">For the items of one of its collections.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PropertiesOfAttribute(string template, string? collection = null) : Attribute
{
    public string Template => template;

    public string? Collection => collection;
}
