import { type ComponentType, type ReactNode, useEffect, useState } from "react";
import { onAppEvent } from "@/platform/events";
import { createValueStore } from "@/platform/value-store";
import { ErrorBoundary, ErrorFallback } from "@/ui/ErrorBoundary";
import { Sheet } from "@/ui/sheet/Sheet";
import { runWhenIdle } from "./run-when-idle";

// Lazy loading: a start costs only what its first screen needs. A lazy part is declared by `lazyPart` and rendered by
// one of the components below:
//
//     const wizard = lazyPart(async () => (await import("./Wizard")).Wizard);
//     export const Wizard = (props: WizardProps) => <LazyScreen part={wizard} props={props} />;

/** A component whose files are loaded on demand. A failed load is retried the next time. */
export function lazyPart<Props>(read: () => Promise<ComponentType<Props>>) {
  const loaded = createValueStore<{ Component: ComponentType<Props> } | null>(null);
  let loading: Promise<void> | undefined;
  const load = async (): Promise<void> => {
    if (loaded.get()) return;
    loading ??= read()
      .then((Component) => loaded.set({ Component }))
      .finally(() => {
        loading = undefined;
      });
    await loading;
  };
  return { loaded, load };
}

type Part<Props> = ReturnType<typeof lazyPart<Props>>;

function usePart<Props>({ loaded, load }: Part<Props>, isWanted: boolean): ComponentType<Props> | undefined {
  const Component = loaded.useValue()?.Component;
  const [failure, setFailure] = useState<unknown>(null);
  const isMissing = isWanted && !Component;
  useEffect(() => {
    if (isMissing) load().catch(setFailure);
  }, [isMissing, load]);
  // Caught by an error boundary, which offers a retry.
  if (failure) throw failure;
  return Component;
}

/** Preloads parts when the app is idle, so that the first tap doesn't have to wait. */
export function usePreload(parts: readonly { load: () => Promise<void> }[]): void {
  useEffect(() => {
    for (const { load } of parts) runWhenIdle(load);
  }, [parts]);
}

interface LazyScreenProps<Props> {
  part: Part<Props>;
  props: Props;
  /** Shown until the files are loaded. */
  fallback?: ReactNode;
}

/** A screen whose files are loaded at its first render. */
export function LazyScreen<Props extends object>({ part, props, fallback = null }: LazyScreenProps<Props>) {
  const Component = usePart(part, true);
  return Component ? <Component {...props} /> : fallback;
}

/**
 * A part that is loaded when the app is idle after the start. Nothing waits for it, so a failed load is retried only
 * when the device goes online.
 */
export function LazyOnIdle<Props extends object>({
  part,
  props,
}: Pick<LazyScreenProps<Props>, "part" | "props">) {
  const { load, loaded } = part;
  const Component = loaded.useValue()?.Component;
  useEffect(() => {
    runWhenIdle(load);
    return onAppEvent("online", () => runWhenIdle(load));
  }, [load]);
  return Component ? (
    <ErrorBoundary fallback={() => null}>
      <Component {...props} />
    </ErrorBoundary>
  ) : null;
}

interface LazySheetProps<Props> {
  part: Part<Props>;
  props: Props;
  isOpen: boolean;
  /** Where the props have no `onClose` of their own. */
  onClose?: () => void;
  /** Rarely opened, so it isn't preloaded. */
  isRare?: boolean;
}

interface SheetBoundaryProps {
  open: boolean;
  onClose?: () => void;
  children: ReactNode;
}

/**
 * A sheet that stays mounted while it is closed. Its files are loaded when the app is idle after the start, or when it
 * is opened before that.
 */
export function LazySheet<Props extends object>(opened: LazySheetProps<Props>) {
  const { isOpen, props } = opened;
  const { onClose = opened.onClose } = props as { onClose?: () => void };
  return (
    <SheetBoundary open={isOpen} onClose={onClose}>
      <SheetContent {...opened} />
    </SheetBoundary>
  );
}

/** An error boundary around a sheet. It shows the error in the sheet's place, and retries when that is opened again. */
export const SheetBoundary = ({ open, onClose, children }: SheetBoundaryProps) => (
  <ErrorBoundary
    resetKey={open}
    fallback={(tryAgain) => (
      <Sheet open={open} onClose={onClose}>
        <ErrorFallback onRetry={tryAgain} />
      </Sheet>
    )}
  >
    {children}
  </ErrorBoundary>
);

function SheetContent<Props extends object>({ part, props, isOpen, isRare = false }: LazySheetProps<Props>) {
  const [wasOpened, setWasOpened] = useState(isOpen);
  if (isOpen && !wasOpened) setWasOpened(true);
  const Component = usePart(part, isOpen);
  const { load } = part;
  useEffect(() => {
    if (!isRare) runWhenIdle(load);
  }, [isRare, load]);
  return wasOpened && Component ? <Component {...props} /> : null;
}
