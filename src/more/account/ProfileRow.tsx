import { View } from "react-native";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Icon } from "@/ui/Icon";
import { ListGroupRow } from "@/ui/ListGroupRow";
import { Text } from "@/ui/Text";

interface ProfileRowProps {
  label: string;
  value: string;
  onPress?: () => void;
  /** For what isn't set. */
  muted?: boolean;
}

/** A field of the profile with its current value. */
export function ProfileRow({ label, value, onPress, muted = false }: ProfileRowProps) {
  const shownValue = (
    <Text tone="secondary" numberOfLines={1} className={muted ? "text-15 opacity-70" : "text-15"}>
      {value}
    </Text>
  );
  return (
    <ListGroupRow className="min-h-52 gap-12" onPress={onPress}>
      {useHasLargeFont() ? (
        <View className="min-w-0 flex-1 items-start py-8">
          <Text className="text-15">{label}</Text>
          {value ? shownValue : null}
        </View>
      ) : (
        <>
          <Text className="shrink-0 text-15">{label}</Text>
          {/* Aligns the box instead of the text, whose alignment depends on its script. */}
          <View className="min-w-0 flex-1 items-end">{shownValue}</View>
        </>
      )}
      {onPress ? <Icon n="ph-caret-right" s={16} className="text-chevron" mirrorInRtl /> : null}
    </ListGroupRow>
  );
}
