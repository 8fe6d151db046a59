import { useIsFocused } from "expo-router";
import { type ReactNode, useEffect, useLayoutEffect } from "react";
import { useStableCallback } from "@/hooks/stable-callback";
import { useBackKey } from "@/ui/back-key";
import type { IconName } from "@/ui/icon-names";
import { useLeave } from "@/ui/leaving/leave-guard";
import type { MenuItem } from "@/ui/menu/menu-item";
import { useFillSlot } from "./header-slots";

// Hooks by which a screen of a workspace fills slots of the frame around it, for as long as it is mounted. Each slot
// holds one value: a component that unmounts clears it, even if another one has filled it since. In a sheet these hooks
// throw, as its content is rendered outside the frame: call them beside the sheet.

interface AdminHeader {
  /** By default the name of its row in the drawer. */
  title?: string;
  subtitle?: string | null;
  username?: string | null;
}

/** Replaces the page's default heading. */
export function useAdminHeader({ title, subtitle = null, username = null }: AdminHeader = {}): void {
  const fill = useFillSlot();
  useLayoutEffect(() => {
    fill("header", title ? { title, subtitle, username } : null);
    return title ? () => fill("header", null) : undefined;
  }, [fill, title, subtitle, username]);
}

/** Draws its children in the top bar, beside the avatar. */
export function AdminHeaderAction({ children = null }: { children?: ReactNode }) {
  const fill = useFillSlot();
  useEffect(() => fill("headerAction", children), [fill, children]);
  useEffect(() => () => fill("headerAction", null), [fill]);
  return null;
}

/** Hides top bar and heading while `isImmersive` is truthy. */
export function useAdminImmersive(isImmersive: unknown): void {
  const fill = useFillSlot();
  const isOn = Boolean(isImmersive);
  useLayoutEffect(() => {
    fill("isImmersive", isOn);
    return () => fill("isImmersive", false);
  }, [fill, isOn]);
}

interface AdminSubpage {
  title?: string;
  subtitle?: string | null;
  onBack?: () => void;
}

/**
 * Turns the top bar into one with a back button, and handles the back key. For a component that is a page within a
 * screen.
 */
export function useAdminSubpage({ title = "", subtitle = null, onBack }: AdminSubpage): void {
  const fill = useFillSlot();
  const leave = useLeave();
  const back = useStableCallback(() => leave(() => onBack?.()));
  useLayoutEffect(() => {
    fill("subpage", { title, subtitle, onBack: back });
    return () => fill("subpage", null);
  }, [fill, title, subtitle, back]);
  // Another workspace may lie over this one.
  useBackKey(useIsFocused(), () => {
    back();
    return true;
  });
}

interface AdminSubpageAction {
  icon: IconName;
  label: string;
  onPress?: () => void;
}

/** A button at the end of a subpage's top bar. */
export function useAdminSubpageAction({ icon, label, onPress }: AdminSubpageAction): void {
  const fill = useFillSlot();
  const press = useStableCallback(() => onPress?.());
  useLayoutEffect(() => {
    fill("subpageAction", { icon, label, onPress: press });
    return () => fill("subpageAction", null);
  }, [fill, icon, label, press]);
}

interface AdminFabDeclaration {
  icon?: IconName;
  /** Read by screen readers, not shown. */
  label: string;
  onPress?: () => void;
  /** With entries here, a press opens the menu and `onPress` is never called. */
  menu?: readonly MenuItem[];
  hidden?: boolean;
}

const NO_MENU: readonly MenuItem[] = [];

/** The floating action button, for the screen's most frequent action. */
export function useAdminFab({
  icon = "ph-plus",
  label,
  onPress,
  menu = NO_MENU,
  hidden = false,
}: AdminFabDeclaration): void {
  const fill = useFillSlot();
  const press = useStableCallback(() => onPress?.());
  const getMenu = useStableCallback(() => menu);
  const hasMenu = menu.length > 0;
  useLayoutEffect(() => {
    fill("fab", hidden ? null : { icon, label, hasMenu, onPress: press, getMenu });
    return hidden ? undefined : () => fill("fab", null);
  }, [fill, icon, label, hasMenu, hidden, press, getMenu]);
}
