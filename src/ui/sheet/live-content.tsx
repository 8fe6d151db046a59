import { type ReactNode, useLayoutEffect, useState } from "react";
import { createValueStore, type ValueStore } from "@/platform/value-store";

const Live = ({ store }: { store: ValueStore<ReactNode> }) => store.useValue();

/**
 * Updates a sheet's content synchronously. The sheet library renders its children a moment later, which would reset a
 * field to its old text meanwhile: quickly typed letters would get lost, and the cursor would jump.
 */
export function useLiveContent(content: ReactNode): ReactNode {
  const [store] = useState(() => createValueStore(content));
  useLayoutEffect(() => store.set(content), [store, content]);
  return <Live store={store} />;
}
