import { useIsFocused } from "expo-router";
import { type ReactElement, useEffect } from "react";
import { View } from "react-native";
import { PageInFront, usePageInFront } from "@/hooks/core/failed-readings";
import { readPage } from "@/platform/screen-reader";
import { coveredWhile } from "@/ui/covered-while";
import { FailedPart, PartBoundary } from "@/ui/PartBoundary";
import { PageShownContext } from "@/ui/page-shown";
import { useShell } from "../shell-context";

/**
 * Around each tab, which stays mounted while another one is shown. Then, or while the round button's menu lies over it,
 * nobody finds anything there.
 */
export function PageLayer({ children }: { children: ReactElement }) {
  const isFocused = useIsFocused();
  const { isFabMenuOpen } = useShell();
  const inFront = usePageInFront(isFocused);
  useEffect(() => {
    if (isFocused) void readPage();
  }, [isFocused]);
  return (
    // Always a view of its own: one that comes and goes would take the whole page out of the screen and back.
    <View collapsable={false} {...coveredWhile(!isFocused || isFabMenuOpen)} className="flex-1">
      <PageShownContext value={isFocused}>
        <PartBoundary
          failed={(tryAgain) => (
            <View className="flex-1 bg-background">
              <FailedPart onRetry={tryAgain} />
            </View>
          )}
        >
          <PageInFront value={inFront}>{children}</PageInFront>
        </PartBoundary>
      </PageShownContext>
    </View>
  );
}
