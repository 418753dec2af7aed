Console.WriteLine("The village sleeps.");
