import { View } from "react-native";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";

interface ThreadAvatarProps {
  isCompany: boolean;
  name: string;
  size: number;
}

/** The first character of a single word, or those of the first two. */
function initialsOf(name: string): string {
  const [first, second] = name.trim().split(/\s+/).filter(Boolean);
  const letters = [first, second].map((word) => [...(word ?? "")][0] ?? "");
  return letters.join("").toUpperCase() || "?";
}

export function ThreadAvatar({ isCompany, name, size }: ThreadAvatarProps) {
  return (
    <View
      className="items-center justify-center rounded-full bg-coach-avatar"
      style={{ width: size, height: size }}
    >
      {isCompany ? (
        <Icon n="ph-buildings" s={size / 2.2} className="text-coach-avatar-ink" />
      ) : (
        // The circle doesn't grow with the system's text.
        <Text tone="inherit" allowFontScaling={false} className="font-semibold text-15 text-coach-avatar-ink">
          {initialsOf(name)}
        </Text>
      )}
    </View>
  );
}
