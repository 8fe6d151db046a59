import { useRef } from "react";
import { View } from "react-native";
import type { KeyboardAwareScrollViewRef } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { LazyScreen } from "@/frame/lazy";
import { FocusEntrance } from "@/frame/page/FocusEntrance";
import { ErrorBoundary } from "@/ui/ErrorBoundary";
import { useScrollEnd } from "@/ui/scroll-end";
import { ScreenKeyboardAwareScrollView } from "@/ui/sheet/scrollers";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { AdminScrollModeContext } from "@/ui/staff/lists/scroll-mode";
import { ADMIN_FAB_CLEARANCE } from "./AdminFab";
import { BoardMeta, FillHeading } from "./BoardMeta";
import { useAdminFabState, useAdminSubpageState } from "./header-slots";
import type { AdminNavItem } from "./nav-items";
import { useAdminRouteParams } from "./route-params";
import { useScrollRestoration } from "./use-scroll-restoration";

const GAP = 16;
const END_MARGIN = 40;
/** The distance of a focused field from the keyboard, which leaves room for the first results below a search field. */
const ABOVE_KEYBOARD = 170;

interface HostProps {
  item: AdminNavItem;
}

function Screen({ item }: HostProps) {
  const { client, tab } = useAdminRouteParams();
  return (
    <ErrorBoundary resetKey={`${client} ${tab}`}>
      <LazyScreen part={item.screen} props={{}} fallback={<AdminScreenFallback />} />
    </ErrorBoundary>
  );
}

/** Shows a screen of the workspace in the layout that its nav item asks for. */
export function ScreenHost({ item }: HostProps) {
  const { settingsPage = "" } = useAdminRouteParams();
  const mode = item.listScroll && !item.fill ? "list" : "shell";
  return (
    <AdminScrollModeContext value={mode}>
      {item.fill ? (
        <FilledPage key={item.id} item={item} />
      ) : mode === "list" ? (
        <ListPage key={item.id} item={item} />
      ) : (
        <ScrolledPage key={`${item.id}-${settingsPage}`} item={item} />
      )}
    </AdminScrollModeContext>
  );
}

const FilledPage = ({ item }: HostProps) => (
  <View className="flex-1">
    <FillHeading currentLabel={item.label} />
    <Screen item={item} />
  </View>
);

const ListPage = ({ item }: HostProps) => (
  <View className="flex-1 gap-16 px-16 pt-4">
    {item.ownHeading ? null : <BoardMeta currentLabel={item.label} compact />}
    <FocusEntrance gap={GAP} fills>
      <Screen item={item} />
    </FocusEntrance>
  </View>
);

function ScrolledPage({ item }: HostProps) {
  const { bottom } = useSafeAreaInsets();
  const { client, tab = "" } = useAdminRouteParams();
  const isOnSubpage = useAdminSubpageState() !== null;
  const scroller = useRef<KeyboardAwareScrollViewRef>(null);
  const place = useScrollRestoration(
    (y) => scroller.current?.scrollTo({ y, animated: false }),
    client ? `${client} ${tab}` : isOnSubpage ? "subpage" : "",
  );
  // Long lists on the page draw their rows as its end comes near.
  const watched = useScrollEnd({
    ...place,
    children: (
      <>
        {item.ownHeading ? null : <BoardMeta currentLabel={item.label} />}
        <FocusEntrance gap={GAP}>
          <Screen item={item} />
        </FocusEntrance>
        <FabClearance />
      </>
    ),
  });
  return (
    <ScreenKeyboardAwareScrollView
      {...watched}
      ref={scroller}
      bottomOffset={ABOVE_KEYBOARD}
      // Otherwise results that somebody has scrolled to would jump away when the keyboard closes.
      disableScrollOnKeyboardHide
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      className="flex-1"
      contentContainerClassName="gap-16 px-16 pt-4"
      contentContainerStyle={{ paddingBottom: END_MARGIN + bottom }}
    />
  );
}

function FabClearance() {
  const fab = useAdminFabState();
  // The page's padding is part of the free space.
  return fab ? <View style={{ height: ADMIN_FAB_CLEARANCE - END_MARGIN }} /> : null;
}
