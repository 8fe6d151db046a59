import { memo } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { ExerciseImage } from "../ExerciseImage";
import { choiceAccessibility, type ExerciseChoiceProps } from "./choice";
import { LIST_THUMBNAIL_SIZE } from "./layout";
import { SelectionMark } from "./SelectionMark";

/** The picture previews the exercise, the rest of the row chooses it. */
export const ExerciseListRow = memo((props: ExerciseChoiceProps & { height: number }) => {
  const { exercise, name, detail, isSelected, isSingle, aboutLabel, onToggle, onPreview, height } = props;
  return (
    <View className="py-2">
      {/* Two buttons stand side by side: one within the other can't be reached by a screen reader. */}
      <View
        className={cn("flex-row items-center rounded-card ps-5", isSelected && "bg-m-primary-light")}
        style={{ height }}
      >
        <Pressable
          pressScale="none"
          accessibilityLabel={`${aboutLabel}: ${name}`}
          hitSlop={4}
          onPress={() => onPreview(exercise)}
          className="rounded-full border border-border"
        >
          <ExerciseImage exercise={exercise} size={LIST_THUMBNAIL_SIZE} rounded />
        </Pressable>
        <Pressable
          {...choiceAccessibility(props)}
          pressScale="none"
          onPress={() => onToggle(exercise)}
          className="h-full min-w-0 flex-1 flex-row items-center gap-12 ps-12 pe-10"
        >
          <View className="min-w-0 flex-1 gap-2">
            <Text numberOfLines={2} className="font-semibold text-16">
              {name}
            </Text>
            {detail ? (
              <Text variant="body-sm" tone="secondary" staysOneLine>
                {detail}
              </Text>
            ) : null}
          </View>
          <SelectionMark isSelected={isSelected} isSingle={isSingle} />
        </Pressable>
      </View>
    </View>
  );
});
