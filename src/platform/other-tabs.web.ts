import type * as otherTabs from "./other-tabs";

export const onStoredByOtherTab: typeof otherTabs.onStoredByOtherTab = (key, listener) => {
  const hear = (event: StorageEvent) => {
    if (event.key === key) listener();
  };
  window.addEventListener("storage", hear);
  return () => window.removeEventListener("storage", hear);
};
