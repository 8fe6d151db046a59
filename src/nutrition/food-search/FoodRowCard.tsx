import { View } from "react-native";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { AddButton, type OnAdd } from "./AddButton";

export interface FoodRowCardProps {
  title: string;
  subtitle?: string;
  imageUrl?: string | null;
  /** Shown if there is no picture. */
  icon?: IconName;
  isVerified?: boolean;
  rowLabel: string;
  addLabel: string;
  onPress?: () => void;
  onAdd?: OnAdd;
}

function Thumbnail({ imageUrl, icon }: Pick<FoodRowCardProps, "imageUrl" | "icon">) {
  if (!imageUrl && !icon) return null;
  return (
    <View className="h-34 w-34 items-center justify-center overflow-hidden rounded-10 bg-m-action">
      {imageUrl ? (
        <AppImage src={imageUrl} width={22} height={22} contentFit="contain" />
      ) : (
        <Icon n={icon} s={20} className="text-brand-text" />
      )}
    </View>
  );
}

/** A food, a recipe or a product in a list: a tap opens it, its plus adds it at once. */
export function FoodRowCard({
  title,
  subtitle,
  imageUrl,
  icon,
  isVerified = false,
  rowLabel,
  addLabel,
  onPress,
  onAdd,
}: FoodRowCardProps) {
  return (
    <View className="min-h-60 flex-row items-center gap-12 pe-12">
      <Pressable
        pressScale="none"
        accessibilityLabel={rowLabel}
        accessibilityValue={spokenValue(subtitle)}
        disabled={!onPress}
        onPress={onPress}
        className="min-w-0 flex-1 flex-row items-center gap-12 self-stretch py-8 ps-16 opacity-100"
      >
        <Thumbnail imageUrl={imageUrl} icon={icon} />
        <View className="min-w-0 flex-1 gap-2">
          <View className="flex-row items-center gap-4">
            <Text numberOfLines={1} className="shrink font-semibold text-15">
              {title}
            </Text>
            {isVerified ? <Icon n="ph-seal-check" s={15} className="text-brand-text" /> : null}
          </View>
          {subtitle ? (
            <Text tone="secondary" numberOfLines={1} className="text-13" style={TABULAR_NUMS}>
              {subtitle}
            </Text>
          ) : null}
        </View>
      </Pressable>
      <AddButton label={addLabel} onAdd={onAdd} />
    </View>
  );
}
