import { View } from "react-native";
import type { Food } from "@/domain/nutrition/records";
import { useFoodSearch } from "@/hooks/nutrition/food-search";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { FoodSearchPanel } from "../food-search/FoodSearchPanel";

const FOODS_AT_ONCE = 40;

interface FoodPickerSheetProps {
  open: boolean;
  title: string;
  onClose: () => void;
  onSelect: (food: Food) => void;
}

/** Picks one food of the library. */
export function FoodPickerSheet({ open, title, onClose, onSelect }: FoodPickerSheetProps) {
  return (
    <Sheet open={open} onClose={onClose} full scrollable={false}>
      <SheetHead title={title} onClose={onClose} />
      <Search open={open} onSelect={onSelect} />
    </Sheet>
  );
}

/** Unmounted with the sheet's content, so that each opening starts with an empty field. */
function Search({ open, onSelect }: Pick<FoodPickerSheetProps, "open" | "onSelect">) {
  const foodSearch = useFoodSearch({
    enabled: open,
    browseLimit: FOODS_AT_ONCE,
    searchLimit: FOODS_AT_ONCE,
  });
  return (
    <SheetScroll className="flex-1" showsVerticalScrollIndicator={false}>
      <View className="pb-24">
        <FoodSearchPanel
          foodSearch={foodSearch}
          placeholderKey="app.searchSheet.placeholder"
          onSelect={onSelect}
        />
      </View>
    </SheetScroll>
  );
}
