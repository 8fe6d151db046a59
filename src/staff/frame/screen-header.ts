import { useIsFocused } from "expo-router";
import { type ReactNode, useEffect, useLayoutEffect } from "react";
import { useSteadyCallback } from "@/hooks/steady-callback";
import { useBackKey } from "@/ui/back-key";
import type { IconName } from "@/ui/icon-names";
import { useLeave } from "@/ui/leaving/ways-out";
import type { MenuItem } from "@/ui/menu/menu-item";
import { useFillSlot } from "./header-slots";

// How a screen of a workspace speaks to the frame around it. What it says holds while it is mounted. There is one place
// for each thing: whoever leaves empties it, even if somebody else has filled it since. In a sheet these hooks throw,
// for its content is drawn outside the frame: call them beside the sheet.

interface AdminHeader {
  /** Without it the page bears the name of its row in the drawer. */
  title?: string;
  subtitle?: string | null;
  username?: string | null;
}

/** Heads the page with something else than its name. */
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

/** Takes away top bar and heading, as long as `isImmersive` holds. */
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

/** Turns the top bar into one that leads back, and takes the back key. For a component that is a page within a screen. */
export function useAdminSubpage({ title = "", subtitle = null, onBack }: AdminSubpage): void {
  const fill = useFillSlot();
  const leave = useLeave();
  const back = useSteadyCallback(() => leave(() => onBack?.()));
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

/** A button at the end of the bar that leads back. */
export function useAdminSubpageAction({ icon, label, onPress }: AdminSubpageAction): void {
  const fill = useFillSlot();
  const press = useSteadyCallback(() => onPress?.());
  useLayoutEffect(() => {
    fill("subpageAction", { icon, label, onPress: press });
    return () => fill("subpageAction", null);
  }, [fill, icon, label, press]);
}

interface AdminFabDeclaration {
  icon?: IconName;
  /** Not drawn, but read out. */
  label: string;
  onPress?: () => void;
  /** With entries here, a press opens the menu and `onPress` is never called. */
  menu?: readonly MenuItem[];
  hidden?: boolean;
}

const NO_MENU: readonly MenuItem[] = [];

/** The round button over the lower edge, for what is done most on the screen. */
export function useAdminFab({
  icon = "ph-plus",
  label,
  onPress,
  menu = NO_MENU,
  hidden = false,
}: AdminFabDeclaration): void {
  const fill = useFillSlot();
  const press = useSteadyCallback(() => onPress?.());
  const getMenu = useSteadyCallback(() => menu);
  const hasMenu = menu.length > 0;
  useLayoutEffect(() => {
    fill("fab", hidden ? null : { icon, label, hasMenu, onPress: press, getMenu });
    return hidden ? undefined : () => fill("fab", null);
  }, [fill, icon, label, hasMenu, hidden, press, getMenu]);
}
