import { useIsFocused } from "expo-router";
import type { ReactElement } from "react";
import { View } from "react-native";
import { PageInFront, usePageInFront } from "@/hooks/core/failed-readings";
import { FailedPart, PartBoundary } from "@/ui/PartBoundary";
import { PageShownContext } from "@/ui/page-shown";

/** Around each tab, which stays mounted while another one is shown. */
export function PageLayer({ children }: { children: ReactElement }) {
  const isFocused = useIsFocused();
  const inFront = usePageInFront(isFocused);
  return (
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
  );
}
