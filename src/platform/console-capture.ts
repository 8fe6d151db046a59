type Level = "error" | "warn";

/** Hears what is written to the console as an error or a warning; gives back what ends it. */
export function captureConsole(listener: (level: Level, values: unknown[]) => void): () => void {
  const before = { error: console.error, warn: console.warn };
  for (const level of ["error", "warn"] as const)
    console[level] = (...values: unknown[]) => {
      before[level](...values);
      listener(level, values);
    };
  return () => Object.assign(console, before);
}
