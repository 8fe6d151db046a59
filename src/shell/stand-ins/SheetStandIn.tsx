import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";

interface SheetStandInProps {
  title: TextKey;
  open: boolean;
  onClose: () => void;
  /** Where the sheet leads when its work is done. */
  next?: { label: TextKey; onPress: () => void };
}

/** Holds the place of a sheet whose feature is still to come. */
export function SheetStandIn({ title, open, onClose, next }: SheetStandInProps) {
  const { t } = useI18n();
  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={t(title)} onClose={onClose} />
      {next ? (
        <Button variant="contained" fullWidth onPress={next.onPress}>
          {t(next.label)}
        </Button>
      ) : null}
    </Sheet>
  );
}
