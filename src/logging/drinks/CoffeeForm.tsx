import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { AmountFigure } from "./AmountFigure";
import { HydrationGlass } from "./HydrationGlass";
import type { LogCountDialogProps } from "./log-count";
import { StepButton } from "./StepButton";
import { useAmount } from "./use-amount";

const CUPS_IN_A_FULL_GLASS = 3;

type CoffeeFormProps = Pick<LogCountDialogProps, "onSave" | "saving" | "initialAmount">;

/** How many cups it was. */
export function CoffeeForm({ onSave, saving, initialAmount }: CoffeeFormProps) {
  const { t } = useI18n();
  const { palette } = useAppTheme();
  const amount = useAmount("coffee", initialAmount);
  return (
    <>
      <Card className="items-center gap-12 self-stretch p-20">
        <View className="flex-row items-center justify-center gap-24">
          <StepButton amount={amount} direction={-1} size={48} />
          <HydrationGlass
            ratio={amount.shown / CUPS_IN_A_FULL_GLASS}
            liquidColor={palette.secondary}
            icon="ph-coffee"
          />
          <StepButton amount={amount} direction={1} size={48} />
        </View>
        <AmountFigure
          amount={amount}
          unit={t("app.dialog.logCount.units.cups", { count: Math.round(amount.shown) })}
        />
      </Card>
      <Button
        variant="contained"
        size="large"
        fullWidth
        disabled={saving}
        onPress={() => onSave("coffee", amount.bounded, null, null, null)}
        className="min-h-54 rounded-full"
      >
        {t("app.dialog.logCount.addToJournal")}
      </Button>
    </>
  );
}
