import { type ReactNode, useEffect, useRef } from "react";
import { View } from "react-native";
import Swipeable, { type SwipeableMethods } from "react-native-gesture-handler/ReanimatedSwipeable";
import { startedRightToLeft } from "@/platform/layout-direction";
import { SWIPE_CONTENT, SWIPE_ROW } from "@/platform/swipe-direction";
import { useIsGlassCard } from "../GlassCardProvider";
import { useIsStaffSurface } from "../theme/StaffSurface";
import { swipeRowClosed, swipeRowOpens } from "./open-swipe-row";
import { type SwipeAction, SwipeActionButtons } from "./SwipeActionButtons";

export interface SwipeActionsRowProps {
  swipeActions?: readonly SwipeAction[] | null;
  isCompact?: boolean;
  children?: ReactNode;
}

const OPENS_FROM = 40;

function SwipeRow({
  swipeActions,
  isCompact = false,
  children,
}: SwipeActionsRowProps & { swipeActions: readonly SwipeAction[] }) {
  const row = useRef<SwipeableMethods>(null);
  const onStaffSurface = useIsStaffSurface();
  const onGlass = useIsGlassCard();
  useEffect(() => () => swipeRowClosed(row), []);

  const panel = (_progress: unknown, _translation: unknown, methods: SwipeableMethods) => (
    <View className="flex-row" style={SWIPE_CONTENT}>
      <SwipeActionButtons
        swipeActions={swipeActions}
        swipeableMethods={methods}
        isCompact={isCompact}
        // Whoever goes through the page with the keyboard sees where it stands.
        onFocus={startedRightToLeft ? methods.openLeft : methods.openRight}
      />
    </View>
  );
  return (
    <Swipeable
      ref={row}
      friction={2}
      overshootLeft={false}
      overshootRight={false}
      leftThreshold={OPENS_FROM}
      rightThreshold={OPENS_FROM}
      renderLeftActions={startedRightToLeft ? panel : undefined}
      renderRightActions={startedRightToLeft ? undefined : panel}
      onSwipeableWillOpen={() => swipeRowOpens(row)}
      onSwipeableClose={() => swipeRowClosed(row)}
      containerStyle={SWIPE_ROW}
    >
      <View
        className={onGlass ? undefined : onStaffSurface ? "bg-m-paper" : "bg-surface-card"}
        style={SWIPE_CONTENT}
      >
        {children}
      </View>
    </Swipeable>
  );
}

/**
 * A row that slides aside and uncovers its actions; without any it stays as it is. In a list that uses its
 * rows again for other items, give it the item's key: else it stays open under the next one.
 */
export function SwipeActionsRow({ swipeActions, ...rest }: SwipeActionsRowProps) {
  return swipeActions?.length ? <SwipeRow swipeActions={swipeActions} {...rest} /> : rest.children;
}
