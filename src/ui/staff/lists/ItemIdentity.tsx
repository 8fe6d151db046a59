import { View } from "react-native";
import type { IconName } from "../../icon-names";
import { Pressable } from "../../Pressable";
import { Text } from "../../Text";
import { LibraryTile } from "./LibraryTile";

export interface ItemIdentityProps {
  icon: IconName;
  title?: string;
  subtitle?: string;
  /** Makes the whole element pressable. */
  onOpen?: () => void;
}

export function ItemIdentity({ icon, title, subtitle, onOpen }: ItemIdentityProps) {
  const layout = "min-w-0 flex-row items-center gap-10";
  const content = (
    <>
      <LibraryTile icon={icon} />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-semibold text-15">
          {title || "—"}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} tone="secondary" className="text-13">
            {subtitle}
          </Text>
        ) : null}
      </View>
    </>
  );
  if (!onOpen) return <View className={layout}>{content}</View>;
  return (
    <Pressable onPress={onOpen} className={layout}>
      {content}
    </Pressable>
  );
}
