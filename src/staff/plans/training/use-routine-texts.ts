import { useState } from "react";
import type { Routine } from "@/domain/training/records";
import { descriptionPatch, flushPatch, titlePatch } from "@/domain/training/routine-edits";
import { useStableCallback } from "@/hooks/stable-callback";
import { useSaveRoutine } from "@/hooks/training/routines";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { useGuardedDelayedSave } from "@/training/programs/use-guarded-delayed-save";

const PAUSE = 600;

/** Saves a routine's own fields. */
export function useRoutineSaving(routineId: string) {
  const { mutateAsync } = useSaveRoutine({ tellFailure: "app.library.error" });
  return (body: Routine) => mutateAsync({ id: routineId, body });
}

/** A routine's name and description while they are typed: saved after a pause, and at the latest when it is left. */
export function useRoutineTexts(routine: Routine | null, save: (body: Routine) => Promise<unknown>) {
  const { locale } = useI18n();
  // Null until something is typed. Until then the field shows the stored text.
  const [typedName, setTypedName] = useState<string | null>(null);
  const [typedDescription, setTypedDescription] = useState<string | null>(null);
  const nameSaving = useGuardedDelayedSave(PAUSE);
  const descriptionSaving = useGuardedDelayedSave(PAUSE);
  const unsaved = useGuardedDelayedSave(null);

  const typed = flushPatch({ title: typedName, description: typedDescription });
  const saveTyped = useStableCallback(async () => typed && save(typed));
  const drop = () => {
    nameSaving.drop();
    descriptionSaving.drop();
    unsaved.drop();
  };
  return {
    name: typedName ?? tField(routine?.name, locale),
    description: typedDescription ?? routine?.description ?? "",
    typeName: (text: string) => {
      setTypedName(text);
      const body = titlePatch(text);
      if (body) nameSaving.saveLater(() => save(body));
    },
    typeDescription: (text: string) => {
      setTypedDescription(text);
      descriptionSaving.saveLater(() => save(descriptionPatch(text)));
    },
    /**
     * Merges both texts into one change, which `useFlushDelayedSaves` sends. If that fails, it is retried when the
     * routine is closed.
     */
    mergePending: () => {
      drop();
      if (typed) unsaved.saveLater(saveTyped);
    },
    /** Forgets what isn't saved yet, for a routine that is deleted. */
    drop,
  };
}
