export function onUncaughtError(listener: (error: unknown, fatal: boolean) => void): () => void {
  const tell = (event: ErrorEvent) => listener(event.error ?? event.message, false);
  window.addEventListener("error", tell);
  return () => window.removeEventListener("error", tell);
}
