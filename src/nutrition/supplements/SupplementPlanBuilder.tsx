import { type ReactNode, useState } from "react";
import type { Supplement } from "@/domain/nutrition/records";
import {
  localizedDosage,
  normalizeSupplementTiming,
  type SupplementPlanEntry,
} from "@/domain/nutrition/supplement-timings";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { useOwnSave } from "@/ui/use-own-save";
import { SupplementCatalogue } from "./SupplementCatalogue";
import { SupplementEntryEditor } from "./SupplementEntryEditor";
import { SupplementEntryList, type SupplementEntryListProps } from "./SupplementEntryList";

export interface SupplementPlanBuilderProps extends Omit<SupplementEntryListProps, "onAdd" | "onOpen"> {
  /** Called with the whole new list. */
  onChange: (entries: SupplementPlanEntry[]) => void;
  catalogue: readonly Supplement[];
  catalogueLoading: boolean;
  /** Shown in place of a catalogue that can't be read. */
  catalogueFailure?: ReactNode;
}

type View = { name: "list" | "catalogue" } | { name: "editor"; isNew: boolean; entry: SupplementPlanEntry };

const LIST: View = { name: "list" };
const CATALOGUE: View = { name: "catalogue" };

/** A new entry with the dosage and the time that the catalogue recommends. */
const entryFor = (supplement: Supplement, t: Translate): SupplementPlanEntry => ({
  supplementId: supplement.id ?? "",
  supplement,
  dosage: localizedDosage(supplement.dosage, t),
  timing: normalizeSupplementTiming(supplement.timing),
  notes: "",
});

/** Edits a supplement plan. It fills a sheet that doesn't scroll, and saves nothing itself. */
export function SupplementPlanBuilder({
  entries,
  onChange,
  catalogue,
  catalogueLoading,
  catalogueFailure,
  ...list
}: SupplementPlanBuilderProps) {
  const { t } = useI18n();
  const [view, setView] = useState(LIST);
  useUnsaved(list.canSave, list.saving);
  const { isLocked, save } = useOwnSave(list.saving, list.onSave);
  const show = (next: View) => {
    // Saving closes the sheet, and would drop what is typed in another view.
    if (!isLocked) setView(next);
  };
  const back = () => setView(view.name === "editor" && view.isNew ? CATALOGUE : LIST);

  if (view.name === "catalogue")
    return (
      <SupplementCatalogue
        catalogue={catalogue}
        loading={catalogueLoading}
        failure={catalogueFailure}
        chosenIds={new Set(entries.map(({ supplementId }) => supplementId))}
        onPick={(supplement) => setView({ name: "editor", isNew: true, entry: entryFor(supplement, t) })}
        onBack={back}
      />
    );

  if (view.name === "editor") {
    const { isNew, entry } = view;
    const isThis = ({ supplementId }: SupplementPlanEntry) => supplementId === entry.supplementId;
    const finish = (next: SupplementPlanEntry[]) => {
      onChange(next);
      setView(LIST);
    };
    return (
      <SupplementEntryEditor
        entry={entry}
        isNew={isNew}
        onBack={back}
        onConfirm={(edited) =>
          finish(
            entries.some(isThis)
              ? entries.map((other) => (isThis(other) ? edited : other))
              : [...entries, edited],
          )
        }
        onRemove={() => finish(entries.filter((other) => !isThis(other)))}
      />
    );
  }

  return (
    <SupplementEntryList
      {...list}
      onSave={save}
      entries={entries}
      onAdd={() => show(CATALOGUE)}
      onOpen={(opened) => show({ name: "editor", isNew: false, entry: opened })}
    />
  );
}
