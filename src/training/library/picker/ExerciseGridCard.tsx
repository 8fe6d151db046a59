import { memo } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { IconButton, type IconButtonProps } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { ExerciseImage } from "../ExerciseImage";
import { choiceAccessibility, type ExerciseChoiceProps } from "./choice";

interface ExerciseGridCardProps extends ExerciseChoiceProps {
  width: number;
  captionHeight: number;
  isFavorite: boolean;
  favoriteLabel: string;
  onToggleFavorite: (exercise: ExerciseChoiceProps["exercise"], isFavorite: boolean) => void;
}

const OUTLINE = 2;

/** White in both colour schemes, like the picture behind it. */
const CornerButton = (props: IconButtonProps) => (
  <IconButton
    s={18}
    size={32}
    isAlone
    iconClassName="text-black"
    className="absolute top-4 bg-white/80 active:bg-black/10"
    {...props}
  />
);

export const ExerciseGridCard = memo((props: ExerciseGridCardProps) => {
  const { exercise, name, detail, isSelected, aboutLabel, onToggle, onPreview } = props;
  const { width, captionHeight, isFavorite, favoriteLabel, onToggleFavorite } = props;
  return (
    <View
      className={cn(
        "overflow-hidden rounded-card border-2 bg-surface",
        isSelected ? "border-m-primary" : "border-transparent",
      )}
      style={{ width }}
    >
      <Pressable {...choiceAccessibility(props)} pressScale="none" onPress={() => onToggle(exercise)}>
        <ExerciseImage exercise={exercise} size={width - 2 * OUTLINE} rounded={false} />
        {isSelected ? (
          <View
            className="absolute end-8 size-26 items-center justify-center rounded-full bg-m-primary"
            style={{ bottom: captionHeight + 8 }}
          >
            <Icon n="ph-check" s={16} className="text-m-on-primary" />
          </View>
        ) : null}
        <View className="px-10 pt-4" style={{ height: captionHeight }}>
          <Text numberOfLines={2} className="font-semibold text-14">
            {name}
          </Text>
          {detail ? (
            <Text variant="caption" tone="secondary" staysOneLine>
              {detail}
            </Text>
          ) : null}
        </View>
      </Pressable>
      <CornerButton
        n={isFavorite ? "ph-heart-fill" : "ph-heart"}
        iconClassName={isFavorite ? "text-m-error" : "text-black"}
        aria-selected={isFavorite}
        accessibilityLabel={favoriteLabel}
        onPress={() => onToggleFavorite(exercise, isFavorite)}
        style={{ start: 4 }}
      />
      <CornerButton
        n="ph-question"
        accessibilityLabel={`${aboutLabel}: ${name}`}
        onPress={() => onPreview(exercise)}
        style={{ end: 4 }}
      />
    </View>
  );
});
