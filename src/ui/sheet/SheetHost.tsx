import { BottomSheetModalProvider } from "@gorhom/bottom-sheet";
import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useEffectEvent,
  useId,
  useState,
  useSyncExternalStore,
} from "react";
import { View } from "react-native";
import { createValueStore } from "@/platform/value-store";
import { inertWhile } from "../inert-while";
import { noteViewChange } from "../use-tap-guard";

interface Layer {
  readonly id: string;
  /** A native modal has a window of its own, and hides what is below it by itself. */
  readonly isWindow: boolean;
}

/** The open overlays of a host, the newest last. */
const LayersContext = createContext(createValueStore<readonly Layer[]>([]));

/** Whether the topmost overlay is a sheet, and not the one with this id. */
const isUnderSheet = (layers: readonly Layer[], id?: string): boolean => {
  const top = layers.at(-1);
  return top !== undefined && !top.isWindow && top.id !== id;
};

function Behind({ children }: { children: ReactNode }) {
  const isCovered = isUnderSheet(useContext(LayersContext).useValue());
  return (
    // Always a native view: adding and removing it would detach the whole page from the screen and attach it again.
    <View collapsable={false} pointerEvents="box-none" {...inertWhile(isCovered)} className="flex-1">
      {children}
    </View>
  );
}

/**
 * The host of the sheets that open over `children`. While one is open, it hides the content behind from screen readers.
 */
export function SheetHost({ children }: { children: ReactNode }) {
  const [layers] = useState(() => createValueStore<readonly Layer[]>([]));
  return (
    <LayersContext value={layers}>
      <BottomSheetModalProvider>
        <Behind>{children}</Behind>
      </BottomSheetModalProvider>
    </LayersContext>
  );
}

/** Returns a function that tells whether a sheet, a dialog or a page lies over this one. */
export function useIsCovered(): () => boolean {
  const layers = useContext(LayersContext);
  return () => layers.get().length > 0;
}

/** Calls back whenever the last sheet, dialog or page that lay over this one has closed. */
export function useOnceUncovered(listener: () => void): void {
  const layers = useContext(LayersContext);
  const tell = useEffectEvent(listener);
  useEffect(
    () =>
      layers.subscribe(() => {
        if (layers.get().length === 0) tell();
      }),
    [layers],
  );
}

/** Registers an open overlay with its host. True while a newer sheet covers the overlay. */
export function useLayer(open: boolean, isWindow = false): boolean {
  const layers = useContext(LayersContext);
  const id = useId();
  useEffect(() => {
    if (!open) return;
    layers.set([...layers.get(), { id, isWindow }]);
    noteViewChange();
    return () => {
      layers.set(layers.get().filter((layer) => layer.id !== id));
      noteViewChange();
    };
  }, [layers, id, open, isWindow]);
  return useSyncExternalStore(layers.subscribe, () => open && isUnderSheet(layers.get(), id));
}
