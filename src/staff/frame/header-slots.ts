import { createContext, type ReactNode, useContext } from "react";
import type { IconName } from "@/ui/icon-names";
import type { MenuItem } from "@/ui/menu/menu-item";

/** What the open screen sets in the frame around it. */
export interface AdminHeaderSlots {
  header: { title: string; subtitle: string | null; username: string | null } | null;
  headerAction: ReactNode;
  isImmersive: boolean;
  subpage: { title: string; subtitle: string | null; onBack: () => void } | null;
  subpageAction: { icon: IconName; label: string; onPress: () => void } | null;
  fab: {
    icon: IconName;
    label: string;
    hasMenu: boolean;
    onPress: () => void;
    getMenu: () => readonly MenuItem[];
  } | null;
}

export const EMPTY_SLOTS: AdminHeaderSlots = {
  header: null,
  headerAction: null,
  isImmersive: false,
  subpage: null,
  subpageAction: null,
  fab: null,
};

export type FillSlot = <Name extends keyof AdminHeaderSlots>(
  name: Name,
  value: AdminHeaderSlots[Name],
) => void;

// Two contexts, so that a change in one slot doesn't re-render the components that only fill slots.
export const FillSlotContext = createContext<FillSlot | null>(null);
export const SlotsContext = createContext<AdminHeaderSlots | null>(null);

function within<Value>(value: Value | null): Value {
  if (value === null) throw new Error("Admin header hooks require AdminHeaderProvider");
  return value;
}

export const useFillSlot = (): FillSlot => within(useContext(FillSlotContext));
const useSlots = (): AdminHeaderSlots => within(useContext(SlotsContext));

// For the frame

export const useAdminHeaderState = () => useSlots().header;
export const useAdminHeaderActionSlot = () => useSlots().headerAction;
export const useAdminImmersiveState = () => useSlots().isImmersive;
export const useAdminSubpageState = () => useSlots().subpage;
export const useAdminSubpageActionState = () => useSlots().subpageAction;
export const useAdminFabState = () => useSlots().fab;
