import { useI18n } from "@/i18n/provider";
import { IconButton } from "@/ui/IconButton";
import type { Amount } from "./use-amount";

/** One step less or more. */
export function StepButton({
  amount,
  direction,
  size = 40,
}: {
  amount: Amount;
  direction: -1 | 1;
  size?: number;
}) {
  const { t } = useI18n();
  return (
    <IconButton
      countsEachTap
      n={direction < 0 ? "ph-minus" : "ph-plus"}
      size={size}
      accessibilityLabel={t(direction < 0 ? "app.dialog.logCount.decrease" : "app.dialog.logCount.increase")}
      onPress={() => amount.step(direction)}
      className="border border-m-divider bg-m-paper"
      iconClassName="text-m-text"
    />
  );
}
