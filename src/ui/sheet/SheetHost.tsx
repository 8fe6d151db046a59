import { BottomSheetModalProvider } from "@gorhom/bottom-sheet";
import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useId,
  useState,
  useSyncExternalStore,
} from "react";
import { View } from "react-native";
import { createValueStore } from "@/platform/value-store";

/** The sheets that are open at a host, the newest last. */
const OpenSheetsContext = createContext(createValueStore<readonly string[]>([]));

function Behind({ children }: { children: ReactNode }) {
  const isCovered = useContext(OpenSheetsContext).useValue().length > 0;
  return (
    // Always a view of its own: one that comes and goes would take the whole page out of the screen and back.
    <View collapsable={false} pointerEvents="box-none" aria-hidden={isCovered} className="flex-1">
      {children}
    </View>
  );
}

/** Where sheets open, over `children`. While one is open, a screen reader finds nothing behind it. */
export function SheetHost({ children }: { children: ReactNode }) {
  const [openSheets] = useState(() => createValueStore<readonly string[]>([]));
  return (
    <OpenSheetsContext value={openSheets}>
      <BottomSheetModalProvider>
        <Behind>{children}</Behind>
      </BottomSheetModalProvider>
    </OpenSheetsContext>
  );
}

/** Tells the host of an open sheet. True while a newer one lies over it. */
export function useIsCovered(open: boolean): boolean {
  const openSheets = useContext(OpenSheetsContext);
  const id = useId();
  useEffect(() => {
    if (!open) return;
    openSheets.set([...openSheets.get(), id]);
    return () => openSheets.set(openSheets.get().filter((other) => other !== id));
  }, [openSheets, id, open]);
  return useSyncExternalStore(openSheets.subscribe, () => {
    const all = openSheets.get();
    return all.includes(id) && all.at(-1) !== id;
  });
}
