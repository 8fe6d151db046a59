import { type ReactNode, useLayoutEffect, useState } from "react";
import { createValueStore, type ValueStore } from "@/platform/value-store";

const Live = ({ store }: { store: ValueStore<ReactNode> }) => store.useValue();

/**
 * The sheet layer draws what it is handed a moment later. A field can't wait for that: it would be set back to its old
 * text meanwhile, so that quickly typed letters get lost and the cursor jumps. This content changes at once.
 */
export function useLiveContent(content: ReactNode): ReactNode {
  const [store] = useState(() => createValueStore(content));
  useLayoutEffect(() => store.set(content), [store, content]);
  return <Live store={store} />;
}
