import Animated, { SlideInLeft, SlideInRight } from "react-native-reanimated";
import { LazyScreen } from "@/frame/lazy";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { setAdminRouteParams } from "../frame/route-params";
import { useAdminSubpage } from "../frame/screen-header";
import type { AdminSettingsPage } from "./settings-page";

const FROM_THE_END = (isRtlLayout ? SlideInLeft : SlideInRight).duration(220);

const close = () => setAdminRouteParams({ settingsPage: undefined });

interface SettingsSubpageProps {
  title: string;
  page: NonNullable<AdminSettingsPage["page"]>;
}

/** A page of the settings, in place of their list. */
export function SettingsSubpage({ title, page }: SettingsSubpageProps) {
  useAdminSubpage({ title, onBack: close });
  return (
    <Animated.View entering={FROM_THE_END} style={{ gap: 16 }}>
      <LazyScreen part={page} props={{ onDone: close }} fallback={<AdminScreenFallback />} />
    </Animated.View>
  );
}
