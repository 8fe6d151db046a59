import { useState } from "react";
import type { Program } from "@/domain/training/records";
import { useUpdateProgram } from "@/hooks/training/programs";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { useGuardedDelayedSave } from "./use-guarded-delayed-save";

const PAUSE = 600;

/** A program's title with autosave: after a pause, or when the program is closed. */
export function useProgramTitle(programId: string, program: Program | null) {
  const { locale } = useI18n();
  const { mutateAsync: save } = useUpdateProgram({ tellFailure: "app.library.error" });
  const [typed, setTyped] = useState<string | null>(null);
  const { saveLater, drop } = useGuardedDelayedSave(PAUSE);

  const change = (text: string) => {
    setTyped(text);
    const title = text.trim();
    // A program can't be without a title: an empty text keeps the last one.
    if (title) saveLater(() => save({ id: programId, body: { title } }));
  };
  return { text: typed ?? tField(program?.title, locale), change, drop };
}
