import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";

interface SelectionMarkProps {
  isSelected: boolean;
  /** Round like a radio button, as a new choice replaces the last one. */
  isSingle: boolean;
}

export const SelectionMark = ({ isSelected, isSingle }: SelectionMarkProps) => (
  <View
    className={cn(
      "size-26 items-center justify-center border-2",
      isSingle ? "rounded-full" : "rounded-8",
      isSelected ? "border-m-primary bg-m-primary" : "border-field",
    )}
  >
    {isSelected ? <Icon n="ph-check" s={16} className="text-m-on-primary" /> : null}
  </View>
);
