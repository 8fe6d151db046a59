import { useIsFocused } from "expo-router";
import type { ReactElement } from "react";
import { View } from "react-native";
import { FailedPart, PartBoundary } from "@/ui/PartBoundary";
import { PageShownContext } from "@/ui/page-shown";

/** Around each tab, which stays mounted while another one is shown. */
export function PageLayer({ children }: { children: ReactElement }) {
  return (
    <PageShownContext value={useIsFocused()}>
      <PartBoundary
        failed={(tryAgain) => (
          <View className="flex-1 bg-background">
            <FailedPart onRetry={tryAgain} />
          </View>
        )}
      >
        {children}
      </PartBoundary>
    </PageShownContext>
  );
}
