import { View } from "react-native";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Choice, type ChoiceOption } from "./Choice";

interface ChoiceListSheetProps<Id extends string> {
  open: boolean;
  onClose?: () => void;
  title: string;
  options: readonly ChoiceOption<Id>[];
  selectedId: string;
  onSelect: (id: Id) => void;
}

/** A short list of options, with a check mark on the current one. Choosing leaves it open: its owner closes it. */
export function ChoiceListSheet<Id extends string>({
  open,
  onClose,
  title,
  options,
  selectedId,
  onSelect,
}: ChoiceListSheetProps<Id>) {
  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={title} onClose={onClose} />
      <View accessibilityRole="radiogroup" accessibilityLabel={title} className="gap-4 pb-16">
        {options.map((option) => (
          <Choice
            key={option.id}
            option={option}
            selected={option.id === selectedId}
            onPress={() => onSelect(option.id)}
          />
        ))}
      </View>
    </Sheet>
  );
}
