type Handler = (error: unknown, fatal?: boolean) => void;

interface RuntimeErrors {
  getGlobalHandler?: () => Handler | undefined;
  setGlobalHandler?: (handler: Handler) => void;
}

/** Hears of errors that nobody caught, before the runtime's own handler does. Returns what undoes it. */
export function onUncaughtError(listener: (error: unknown, fatal: boolean) => void): () => void {
  const runtime = (globalThis as { ErrorUtils?: RuntimeErrors }).ErrorUtils;
  if (!runtime?.setGlobalHandler) return () => undefined;
  const previous = runtime.getGlobalHandler?.();
  runtime.setGlobalHandler((error, fatal) => {
    listener(error, fatal === true);
    previous?.(error, fatal);
  });
  return () => {
    if (previous) runtime.setGlobalHandler?.(previous);
  };
}
