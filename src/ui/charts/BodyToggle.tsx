import { useI18n } from "@/i18n/provider";
import { Button } from "../Button";
import { Icon } from "../Icon";
import type { BodyView } from "./MuscleMap";

interface BodyToggleProps {
  view: BodyView;
  setView: (view: BodyView) => void;
}

/** Switches between front and back view; labelled with the next one. */
export function BodyToggle({ view, setView }: BodyToggleProps) {
  const { t } = useI18n();
  const next: BodyView = view === "back" ? "front" : "back";
  return (
    <Button
      variant="outlined"
      size="small"
      startIcon={<Icon n="ph-arrows-clockwise" s={16} className="text-ink" />}
      onPress={() => setView(next)}
    >
      {t(next === "back" ? "app.body.back" : "app.body.front")}
    </Button>
  );
}
