import { useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Icon } from "@/ui/Icon";
import { Menu } from "@/ui/menu/Menu";
import type { MenuItem } from "@/ui/menu/menu-item";
import { Pressable } from "@/ui/Pressable";
import { SHADOWS } from "@/ui/shadows";
import { useAdminFabState } from "./header-slots";

/** What the end of a page keeps free, so that the button covers no row. */
export const ADMIN_FAB_CLEARANCE = 96;

/** The floating action button that the open screen has set by `useAdminFab`. */
export function AdminFab() {
  const fab = useAdminFabState();
  const { bottom } = useSafeAreaInsets();
  const [isOpen, setIsOpen] = useState(false);
  const [menu, setMenu] = useState<readonly MenuItem[]>([]);

  const press = () => {
    if (!fab?.hasMenu) return fab?.onPress();
    setMenu(fab.getMenu());
    setIsOpen(true);
  };
  return (
    <>
      {fab ? (
        <View pointerEvents="box-none" className="absolute inset-0">
          <Pressable
            pressScale="button"
            accessibilityLabel={fab.label}
            onPress={press}
            className="absolute end-20 size-60 items-center justify-center rounded-full bg-m-primary"
            style={[SHADOWS.fab, { bottom: bottom + 20 }]}
          >
            <Icon n={fab.icon} s={26} className="text-m-on-primary" />
          </Pressable>
        </View>
      ) : null}
      <Menu open={isOpen && Boolean(fab?.hasMenu)} onClose={() => setIsOpen(false)} items={menu} />
    </>
  );
}
