import { type ComponentType, type ReactNode, useEffect, useState } from "react";
import { onAppEvent } from "@/platform/events";
import { inQuietMoment } from "@/platform/quiet-moment";
import { createValueStore } from "@/platform/value-store";
import { FailedPart, PartBoundary } from "@/ui/PartBoundary";
import { Sheet } from "@/ui/sheet/Sheet";

// A start costs only what its first screen needs. What comes later is named by a part of the app and drawn by one of
// the components below:
//
//     const wizard = later(async () => (await import("./Wizard")).Wizard);
//     export const Wizard = (props: WizardProps) => <UsedLater part={wizard} props={props} />;

/** A component whose files are loaded when it is wanted. A failed load is tried anew the next time. */
export function later<Props>(read: () => Promise<ComponentType<Props>>) {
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

type Part<Props> = ReturnType<typeof later<Props>>;

function usePart<Props>({ loaded, load }: Part<Props>, isWanted: boolean): ComponentType<Props> | undefined {
  const Component = loaded.useValue()?.Component;
  const [failure, setFailure] = useState<unknown>(null);
  const isMissing = isWanted && !Component;
  useEffect(() => {
    if (isMissing) load().catch(setFailure);
  }, [isMissing, load]);
  // The page for failures offers to begin again.
  if (failure) throw failure;
  return Component;
}

/** Loads parts in a quiet moment, so that nobody waits for them at the first tap. */
export function useLoadedAhead(parts: readonly { load: () => Promise<void> }[]): void {
  useEffect(() => {
    for (const { load } of parts) inQuietMoment(load);
  }, [parts]);
}

interface UsedLaterProps<Props> {
  part: Part<Props>;
  props: Props;
  /** Shown until the files are there. */
  meanwhile?: ReactNode;
}

/** A screen whose files are loaded when it is first drawn. */
export function UsedLater<Props extends object>({ part, props, meanwhile = null }: UsedLaterProps<Props>) {
  const Component = usePart(part, true);
  return Component ? <Component {...props} /> : meanwhile;
}

/** What comes to the app in a quiet moment after the start. Nobody waits for it, so a failed load waits for a connection. */
export function AddedLater<Props extends object>({
  part,
  props,
}: Pick<UsedLaterProps<Props>, "part" | "props">) {
  const { load, loaded } = part;
  const Component = loaded.useValue()?.Component;
  useEffect(() => {
    inQuietMoment(load);
    return onAppEvent("online", () => inQuietMoment(load));
  }, [load]);
  return Component ? (
    <PartBoundary failed={() => null}>
      <Component {...props} />
    </PartBoundary>
  ) : null;
}

interface OpenedLaterProps<Props> {
  part: Part<Props>;
  props: Props;
  isOpen: boolean;
  /** Where the props have no `onClose` of their own. */
  onClose?: () => void;
  /** Nearly nobody opens it: its files aren't loaded before. */
  isRare?: boolean;
}

interface SheetBoundaryProps {
  open: boolean;
  onClose?: () => void;
  children: ReactNode;
}

/**
 * A sheet that stays mounted while it is closed. Its files are loaded in a quiet moment after the start, or when it is
 * opened before that.
 */
export function OpenedLater<Props extends object>(opened: OpenedLaterProps<Props>) {
  const { isOpen, props } = opened;
  const { onClose = opened.onClose } = props as { onClose?: () => void };
  return (
    <SheetBoundary open={isOpen} onClose={onClose}>
      <Opened {...opened} />
    </SheetBoundary>
  );
}

/** Around a sheet: one that can't be drawn says so in its place, and is drawn anew when it is opened again. */
export const SheetBoundary = ({ open, onClose, children }: SheetBoundaryProps) => (
  <PartBoundary
    subject={open}
    failed={(tryAgain) => (
      <Sheet open={open} onClose={onClose}>
        <FailedPart onRetry={tryAgain} />
      </Sheet>
    )}
  >
    {children}
  </PartBoundary>
);

function Opened<Props extends object>({ part, props, isOpen, isRare = false }: OpenedLaterProps<Props>) {
  const [wasOpened, setWasOpened] = useState(isOpen);
  if (isOpen && !wasOpened) setWasOpened(true);
  const Component = usePart(part, isOpen);
  const { load } = part;
  useEffect(() => {
    if (!isRare) inQuietMoment(load);
  }, [isRare, load]);
  return wasOpened && Component ? <Component {...props} /> : null;
}
