import { createContext, type ReactNode, useContext } from "react";
import { View } from "react-native";
import { ScopedVariables } from "uniwind";
import { cn } from "../cn";
import { type CssVariables, hexToChannels } from "./css-variables";
import { APP_PALETTE, type AppPalette, STAFF_LIGHT_PALETTE, STAFF_PALETTE_KEYS } from "./palettes";
import { useAppTheme } from "./ThemeProvider";
import type { Scheme } from "./tokens";

const StaffSurfaceContext = createContext(false);

/** Whether a component is rendered in a staff workspace, and so has the staff look. */
export const useIsStaffSurface = (): boolean => useContext(StaffSurfaceContext);

const variablesOf = (palette: Pick<AppPalette, (typeof STAFF_PALETTE_KEYS)[number]>): CssVariables =>
  Object.fromEntries(STAFF_PALETTE_KEYS.map((key) => [`--m-${key}`, hexToChannels(palette[key])]));

const STAFF_VARIABLES: Readonly<Record<Scheme, CssVariables>> = {
  light: variablesOf(STAFF_LIGHT_PALETTE),
  dark: variablesOf(APP_PALETTE.dark),
};

/** The part of the screen that belongs to coaches, owners and admins. */
export function StaffSurface({ className, children }: { className?: string; children: ReactNode }) {
  const { isDark } = useAppTheme();
  return (
    <StaffSurfaceContext value={true}>
      <ScopedVariables variables={STAFF_VARIABLES[isDark ? "dark" : "light"]}>
        <View className={cn("flex-1", className)}>{children}</View>
      </ScopedVariables>
    </StaffSurfaceContext>
  );
}

// Ready for use: no screen needs it yet.
/** The app's palette as the staff workspaces show it. */
export function useStaffPalette(): AppPalette {
  const { palette, isDark } = useAppTheme();
  const onStaffSurface = useIsStaffSurface();
  return onStaffSurface && !isDark ? { ...palette, ...STAFF_LIGHT_PALETTE } : palette;
}
