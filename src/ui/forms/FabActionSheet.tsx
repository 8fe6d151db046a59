import { View } from "react-native";
import { cn } from "../cn";
import { Icon } from "../Icon";
import type { IconName } from "../icon-names";
import { Pressable } from "../Pressable";
import { SHADOWS } from "../shadows";
import { Sheet } from "../sheet/Sheet";
import { SheetHead } from "../sheet/SheetHead";
import { Text } from "../Text";

export interface FabActionItem {
  id: string;
  icon: IconName;
  label: string;
  onSelect: () => void;
  disabled?: boolean;
}

export interface FabActionSheetProps {
  open: boolean;
  onClose: () => void;
  title: string;
  items: readonly FabActionItem[];
}

/** A sheet with a grid of large action tiles. */
export function FabActionSheet({ open, onClose, title, items }: FabActionSheetProps) {
  const width = items.length === 3 ? "w-[31.8%]" : "w-[48.6%]";
  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={title} onClose={onClose} />
      <View className="mt-12 flex-row flex-wrap justify-between gap-y-10">
        {items.map(({ id, icon, label, onSelect, disabled }) => (
          <Pressable
            key={id}
            disabled={disabled}
            onPress={() => {
              onClose();
              onSelect();
            }}
            className={cn(
              "min-h-120 items-center justify-center gap-12 rounded-24 border border-m-divider bg-m-paper px-12 py-22",
              width,
            )}
          >
            <View
              className="h-52 w-52 items-center justify-center rounded-full bg-m-primary"
              style={SHADOWS.md}
            >
              <Icon n={icon} s={24} className="text-m-on-primary" />
            </View>
            <Text className="text-center font-semibold text-14">{label}</Text>
          </Pressable>
        ))}
      </View>
    </Sheet>
  );
}
