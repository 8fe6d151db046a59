import { cloneElement, type ReactElement } from "react";
import { type AccessibilityActionEvent, View, type ViewProps } from "react-native";
import { GestureDetector } from "react-native-gesture-handler";
import Animated from "react-native-reanimated";
import { withUniwind } from "uniwind";
import { useIsGlassCard } from "../../GlassCardProvider";
import { Pressable } from "../../Pressable";
import { RowAbout } from "../../row-about";
import { useIsStaffSurface } from "../../theme/StaffSurface";
import { type SwipeAction, SwipeActionButtons } from "./SwipeActionButtons";
import { useSwipeRow } from "./use-swipe-row";

export interface SwipeActionsRowProps {
  /** The name of what the row shows, which all its buttons say. */
  about: string | null | undefined;
  swipeActions?: readonly SwipeAction[] | null;
  isCompact?: boolean;
  /** One control, or a view that becomes one: it tells a screen reader of the actions. */
  children: ReactElement<ViewProps>;
}

const Sliding = withUniwind(Animated.View);

/** Who can't swipe finds the actions at the row itself. */
const spoken = (swipeActions: readonly SwipeAction[]): ViewProps => ({
  accessible: true,
  tabIndex: 0,
  accessibilityActions: swipeActions.map(({ label }) => ({ name: label, label })),
  onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
    swipeActions.find(({ label }) => label === nativeEvent.actionName)?.onPress?.(),
});

function SwipeRow({
  swipeActions,
  isCompact = false,
  children,
}: Omit<SwipeActionsRowProps, "about"> & { swipeActions: readonly SwipeAction[] }) {
  const { row, slide, isOpen, hasPanel } = useSwipeRow();
  const onStaffSurface = useIsStaffSurface();
  const onGlass = useIsGlassCard();
  const background = onStaffSurface ? "bg-m-paper" : "bg-surface-card";
  return (
    <GestureDetector gesture={row.drag} touchAction="pan-y">
      {/* Whoever comes by with the keyboard finds the actions after the row. */}
      <View className="overflow-hidden" onFocus={row.preparePanel}>
        <Sliding className={onGlass ? "z-1" : `z-1 ${background}`} style={slide}>
          {cloneElement(children, spoken(swipeActions))}
          {isOpen ? (
            <Pressable
              feedback="none"
              testID="open row"
              accessible={false}
              onPress={row.close}
              className="absolute inset-0"
            />
          ) : null}
        </Sliding>
        {hasPanel ? (
          // Compact rows have no margin of their own, so their text would touch the actions.
          <View
            className={isCompact ? "absolute inset-y-0 end-0 ps-8" : "absolute inset-y-0 end-0"}
            onLayout={row.measurePanel}
          >
            <SwipeActionButtons
              swipeActions={swipeActions}
              swipeableMethods={row}
              isCompact={isCompact}
              onFocus={row.open}
            />
          </View>
        ) : null}
      </View>
    </GestureDetector>
  );
}

/**
 * A row that slides aside and uncovers its actions; without any it stays as it is. In a list that uses its
 * rows again for other items, give it the item's key: else it stays open under the next one.
 */
export function SwipeActionsRow({ about, swipeActions, ...rest }: SwipeActionsRowProps) {
  return (
    <RowAbout value={about}>
      {swipeActions?.length ? <SwipeRow swipeActions={swipeActions} {...rest} /> : rest.children}
    </RowAbout>
  );
}
