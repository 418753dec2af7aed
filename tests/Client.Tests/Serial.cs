using System.Globalization;
using System.Runtime.CompilerServices;
using Xunit.Sdk;
using Xunit.v3;

// there is one game, one platform and one set of statics in a process
[assembly: Parallelization(Mode = ParallelMode.None)]

namespace Duskhollow.Client.Tests;

internal static class Machines
{
    /// <summary>The tests read English texts, whatever the machine speaks.</summary>
    [ModuleInitializer]
    internal static void SpeakEnglish() =>
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.GetCultureInfo("en-US");
}
