import { useIsFocused } from "expo-router";
import { type ReactElement, useEffect } from "react";
import { View } from "react-native";
import { PageInFront, usePageInFront } from "@/hooks/core/failed-queries";
import { moveScreenReaderToPage } from "@/platform/accessibility/screen-reader";
import { ErrorBoundary, ErrorFallback } from "@/ui/ErrorBoundary";
import { inertWhile } from "@/ui/inert-while";
import { PageShownContext } from "@/ui/page-shown";
import { useShell } from "../shell-context";

/**
 * Wraps each tab, which stays mounted while another one is shown. Then, or while the round button's menu is open, it is
 * hidden from screen readers and the keyboard.
 */
export function PageLayer({ children }: { children: ReactElement }) {
  const isFocused = useIsFocused();
  const { isFabMenuOpen } = useShell();
  const inFront = usePageInFront(isFocused);
  useEffect(() => {
    if (isFocused) void moveScreenReaderToPage();
  }, [isFocused]);
  return (
    // Never flattened: a view that comes and goes would remove the whole page from the screen and add it again.
    <View collapsable={false} {...inertWhile(!isFocused || isFabMenuOpen)} className="flex-1">
      <PageShownContext value={isFocused}>
        <ErrorBoundary
          fallback={(tryAgain) => (
            <View className="flex-1 bg-background">
              <ErrorFallback onRetry={tryAgain} />
            </View>
          )}
        >
          <PageInFront value={inFront}>{children}</PageInFront>
        </ErrorBoundary>
      </PageShownContext>
    </View>
  );
}
