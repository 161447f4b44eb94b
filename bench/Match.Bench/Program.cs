using BenchmarkDotNet.Running;
using Match.Bench;

// "match" measures whole ticks; anything else is for the benchmarks of single parts.
if (args is ["match", ..]) MatchTicks.Measure(args.ElementAtOrDefault(1) ?? "Basin", seed: 7);
else BenchmarkSwitcher.FromAssembly(typeof(MatchTicks).Assembly).Run(args);
