import { isValidElement, type ReactNode, useLayoutEffect, useState } from "react";
import { useWindowDimensions } from "react-native";
import { FadeInUp, FadeOutUp, LayoutAnimationConfig } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Toaster } from "sonner-native";
import { useActiveLocale } from "@/i18n/provider";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { createValueStore } from "@/platform/value-store";
import { GoalConfettiHost } from "../confetti/GoalConfettiHost";
import { CARD_RADIUS } from "../theme/palettes";
import { useIsDark } from "../theme/ThemeProvider";
import { textStyleFor } from "../theme/type-scale";
import { NOTICE_HEIGHT } from "./Notice";
import { useCurrentNoticeInsets } from "./notice-insets";
import { setToastColorScheme } from "./toast";

const DIRECTION = isRtlLayout ? ({ writingDirection: "rtl" } as const) : undefined;

const MOTION = { enter: FadeInUp.duration(250), exit: FadeOutUp.duration(200) };

const hosts = createValueStore<readonly symbol[]>([]);

/** Every mounted host would draw every notice, so only the newest one does: it lies on top. */
function useIsNewestHost(): boolean {
  const [host] = useState(() => Symbol("toaster"));
  useLayoutEffect(() => {
    hosts.set([...hosts.get(), host]);
    return () => hosts.set(hosts.get().filter((other) => other !== host));
  }, [host]);
  return hosts.useValue().at(-1) === host;
}

/** Shows only the newest notice, which has index 0. Those beneath reappear for the rest of their time. */
function OnTopAlone({ children }: { children: ReactNode }) {
  return isValidElement<{ index: number }>(children) && children.props.index === 0 ? children : null;
}

const MOST_AT_ONCE = 100;
const ABOVE = 6;
const MARGIN = 16;
/** In less width, not even a word fits beside the action button. */
const NARROWEST = 220;

/** Between the buttons of the header in front, or right below it if there is no room. */
function useNoticePlace() {
  const { top } = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const sides = useCurrentNoticeInsets();
  const inRow = top + ABOVE;
  return width - sides.start - sides.end < NARROWEST
    ? { top: inRow + NOTICE_HEIGHT + ABOVE, start: MARGIN, end: MARGIN }
    : { top: inRow, ...sides };
}

/** Draws notices and confetti. The root layout has one, and so has every `AppModal`. */
export function AppToaster() {
  const scheme = useIsDark() ? "dark" : "light";
  const language = useActiveLocale();
  const isNewest = useIsNewestHost();
  const { top, start, end } = useNoticePlace();
  useLayoutEffect(() => setToastColorScheme(scheme), [scheme]);

  if (!isNewest) return null;
  return (
    <>
      <GoalConfettiHost />
      {/* Notices that move to another host aren't animated again, only new ones are. */}
      <LayoutAnimationConfig skipEntering skipExiting>
        <Toaster
          position="top-center"
          richColors
          closeButton={false}
          theme={scheme}
          animation={MOTION}
          visibleToasts={MOST_AT_ONCE}
          ToastWrapper={OnTopAlone}
          offset={top}
          positionerStyle={{ width: "auto", start, end }}
          toastOptions={{
            style: { borderRadius: CARD_RADIUS, marginHorizontal: 0 },
            titleStyle: {
              ...DIRECTION,
              ...textStyleFor({ language, role: "body-sm", className: "font-semibold" }),
            },
            descriptionStyle: { ...DIRECTION, ...textStyleFor({ language, role: "body-sm" }) },
          }}
        />
      </LayoutAnimationConfig>
    </>
  );
}
