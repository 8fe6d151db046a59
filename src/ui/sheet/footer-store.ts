import type { ReactNode } from "react";
import type { FooterStore } from "./SheetContext";

const isNone = (footer: ReactNode) => footer === undefined || footer === null || footer === false;

/** Keeps a sheet's footers outside its state, so that a changed footer rerenders nothing else. */
export function createFooterStore(): FooterStore {
  const footers = new Map<string, ReactNode>();
  const listeners = new Set<() => void>();
  return {
    getFooter: () => [...footers.values()].at(-1) ?? null,
    hasFooter: () => footers.size > 0,
    setFooter: (footer, owner = "") => {
      footers.delete(owner);
      if (!isNone(footer)) footers.set(owner, footer);
      for (const listener of listeners) listener();
    },
    subscribe: (listener) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
