import { cloneElement, type ReactElement } from "react";
import { type AccessibilityActionEvent, View, type ViewProps } from "react-native";
import { GestureDetector } from "react-native-gesture-handler";
import Animated from "react-native-reanimated";
import { withUniwind } from "uniwind";
import { useIsGlassCard } from "../../GlassCardProvider";
import { Pressable } from "../../Pressable";
import { RowName } from "../../row-name";
import { useIsStaffSurface } from "../../theme/StaffSurface";
import { type SwipeAction, SwipeActionButtons } from "./SwipeActionButtons";
import { useSwipeRow } from "./use-swipe-row";

export interface SwipeActionsRowProps {
  /** The name of the row's item, read out with each of its buttons. */
  about: string | null | undefined;
  swipeActions?: readonly SwipeAction[] | null;
  isCompact?: boolean;
  /** A single element, which becomes one control and offers the actions to screen readers. */
  children: ReactElement<ViewProps>;
}

const Sliding = withUniwind(Animated.View);

/** Offers the actions on the row itself, for those who can't swipe. */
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
      {/* Mounts the actions on focus, so that the keyboard reaches them after the row. */}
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
 * A row that can be swiped aside to uncover its actions, if it has any. In a list that recycles its rows it needs the
 * item's `key`: otherwise it stays open for the next item.
 */
export function SwipeActionsRow({ about, swipeActions, ...rest }: SwipeActionsRowProps) {
  return (
    <RowName value={about}>
      {swipeActions?.length ? <SwipeRow swipeActions={swipeActions} {...rest} /> : rest.children}
    </RowName>
  );
}
