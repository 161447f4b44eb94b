using System.Collections;

namespace Client.Tools;

/// <summary>A crowd of one kind of creature that all do the same.</summary>
public sealed class AnimationBenchmark : TharnBenchmark
{
    [Engine.Authored]
    private List<string> _selectedAnimations = [];

    private List<string> _ticked = [];

    protected override IEnumerable<IEnumerator> GetItems() =>
        from key in DefaultOrSelectedContent.ToList()
        from animation in _selectedAnimations
        select RunCrowd(
            key, $"{key} {animation}", () => animation);

    protected override string GetLabel(string option) => option;

    protected override void AddAnimationControls(DElement column)
    {
        _ticked = [.. _selectedAnimations];
        column.ToggleItems(_animations, _ticked);
    }

    protected override void Accept() => _selectedAnimations = _ticked.Count > 0 ? _ticked : [.. _animations];
}
