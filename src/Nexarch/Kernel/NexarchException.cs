namespace Nexarch.Common;

/// <summary>Base of the framework's own exceptions: a rule was broken, and the message says which.</summary>
public class NexarchException : Exception
{
    public NexarchException()
    {
    }

    public NexarchException(string message)
        : base(message)
    {
    }

    public NexarchException(string message, Exception? innerException)
        : base(message, innerException)
    {
    }
}
