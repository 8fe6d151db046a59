import { View } from "react-native";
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
  return (
    <ListGroupRow className="min-h-52 gap-12" onPress={onPress}>
      <Text className="shrink-0 text-15">{label}</Text>
      {/* Aligns the box instead of the text, whose alignment depends on its script. */}
      <View className="min-w-0 flex-1 items-end">
        <Text tone="secondary" numberOfLines={1} className={muted ? "text-15 opacity-70" : "text-15"}>
          {value}
        </Text>
      </View>
      {onPress ? <Icon n="ph-caret-right" s={16} className="text-chevron" mirrorInRtl /> : null}
    </ListGroupRow>
  );
}
