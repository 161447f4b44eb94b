using System.Collections;
using Engine;

namespace Client.Tutorials;

/// <summary>Reports finished hints one batch at a time, each until it is accepted.</summary>
/// <param name="accepted">Called after each batch.</param>
internal sealed class FinishedFlagsSender(ITutorialProgress progress, Action accepted)
{
    private const float RetrySeconds = 5;

    private readonly List<string> _pendingFinishedFlags = [];
    private Routine? _sending;

    public void Send(params ReadOnlySpan<string> ids)
    {
        _pendingFinishedFlags.AddRange(ids);
        if (_sending is not { IsDone: false }) _sending = Runtime.Current.Routines.Start(SendBatches());
    }

    /// <summary>Gives up all that is not accepted yet, the batch under way included.</summary>
    public void Drop()
    {
        _sending?.Stop();
        _pendingFinishedFlags.Clear();
    }

    private IEnumerator SendBatches()
    {
        while (_pendingFinishedFlags.Count > 0)
        {
            string[] batch = [.. _pendingFinishedFlags];
            _pendingFinishedFlags.Clear();
            while (true)
            {
                var response = progress.MarkTutorialStepsAsCompleted(batch);
                // Never in the same frame: whoever has finished a hint may be walking the list.
                yield return Wait.For(response);
                if (response is { IsCompletedSuccessfully: true, Result: true }) break;
                yield return Wait.UnscaledSeconds(RetrySeconds);
            }

            accepted();
        }
    }
}
