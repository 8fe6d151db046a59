import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import { scheduleOnRN } from "react-native-worklets";
import { useI18n } from "@/i18n/provider";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { Button } from "./Button";
import { CircularProgress } from "./CircularProgress";
import { cn } from "./cn";
import { horizontalPan } from "./horizontal-pan";
import { Icon } from "./Icon";
import { Pressable } from "./Pressable";
import { StepInPlace } from "./StepInPlace";
import { useSheetContext } from "./sheet/SheetContext";
import { SheetScroll } from "./sheet/SheetScroll";
import { useBackStep } from "./sheet/use-back-step";
import { Text } from "./Text";

export interface StepFlowStep {
  key: string;
  label: string;
  content: ReactNode;
  /** False holds the user on this step. */
  canAdvance?: boolean;
  nextLabel?: string;
  /** Runs before advancing. If it rejects, the step stays, and has to report the error itself. */
  onNext?: () => Promise<unknown>;
  hideNext?: boolean;
}

export interface StepFlowProps {
  steps: readonly StepFlowStep[];
  index: number;
  onIndexChange: (index: number) => void;
  /** Blocks navigation while the owner is working. */
  busy?: boolean;
  /** Takes the height there is, and scrolls. */
  fill?: boolean;
  className?: string;
  panelClassName?: string;
  footerClassName?: string;
}

const SWIPE_THRESHOLD_PX = 48;
const STARTS_AFTER = 20;
const FAILS_AFTER = 14;

/** A multi-step form, controlled by `index`. */
export function StepFlow({
  steps,
  index,
  onIndexChange,
  busy = false,
  fill = true,
  className,
  panelClassName = "",
  footerClassName,
}: StepFlowProps) {
  const { t } = useI18n();
  const [isAdvancing, setIsAdvancing] = useState(false);
  const last = steps.length - 1;
  const current = Math.max(0, Math.min(index, last));
  const isBlocked = busy || isAdvancing;
  const moveTo = (target: number) => {
    const next = Math.max(0, Math.min(target, last));
    if (!isBlocked && next !== current) onIndexChange(next);
  };
  useBackStep(current > 0 ? () => moveTo(current - 1) : undefined);
  const step = steps[current];
  if (!step) return null;

  const isLast = current === last;
  const canAdvance = step.canAdvance !== false;
  const advance = async () => {
    if (isBlocked || !canAdvance) return;
    if (!step.onNext) return moveTo(current + 1);
    setIsAdvancing(true);
    try {
      await step.onNext();
      if (!isLast) onIndexChange(current + 1);
    } catch {
      // The step reports its error itself.
    } finally {
      setIsAdvancing(false);
    }
  };
  // A swipe never sets off the last step's action: that takes a press.
  const swipe = (toTheRight: boolean) => {
    if (toTheRight !== isRtlLayout) moveTo(current - 1);
    else if (!isLast) void advance();
  };
  const pan = horizontalPan(
    Gesture.Pan()
      .withTestId("step flow")
      .onEnd(({ translationX }) => {
        if (Math.abs(translationX) >= SWIPE_THRESHOLD_PX) scheduleOnRN(swipe, translationX > 0);
      }),
    STARTS_AFTER,
    FAILS_AFTER,
  );

  const hasNext = !step.hideNext && (!isLast || step.onNext !== undefined);
  return (
    <View className={cn(fill && "flex-1", className)}>
      <StepInPlace step={step.key}>
        <View accessibilityRole="tablist" className="flex-row gap-6 pb-12">
          {steps.map(({ key, label }, place) => (
            <StepTab
              key={key}
              label={label}
              place={place - current}
              disabled={isBlocked || place > current}
              onPress={() => moveTo(place)}
            />
          ))}
        </View>
      </StepInPlace>
      <GestureDetector gesture={pan} touchAction="pan-y">
        <View className={cn(fill && "flex-1")}>
          {fill ? (
            <SheetScroll className="flex-1" contentContainerClassName={panelClassName}>
              {step.content}
            </SheetScroll>
          ) : (
            <View className={panelClassName}>{step.content}</View>
          )}
        </View>
      </GestureDetector>
      <View className={cn("flex-row gap-8 border-border border-t pt-12", footerClassName)}>
        {current > 0 ? (
          <Button
            variant="outlined"
            color="inherit"
            startIcon={<Icon n="ph-arrow-left" s={20} mirrorInRtl />}
            disabled={isBlocked}
            onPress={() => moveTo(current - 1)}
            className={cn("px-12", !step.nextLabel && "flex-1")}
          >
            {t("common.back")}
          </Button>
        ) : null}
        {/* A label of the step's own may need all the room beside "Back". */}
        {current > 0 && step.nextLabel ? null : <View className="flex-1" />}
        {hasNext ? (
          <Button
            // A new button for the last step, which submits: a habitual second tap on "Next" must not trigger it.
            key={isLast ? "done" : "next"}
            isIrreversible={isLast}
            variant="contained"
            startIcon={isBlocked && <CircularProgress />}
            endIcon={!isBlocked && !isLast && <Icon n="ph-arrow-right" s={20} mirrorInRtl />}
            disabled={isBlocked || !canAdvance}
            onPress={advance}
            className="flex-[2] px-12"
          >
            {step.nextLabel ?? t("common.next")}
          </Button>
        ) : null}
      </View>
    </View>
  );
}

interface StepTabProps {
  label: string;
  /** Before the current step it is negative, after it positive. */
  place: number;
  disabled: boolean;
  onPress: () => void;
}

function StepTab({ label, place, disabled, onPress }: StepTabProps) {
  const { noteHeading } = useSheetContext();
  return (
    <Pressable
      // The current tab is the step's only heading. The `key` remounts it, so that a former one is no longer
      // registered.
      key={place === 0 ? "shown" : "other"}
      ref={place === 0 ? noteHeading : undefined}
      pressScale="none"
      // Less room above, where the sheet's header is.
      hitSlop={{ top: 8, bottom: 10 }}
      accessibilityRole="tab"
      aria-selected={place === 0}
      disabled={disabled}
      onPress={onPress}
      className="min-w-0 flex-1 gap-6 opacity-100"
    >
      <View
        className={cn(
          "h-4 rounded-full",
          place > 0 ? "bg-m-divider" : "bg-m-primary",
          place < 0 && "opacity-40",
        )}
      />
      <Text
        variant="caption"
        tone="inherit"
        numberOfLines={1}
        className={cn("text-center", place === 0 ? "font-semibold text-brand-text" : "text-m-muted")}
      >
        {label}
      </Text>
    </Pressable>
  );
}
