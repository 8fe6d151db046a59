import { useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { Food } from "@/domain/nutrition/records";
import { type LogSheetRoute, pushLogSheet } from "@/frame/log-sheet-routes";
import { resolveFoodLogSlot } from "@/frame/meal-slot-by-clock";
import { useRecentFoods } from "@/hooks/nutrition/recent-foods";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { FoodSearchResults } from "../food-search/FoodSearchResults";
import { FoodLogDetail } from "./FoodLogDetail";
import { FoodStepGate } from "./FoodStepGate";
import type { FoodStepProps } from "./food-step";

interface OptionButtonProps {
  icon: IconName;
  label: string;
  to: LogSheetRoute;
}

const OptionButton = ({ icon, label, to }: OptionButtonProps) => (
  <Card className="min-w-0 flex-1 items-center gap-8 p-16" onPress={() => pushLogSheet(to)}>
    <Icon n={icon} s={24} className="text-brand-text" />
    <Text className="text-center font-semibold text-14">{label}</Text>
  </Card>
);

/** Other ways to log, shown if there are no recent foods. */
function NoRecentFoods({ slot }: { slot: string }) {
  const { t } = useI18n();
  return (
    <View className="gap-16">
      <Text variant="body-sm" tone="secondary">
        {t("app.logSheet.log.recentsEmpty")}
      </Text>
      <View className="flex-row gap-12">
        <OptionButton
          icon="ph-magnifying-glass"
          label={t("app.logSheet.log.methodSearch")}
          to={{ k: "log.search", slot }}
        />
        <OptionButton icon="ph-camera" label={t("app.logSheet.log.methodAi")} to={{ k: "log.ai", slot }} />
      </View>
    </View>
  );
}

function RecentFoods({ slot, onDone }: FoodStepProps) {
  const { bottom } = useSafeAreaInsets();
  const { foods, isLoading } = useRecentFoods();
  const [selected, setSelected] = useState<Food | null>(null);
  if (selected) return <FoodLogDetail food={selected} slot={slot} onDone={onDone} />;
  if (!isLoading && foods.length === 0) return <NoRecentFoods slot={resolveFoodLogSlot(slot)} />;
  return (
    <SheetScroll className="flex-1" contentContainerStyle={{ paddingBottom: bottom + 16 }}>
      <FoodSearchResults foods={foods} isSearching={isLoading} section="recent" onSelect={setSelected} />
    </SheetScroll>
  );
}

/** Logs recently eaten food again. */
export const FoodLogRecentsBody = (step: FoodStepProps) => (
  <FoodStepGate>
    <RecentFoods {...step} />
  </FoodStepGate>
);
