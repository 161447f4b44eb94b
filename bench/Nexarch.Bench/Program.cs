using BenchmarkDotNet.Running;
using Nexarch.Bench;

// commands: commands per second against SQLite on one core, and what they spend their time on. Anything else goes to the other benchmarks.
if (args is ["commands", .. var options]) CommandThroughput.Run(options.Length > 0 ? options[0] : Path.GetTempPath());
else BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
