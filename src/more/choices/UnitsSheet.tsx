import type { UnitSystem } from "@/domain/day/units";
import { useDisplayUnits, writeDisplayUnits } from "@/hooks/display-units";
import { useI18n } from "@/i18n/provider";
import { ChoiceListSheet } from "./ChoiceListSheet";

interface UnitsSheetProps {
  open: boolean;
  onClose?: () => void;
}

const UNIT_CHOICES = [
  { id: "metric", label: "app.more.units.metric", description: "app.more.unitsMetricActive" },
  { id: "imperial", label: "app.more.units.imperial", description: "app.more.unitsImperialActive" },
] as const;

/** Chooses the units in which weights, lengths and volumes are shown. */
export function UnitsSheet({ open, onClose }: UnitsSheetProps) {
  const { t } = useI18n();
  const units = useDisplayUnits();
  const options = UNIT_CHOICES.map(({ id, label, description }) => ({
    id,
    label: t(label),
    description: t(description),
  }));

  const choose = (system: UnitSystem) => {
    writeDisplayUnits(system);
    onClose?.();
  };
  return (
    <ChoiceListSheet
      open={open}
      onClose={onClose}
      title={t("app.more.unitsTitle")}
      options={options}
      selectedId={units}
      onSelect={choose}
    />
  );
}
