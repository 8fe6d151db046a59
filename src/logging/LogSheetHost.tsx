import { useState } from "react";
import { View } from "react-native";
import { closeLogSheet, type LogSheetRoute, useLogSheetStore } from "@/frame/log-sheet-routes";
import { ErrorBoundary } from "@/ui/ErrorBoundary";
import { Sheet } from "@/ui/sheet/Sheet";
import { LogSheetStackHead } from "./sheet/LogSheetStackHead";
import { SheetStepTransition } from "./sheet/SheetStepTransition";
import { type LogSheetProps, StepBody } from "./sheet/StepBody";
import { fillsScreen, STEPS } from "./sheet/steps";
import { useSlideDistance } from "./sheet/use-slide-distance";

/** The steps that one of the two containers shows; while closing still the last ones. */
function useShownStack(stack: readonly LogSheetRoute[], isOpen: boolean): readonly LogSheetRoute[] {
  const [shown, setShown] = useState(stack);
  if (isOpen && shown !== stack) setShown(stack);
  return isOpen ? stack : shown;
}

/**
 * The quick-log sheet, which shows the top of the stack of steps. Any screen opens one with `openLogSheet`. The food
 * search and the steps around it fill the whole screen; moving between the two containers keeps the stack.
 */
export function LogSheetHost(props: LogSheetProps) {
  const { stack, isOpen } = useLogSheetStore();
  const isPage = fillsScreen(stack);
  const inSheet = useShownStack(stack, isOpen && !isPage);
  const onPage = useShownStack(stack, isOpen && isPage);
  const slideDistance = useSlideDistance(stack);

  const steps = (shown: readonly LogSheetRoute[], fills: boolean) => (
    // A closing container ignores taps: they would affect the steps that have replaced its own.
    <View className={fills ? "flex-1" : ""} pointerEvents={shown === stack ? "auto" : "none"}>
      <LogSheetStackHead stack={shown} isOpen={isOpen} canLogFood={props.canLogFood ?? true} />
      {/* If a step crashes, the header above it still works. */}
      <ErrorBoundary resetKey={shown}>
        <SheetStepTransition
          key={shown.at(-1)?.opening}
          slideDistance={slideDistance}
          className={fills ? "flex-1" : ""}
        >
          <StepBody stack={shown} {...props} />
        </SheetStepTransition>
      </ErrorBoundary>
    </View>
  );

  const top = inSheet.at(-1);
  const fills = top !== undefined && STEPS[top.k].container === "full sheet";
  return (
    <>
      <Sheet open={isOpen && !isPage} onClose={closeLogSheet} full={fills} scrollable={!fills}>
        {steps(inSheet, fills)}
      </Sheet>
      <Sheet screen open={isOpen && isPage} onClose={closeLogSheet}>
        {steps(onPage, true)}
      </Sheet>
    </>
  );
}
