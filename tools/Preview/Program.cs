Console.WriteLine("Nothing to draw yet.");
