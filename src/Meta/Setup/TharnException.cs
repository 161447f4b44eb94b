namespace Tharn.Meta;

/// <summary>A rule of the game forbids what a player asked for; he gets the message.</summary>
public class TharnException : NexarchException
{
    public TharnException()
    {
    }

    public TharnException(string message)
        : base(message)
    {
    }

    public TharnException(string message, Exception? innerException)
        : base(message, innerException)
    {
    }
}

/// <summary>Refusals that several commands share.</summary>
public static class TharnExceptions
{
    /// <summary>For handlers that look up a creature by an id that they were sent.</summary>
    public static TharnException TharnBlueprintNotFound(ItemBlueprintId id) => new($"Tharn blueprint with id '{id.Value}' is not found.");
}
