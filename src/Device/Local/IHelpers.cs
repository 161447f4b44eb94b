namespace VX.NativeServices;

/// <summary>The people who help the players of a service.</summary>
public interface IHelpers
{
    /// <summary>False when it did not reach them.</summary>
    /// <param name="id">By which their answers are found.</param>
    Task<bool> Ask(string id, string subject, string text);

    IEnumerable<string> FindAnswers(string id);
}
