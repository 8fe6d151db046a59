type Level = "error" | "warn";

/** Listens to errors and warnings on the console; returns the function that ends it. */
export function captureConsole(listener: (level: Level, values: unknown[]) => void): () => void {
  const before = { error: console.error, warn: console.warn };
  for (const level of ["error", "warn"] as const)
    console[level] = (...values: unknown[]) => {
      before[level](...values);
      listener(level, values);
    };
  return () => Object.assign(console, before);
}
