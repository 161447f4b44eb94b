using System.Net;
using BenchmarkDotNet.Running;
using Match.Bench;

// "match" measures whole ticks, "crowd" a server under the traffic of people; anything else is for the benchmarks of single parts.
if (args is ["match", ..]) MatchTicks.Measure(args.ElementAtOrDefault(1) ?? "Basin", seed: 7);
else if (args is ["crowd", var server, var count, var seconds])
    new Crowd(IPEndPoint.Parse(server), int.Parse(count)).Run(int.Parse(seconds));
else BenchmarkSwitcher.FromAssembly(typeof(MatchTicks).Assembly).Run(args);
