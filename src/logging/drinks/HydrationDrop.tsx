import { type TextStyle, View } from "react-native";
import { numberOrZero } from "@/domain/numbers";
import { Num } from "@/ui/Num";
import { SizedText } from "@/ui/SizedText";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { withAlpha } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";
import { DropWater } from "./DropWater";

const BADGE = 68;
/** More letters don't fit into the badge at the usual size. */
const LONG_CAPTION = 11;
/**
 * The drop's width at the height of its texts, as a share of its full width. Beyond it, white letters would be on a
 * light page.
 */
const MIDDLE = 0.64;
/** From this level on the texts in the middle stand in the water. */
const UNDER_WATER = 0.3;
const ON_WATER: TextStyle = {
  color: "white",
  textShadowColor: "rgba(0,0,0,0.2)",
  textShadowRadius: 2,
};

interface GoalBadgeProps {
  label: string;
  caption?: string;
  color: string;
  top: number;
}

function GoalBadge({ label, caption, color, top }: GoalBadgeProps) {
  return (
    <View
      pointerEvents="none"
      className="absolute items-center justify-center rounded-full border-4"
      style={{
        width: BADGE,
        height: BADGE,
        top,
        right: -BADGE / 5,
        backgroundColor: color,
        borderColor: withAlpha(color, 0.35),
      }}
    >
      {/* The texts may reach into the border. */}
      <View className="-mx-4 items-center self-stretch">
        <Num
          tone="inherit"
          numberOfLines={1}
          adjustsFontSizeToFit
          className="text-center font-bold text-15 text-white"
        >
          {label}
        </Num>
        {caption ? (
          <SizedText size={caption.length > LONG_CAPTION ? 8.5 : 10} weight={600} className="text-white/85">
            {caption}
          </SizedText>
        ) : null}
      </View>
    </View>
  );
}

export interface HydrationDropProps {
  todayLiters: number;
  /** What is about to be added. */
  addedLiters: number;
  goalLiters: number;
  amountLabel: string;
  percentLabel: string;
  /** Without it there is no badge. */
  goalLabel?: string;
  goalCaption?: string;
  accessibilityLabel: string;
  /** Its width. */
  size?: number;
}

/** The day's water as a drop that fills up to the goal. */
export function HydrationDrop({
  todayLiters,
  addedLiters,
  goalLiters,
  amountLabel,
  percentLabel,
  goalLabel,
  goalCaption,
  accessibilityLabel,
  size = 190,
}: HydrationDropProps) {
  const color = semanticColor("water", useIsDark());
  const height = size * 1.25;
  const goal = numberOrZero(goalLiters) > 0 ? numberOrZero(goalLiters) : 1;
  const liters = Math.max(0, numberOrZero(todayLiters));
  const total = (liters + Math.max(0, numberOrZero(addedLiters))) / goal;
  const ink = [total >= UNDER_WATER ? ON_WATER : { color }, { maxWidth: size * MIDDLE }];

  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={accessibilityLabel}
      className="self-center"
      style={{ width: size, height }}
    >
      <DropWater today={liters / goal} total={total} color={color} width={size} height={height} />
      {goalLabel ? (
        <GoalBadge label={goalLabel} caption={goalCaption} color={color} top={height * 0.26} />
      ) : null}
      <View
        pointerEvents="none"
        className="absolute inset-0 items-center justify-center"
        style={{ paddingTop: height * 0.44 }}
      >
        <Text
          tone="inherit"
          numberOfLines={1}
          adjustsFontSizeToFit
          className="font-semibold text-14"
          style={[TABULAR_NUMS, ink]}
        >
          {amountLabel}
        </Text>
        <Num
          tone="inherit"
          numberOfLines={1}
          adjustsFontSizeToFit
          className="text-center font-bold text-36"
          style={ink}
        >
          {percentLabel}
        </Num>
      </View>
    </View>
  );
}
