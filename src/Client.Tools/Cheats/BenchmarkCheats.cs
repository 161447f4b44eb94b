using System.Globalization;

namespace Client.Tools;

/// <summary>Runs benchmarks in the game that is open, and shows their results.</summary>
public sealed class BenchmarkCheats : CheatsGroup
{
    public static void ShowBenchmarkResults(List<BenchmarkResult> results)
    {
        CheatsMenu.ShowGameInterface();
        DMenu.Create("Results").SetPosition(CheatsMenu.PositionNextToTheButton().X, 50, 1000, 800).Content(menu =>
        {
            menu.List(list =>
            {
                foreach (var benchmark in results.GroupBy(static result => result.Benchmark))
                {
                    list.Label(benchmark.Key);
                    foreach (var result in benchmark)
                        list.TableValue(result.Content, result.Fps.ToString("F2", CultureInfo.InvariantCulture));
                }
            }).AlignWith(menu, 0, 120);
            menu.Button("Save & Copy", () => BenchmarkReport.CopyAndSave(results));
        });
    }

    public override void RegisterCheats() => CheatsMenu.RegisterCheat(CheatsMenu.DefaultGroup, "Benchmarks", Open);

    private static void Open(DMenu parent)
    {
        var selected = new HashSet<BenchmarkCore>();
        DMenu.Create("All Benchmarks").SetParent(parent).Content(menu =>
        {
            menu.List(list =>
            {
                foreach (var benchmark in BenchmarkService.Benchmarks)
                {
                    var row = list.Horizontal();
                    row.Toggle(benchmark.Name, false, isOn =>
                    {
                        if (isOn) selected.Add(benchmark);
                        else selected.Remove(benchmark);
                    });
                    row.Button("...", () => benchmark.Configure(menu));
                }
            }).AlignWith(menu, 0, 120);
            var buttons = menu.Horizontal();
            buttons.Button("Run!", () =>
            {
                menu.Close();
                parent.Close();
                CheatsMenu.HideGameInterface();
                BenchmarkService.RunBatch(selected, ShowBenchmarkResults);
            });
            buttons.Button("Cancel Running", BenchmarkService.CancelAll);
            buttons.Button("Defaults", static () =>
            {
                foreach (var benchmark in BenchmarkService.Benchmarks) benchmark.SetDefaultSettings();
            });
        });
    }
}
