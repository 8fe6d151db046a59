import { View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import Animated, { FadeInDown } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { withUniwind } from "uniwind";
import { AppModal } from "../AppModal";
import { cn } from "../cn";
import { Scrim } from "../Scrim";
import { SHADOWS } from "../shadows";
import { Text } from "../Text";
import { MenuRows } from "./MenuRows";
import type { MenuItem } from "./menu-item";
import { SearchedRows } from "./SearchedRows";
import { useAfterClosing } from "./use-after-closing";

export interface MenuProps {
  open: boolean;
  /** Asks the owner to close the menu. The owner keeps it mounted, or the chosen action is lost. */
  onClose?: () => void;
  title?: string;
  items: readonly MenuItem[];
  selectedValue?: unknown;
  /** Adds a search field with this placeholder. */
  searchPlaceholder?: string;
}

const RISING = FadeInDown.springify().damping(18).stiffness(220);
const Panel = withUniwind(Animated.View);

/** A list of actions or choices at the bottom edge. */
export function Menu({ open, onClose, title, items, selectedValue, searchPlaceholder }: MenuProps) {
  const insets = useSafeAreaInsets();
  const { choose, run } = useAfterClosing();
  const press = ({ onPress }: MenuItem) => {
    choose(onPress);
    onClose?.();
  };
  const rows = { items, selectedValue, onPress: press };

  return (
    <AppModal open={open} name={title} animation="fade" onBack={onClose} onGone={run}>
      <Scrim className="bg-scrim-medium" onPress={onClose} />
      <KeyboardAvoidingView
        behavior="padding"
        enabled={searchPlaceholder !== undefined}
        pointerEvents="box-none"
        style={{ flex: 1, justifyContent: "flex-end", paddingTop: insets.top + 24 }}
      >
        <Panel
          entering={RISING}
          accessibilityRole="menu"
          // Full height, so that the search field doesn't move when there are fewer rows.
          className={cn("shrink rounded-t-20 bg-m-paper pt-8", searchPlaceholder && "grow")}
          style={[SHADOWS.md, { paddingBottom: insets.bottom + 8 }]}
        >
          <View className="mb-4 h-4 w-36 self-center rounded-full bg-m-divider" />
          {title ? (
            <Text tone="secondary" className="px-20 pt-8 pb-4 font-medium text-12 uppercase tracking-wide6">
              {title}
            </Text>
          ) : null}
          {searchPlaceholder ? (
            <SearchedRows {...rows} placeholder={searchPlaceholder} />
          ) : (
            <MenuRows {...rows} />
          )}
        </Panel>
      </KeyboardAvoidingView>
    </AppModal>
  );
}
