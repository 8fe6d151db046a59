import {
  cloneElement,
  isValidElement,
  type ReactNode,
  useLayoutEffect,
  useState,
  useSyncExternalStore,
} from "react";
import { FadeInUp, FadeOutUp, LayoutAnimationConfig } from "react-native-reanimated";
import { Toaster } from "sonner-native";
import { useActiveLocale } from "@/i18n/provider";
import { useIsInUse } from "@/platform/in-use";
import { startedRightToLeft } from "@/platform/layout-direction";
import { CARD_RADIUS } from "../theme/palettes";
import { useIsDark } from "../theme/ThemeProvider";
import { textStyleFor } from "../theme/type-scale";
import { useIsCloseCornerUsed } from "./close-corner";
import { setToastColorScheme } from "./toast";

const DIRECTION = startedRightToLeft ? ({ writingDirection: "rtl" } as const) : undefined;

const MOTION = { enter: FadeInUp.duration(250), exit: FadeOutUp.duration(200) };

let hosts: readonly symbol[] = [];
const listeners = new Set<() => void>();

function setHosts(next: readonly symbol[]) {
  hosts = next;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** Every host would draw every notice. Only the newest may: it lies over the others. */
function useIsNewestHost(): boolean {
  const [host] = useState(() => Symbol("toaster"));
  useLayoutEffect(() => {
    setHosts([...hosts, host]);
    return () => setHosts(hosts.filter((other) => other !== host));
  }, [host]);
  return useSyncExternalStore(subscribe, () => hosts.at(-1) === host);
}

/**
 * A notice stands below those above it. The presenter hands their ids over the wrong way round, and would leave
 * room for those below.
 */
function InItsPlace({ children }: { children: ReactNode }) {
  if (!isValidElement<{ orderedToastIds: readonly string[] }>(children)) return children;
  return cloneElement(children, { orderedToastIds: [...children.props.orderedToastIds].reverse() });
}

// The button that closes a sheet stands in its upper corner.
const BESIDE_CLOSE_BUTTON = { width: "auto", start: 0, end: 44 } as const;
// On a page, what leads back or opens the menu stands in the other one.
const BESIDE_BACK_BUTTON = { width: "auto", start: 44, end: 0 } as const;

/** Draws the notices. The root layout has one, and so has every page that lies over the app. */
export function AppToaster() {
  const scheme = useIsDark() ? "dark" : "light";
  const language = useActiveLocale();
  const isNewest = useIsNewestHost();
  const isSheetOpen = useIsInUse();
  const isPageClosedThere = useIsCloseCornerUsed();
  useLayoutEffect(() => setToastColorScheme(scheme), [scheme]);

  if (!isNewest) return null;
  // Notices that change their host stay where they are; only new ones come in.
  return (
    <LayoutAnimationConfig skipEntering skipExiting>
      <Toaster
        position="top-center"
        richColors
        closeButton={false}
        theme={scheme}
        animation={MOTION}
        ToastWrapper={InItsPlace}
        positionerStyle={isSheetOpen || isPageClosedThere ? BESIDE_CLOSE_BUTTON : BESIDE_BACK_BUTTON}
        toastOptions={{
          style: { borderRadius: CARD_RADIUS },
          titleStyle: {
            ...DIRECTION,
            ...textStyleFor({ language, role: "body-sm", className: "font-semibold" }),
          },
          descriptionStyle: { ...DIRECTION, ...textStyleFor({ language, role: "body-sm" }) },
        }}
      />
    </LayoutAnimationConfig>
  );
}
