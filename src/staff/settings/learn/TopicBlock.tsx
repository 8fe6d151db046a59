import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { GuideBadge } from "./GuideBadge";
import type { LearnStep } from "./learn-steps";
import { StepScreenshot } from "./StepScreenshot";

interface TopicBlockProps {
  icon?: IconName;
  title: string;
  hint: string;
  steps: readonly LearnStep[];
  isOpen: boolean;
  isLast: boolean;
  onToggle: () => void;
  onOpenScreenshot: (step: LearnStep) => void;
  onScreenshotMissing: (url: string) => void;
}

const LINE = "border-m-divider border-b";

/** A topic of the guide, with its steps while it is open. */
export function TopicBlock({
  icon = "ph-graduation-cap",
  title,
  hint,
  steps,
  isOpen,
  isLast,
  onToggle,
  onOpenScreenshot,
  onScreenshotMissing,
}: TopicBlockProps) {
  return (
    <>
      <Pressable
        pressScale="none"
        aria-expanded={isOpen}
        onPress={onToggle}
        className={cn(
          "min-h-64 flex-row items-center gap-12 px-16 py-12 -outline-offset-2 active:bg-m-action",
          !(isLast && !isOpen) && LINE,
        )}
      >
        <GuideBadge icon={icon} />
        <View className="min-w-0 flex-1 gap-2">
          <Text className="font-semibold text-15">{title}</Text>
          <Text tone="secondary" className="text-13">
            {hint}
          </Text>
        </View>
        <Icon n={isOpen ? "ph-caret-down" : "ph-caret-right"} s={16} className="text-chevron" mirrorInRtl />
      </Pressable>
      {isOpen && steps.length > 0 ? (
        <View className={cn("gap-12 py-14 ps-64 pe-16", !isLast && LINE)}>
          {steps.map((step, index) => (
            <View key={step.text} className="gap-8">
              <Text className="text-14">{`${index + 1}. ${step.text}`}</Text>
              {step.screenshotUrl ? (
                <StepScreenshot
                  url={step.screenshotUrl}
                  accessibilityLabel={step.text}
                  onOpen={() => onOpenScreenshot(step)}
                  onLoadFailed={onScreenshotMissing}
                />
              ) : null}
            </View>
          ))}
        </View>
      ) : null}
    </>
  );
}
