import type { FoodSearch } from "@/hooks/nutrition/food-search";
import { Icon } from "@/ui/Icon";
import { TextField } from "@/ui/TextField";

interface FoodSearchFieldProps {
  foodSearch: Pick<FoodSearch, "query" | "setQuery" | "commitSearch">;
  placeholder: string;
  autoFocus?: boolean;
}

export const FoodSearchField = ({ foodSearch, placeholder, autoFocus }: FoodSearchFieldProps) => (
  <TextField
    search
    value={foodSearch.query}
    onChangeText={foodSearch.setQuery}
    onSubmitEditing={foodSearch.commitSearch}
    placeholder={placeholder}
    accessibilityLabel={placeholder}
    startAdornment={<Icon n="ph-magnifying-glass" s={20} className="text-ink-2" />}
    autoCorrect={false}
    autoFocus={autoFocus}
    returnKeyType="search"
    containerClassName="min-w-0 flex-1"
  />
);
