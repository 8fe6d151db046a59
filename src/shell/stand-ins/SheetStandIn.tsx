import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";

interface SheetStandInProps {
  title: TextKey;
  open: boolean;
  onClose: () => void;
}

/** Holds the place of a sheet whose feature is still to come. */
export function SheetStandIn({ title, open, onClose }: SheetStandInProps) {
  const { t } = useI18n();
  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={t(title)} onClose={onClose} />
    </Sheet>
  );
}
