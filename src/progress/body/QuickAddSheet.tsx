import { useState } from "react";
import { offlineTextOr } from "@/data/device/failure-text";
import type { BodySite } from "@/domain/day/body-map-sites";
import { roundTo, typedMeasure } from "@/domain/numbers";
import { fieldText } from "@/domain/nutrition/calculator-form";
import { useAddMeasurement } from "@/hooks/day/measurements";
import { useI18n } from "@/i18n/provider";
import { today } from "@/platform/today";
import { toast } from "@/ui/notices/toast";
import { FormSheet } from "@/ui/sheet/FormSheet";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";

/** In centimetres: no girth is that large. */
const UNBELIEVABLE = 400;

interface QuickAddProps {
  /** What each site measured last. */
  latest: Readonly<Record<BodySite, number | null>>;
  clientId?: string;
  onClose: () => void;
}

function girthIn(text: string): number | null {
  const typed = typedMeasure(text) ?? 0;
  const girth = roundTo(typed, 1);
  return girth > 0 && typed < UNBELIEVABLE ? girth : null;
}

function QuickAddForm({
  open,
  site,
  latest,
  clientId,
  onClose,
}: QuickAddProps & { open: boolean; site: BodySite }) {
  const { t } = useI18n();
  const [text, setText] = useState(() => fieldText(latest[site]));
  const add = useAddMeasurement({
    onSuccess: () => toast.success(t("progress.bodyMap.saved")),
    onError: (error) => toast.error(offlineTextOr(error, t("progress.bodyMap.saveFailed"))),
  });
  const girth = girthIn(text);
  const save = () => {
    if (girth === null || add.isPending) return;
    add.mutate({ clientId, date: today(), [site]: girth }, { onSuccess: onClose });
  };
  return (
    <FormSheet
      open={open}
      onClose={onClose}
      title={t(`progress.bodyMap.sites.${site}`)}
      primaryLabel={t("progress.bodyMap.save")}
      primaryDisabled={girth === null}
      primaryLoading={add.isPending}
      onPrimary={save}
      secondaryLabel={t("progress.bodyMap.cancel")}
    >
      <TextField
        numeric
        autoFocus
        accessibilityLabel={t(`progress.bodyMap.sites.${site}`)}
        value={text}
        onChangeText={setText}
        onSubmitEditing={save}
        error={text.trim() !== "" && girth === null}
        suffix={t("progress.bodyMap.unit")}
      />
    </FormSheet>
  );
}

/** Logs one girth for today. */
export function QuickAddSheet({ site, ...rest }: QuickAddProps & { site: BodySite | null }) {
  const { shown, opening } = useRetainedValue(site);
  return shown && <QuickAddForm key={opening} open={site !== null} site={shown} {...rest} />;
}
