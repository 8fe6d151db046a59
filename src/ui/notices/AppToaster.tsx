import { isValidElement, type ReactNode, useLayoutEffect, useState } from "react";
import { useWindowDimensions } from "react-native";
import { FadeInUp, FadeOutUp, LayoutAnimationConfig } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Toaster } from "sonner-native";
import { useActiveLocale } from "@/i18n/provider";
import { startedRightToLeft } from "@/platform/layout-direction";
import { createValueStore } from "@/platform/value-store";
import { GoalConfettiHost } from "../confetti/GoalConfettiHost";
import { CARD_RADIUS } from "../theme/palettes";
import { useIsDark } from "../theme/ThemeProvider";
import { textStyleFor } from "../theme/type-scale";
import { useSidesInFront } from "./head-sides";
import { NOTICE_HEIGHT } from "./Notice";
import { setToastColorScheme } from "./toast";

const DIRECTION = startedRightToLeft ? ({ writingDirection: "rtl" } as const) : undefined;

const MOTION = { enter: FadeInUp.duration(250), exit: FadeOutUp.duration(200) };

const hosts = createValueStore<readonly symbol[]>([]);

/** Every host would draw every notice. Only the newest may: it lies over the others. */
function useIsNewestHost(): boolean {
  const [host] = useState(() => Symbol("toaster"));
  useLayoutEffect(() => {
    hosts.set([...hosts.get(), host]);
    return () => hosts.set(hosts.get().filter((other) => other !== host));
  }, [host]);
  return hosts.useValue().at(-1) === host;
}

/** The newest notice is the first. Those beneath come out again for what is left of their time. */
function OnTopAlone({ children }: { children: ReactNode }) {
  return isValidElement<{ index: number }>(children) && children.props.index === 0 ? children : null;
}

const MOST_AT_ONCE = 100;
const ABOVE = 6;
const MARGIN = 16;
/** Less isn't enough for a word beside the pill. */
const NARROWEST = 220;

/** In the row of the head in front, between its buttons, or right below where there is no room. */
function useNoticePlace() {
  const { top } = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const sides = useSidesInFront();
  const inRow = top + ABOVE;
  return width - sides.start - sides.end < NARROWEST
    ? { top: inRow + NOTICE_HEIGHT + ABOVE, start: MARGIN, end: MARGIN }
    : { top: inRow, ...sides };
}

/** Draws the notices, and what is celebrated. The root layout has one, and so has every page that lies over the app. */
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
      {/* Notices that change their host stay where they are; only new ones come in. */}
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
