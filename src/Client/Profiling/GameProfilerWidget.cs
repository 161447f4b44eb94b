using System.Globalization;
using Client.View;
using Engine;

namespace Client.Profiling;

/// <summary>
/// The page of <see cref="GameProfiler"/>: a button that opens it, and a table that is written when somebody asks for it.
/// </summary>
public sealed class GameProfilerWidget : Component
{
    private readonly UIMessage _refresh = new();

    public Button ShowButton = null!;
    public Button RefreshButton = null!;
    public SceneObject DataListRoot = null!;
    public Text TotalFrames = null!;
    public List<GameProfilerDataWidget> DataList = [];

    protected override void OnCreated()
    {
        ShowButton.Clicked.AddListener(() => DataListRoot.Active = !DataListRoot.Active);
        RefreshButton.Clicked.AddListener(_refresh.Set);
    }

    protected override void OnUpdate()
    {
        GameProfiler.ProcessFrame();
        if (!_refresh.TryGet()) return;
        var rows = GameProfiler.GatherData(out var frameCount);
        rows.Sort();
        TotalFrames.Write(frameCount);
        for (var index = 0; index < DataList.Count; index++)
        {
            if (index < rows.Count) DataList[index].SetData(rows[index]);
            else DataList[index].SceneObject.Active = false;
        }
    }
}

/// <summary>One section.</summary>
public sealed class GameProfilerDataWidget : Component
{
    public Text SampleName = null!;
    public Text AverageCallTime = null!;
    public Text MinCallTime = null!;
    public Text MaxCallTime = null!;
    public Text CallCount = null!;
    public Text AverageFrameTime = null!;
    public Text MinFrameTime = null!;
    public Text MaxFrameTime = null!;
    public Text FrameCount = null!;

    public void SetData(GameProfilerData data)
    {
        SceneObject.Active = true;
        SampleName.Value = data.SampleName;
        (AverageCallTime.Value, MinCallTime.Value, MaxCallTime.Value) = (Write(data.AverageCallTimeMs), Write(data.MinCallTimeMs),
            Write(data.MaxCallTimeMs));
        (AverageFrameTime.Value, MinFrameTime.Value, MaxFrameTime.Value) =
            (Write(data.AverageFrameTimeMs), Write(data.MinFrameTimeMs), Write(data.MaxFrameTimeMs));
        CallCount.Write(data.CallCount);
        FrameCount.Write(data.FrameCount);
    }

    private static string Write(double milliseconds) => milliseconds.ToString("0.####", CultureInfo.InvariantCulture);
}
