using System;
using System.Diagnostics;
using System.IO;
using System.Linq;

/// Windows starts only real executables as a gateway: this one runs the command in the file beside it.
static class GatewayLauncher
{
    static int Main(string[] args)
    {
        var folder = AppDomain.CurrentDomain.BaseDirectory;
        var command = File.ReadAllLines(Path.Combine(folder, "morix.command"));
        // Paths hold no quotes on Windows.
        var quoted = command.Skip(1).Concat(args).Select(arg => "\"" + arg + "\"");
        var start = new ProcessStartInfo(command[0], string.Join(" ", quoted)) { UseShellExecute = false };
        using (var gateway = Process.Start(start))
        {
            gateway.WaitForExit();
            return gateway.ExitCode;
        }
    }
}
