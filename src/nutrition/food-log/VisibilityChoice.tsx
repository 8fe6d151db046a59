import { View } from "react-native";
import { type CreateFoodFormValues, FOOD_VISIBILITY } from "@/domain/nutrition/food-form";
import { useI18n } from "@/i18n/provider";
import { ToggleGroup } from "@/ui/forms/ToggleGroup";
import { Text } from "@/ui/Text";

type Visibility = CreateFoodFormValues["visibility"];

interface VisibilityChoiceProps {
  value: Visibility;
  onChange: (value: Visibility) => void;
}

/** Chooses who will see a new food. */
export function VisibilityChoice({ value, onChange }: VisibilityChoiceProps) {
  const { t } = useI18n();
  return (
    <View className="gap-8">
      <ToggleGroup
        size="small"
        value={value}
        onChange={onChange}
        options={[
          { value: FOOD_VISIBILITY.private, label: t("app.createFood.private") },
          { value: FOOD_VISIBILITY.shared, label: t("app.createFood.shared") },
        ]}
      />
      <Text variant="caption" tone="secondary">
        {t(value === FOOD_VISIBILITY.shared ? "app.createFood.sharedBody" : "app.createFood.privateBody")}
      </Text>
    </View>
  );
}
