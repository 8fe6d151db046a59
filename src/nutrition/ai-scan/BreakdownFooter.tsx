import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { useSheetContext } from "@/ui/sheet/SheetContext";
import { SheetFooter } from "@/ui/sheet/SheetFooter";

interface BreakdownFooterProps {
  /** How many foods are to be logged. */
  count: number;
  /** All foods have been logged. */
  isDone: boolean;
  logging: boolean;
  disabled: boolean;
  onAdd: () => void;
  onConfirm: () => void;
}

export function BreakdownFooter({
  count,
  isDone,
  logging,
  disabled,
  onAdd,
  onConfirm,
}: BreakdownFooterProps) {
  const { t } = useI18n();
  const { bottom } = useSafeAreaInsets();
  const { footerStore } = useSheetContext();
  const label = isDone
    ? t("common.done")
    : count === 1
      ? t("mobile.foodLog.scan.logButton_one")
      : t("mobile.foodLog.scan.logButton", { count });
  return (
    <SheetFooter>
      {/* A sheet adds the bottom inset itself, a page doesn't. */}
      <View
        className="flex-row flex-wrap gap-12"
        style={footerStore ? undefined : { paddingBottom: bottom + 12 }}
      >
        <Button
          variant="tonal"
          size="large"
          startIcon="ph-plus"
          accessibilityLabel={t("mobile.foodLog.scan.addFood")}
          disabled={logging}
          onPress={onAdd}
          className="grow rounded-full px-16"
        >
          {t("mobile.mealBreakdown.addShort")}
        </Button>
        <Button
          variant="contained"
          size="large"
          loading={logging}
          disabled={disabled}
          accessibilityLabel={logging ? t("app.searchSheet.scan.confirming") : label}
          onPress={onConfirm}
          className="max-w-full shrink-0 grow rounded-full px-16"
        >
          {label}
        </Button>
      </View>
    </SheetFooter>
  );
}
