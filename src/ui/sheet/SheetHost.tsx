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
import { coveredWhile } from "../covered-while";
import { noteChangedView } from "../use-meant-taps";

interface Layer {
  readonly id: string;
  /** A page of the system has a window of its own, and hides what is below it by itself. */
  readonly isWindow: boolean;
}

/** What lies open over the content of a host, the newest last. */
const LayersContext = createContext(createValueStore<readonly Layer[]>([]));

/** Whether a sheet lies over everything else, or over all but the one with this id. */
const isUnderSheet = (layers: readonly Layer[], id?: string): boolean => {
  const top = layers.at(-1);
  return top !== undefined && !top.isWindow && top.id !== id;
};

function Behind({ children }: { children: ReactNode }) {
  const isCovered = isUnderSheet(useContext(LayersContext).useValue());
  return (
    // Always a view of its own: one that comes and goes would take the whole page out of the screen and back.
    <View collapsable={false} pointerEvents="box-none" {...coveredWhile(isCovered)} className="flex-1">
      {children}
    </View>
  );
}

/** Where sheets open, over `children`. While one is open, a screen reader finds nothing behind it. */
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

/** Tells at any moment whether a sheet, a dialog or a page lies over this one. */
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

/** Tells the host of something that is open over its content. True while a newer sheet lies over that. */
export function useLayer(open: boolean, isWindow = false): boolean {
  const layers = useContext(LayersContext);
  const id = useId();
  useEffect(() => {
    if (!open) return;
    layers.set([...layers.get(), { id, isWindow }]);
    noteChangedView();
    return () => {
      layers.set(layers.get().filter((layer) => layer.id !== id));
      noteChangedView();
    };
  }, [layers, id, open, isWindow]);
  return useSyncExternalStore(layers.subscribe, () => open && isUnderSheet(layers.get(), id));
}
