type Handler = (error: unknown, fatal?: boolean) => void;

interface RuntimeErrors {
  getGlobalHandler?: () => Handler | undefined;
  setGlobalHandler?: (handler: Handler) => void;
}

/** Listens to uncaught errors, before the runtime's own handler; returns the function that ends it. */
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
