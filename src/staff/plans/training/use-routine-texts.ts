import { useState } from "react";
import type { Routine } from "@/domain/training/records";
import { descriptionPatch, flushPatch, titlePatch } from "@/domain/training/routine-edits";
import { useSteadyCallback } from "@/hooks/steady-callback";
import { useSaveRoutine } from "@/hooks/training/routines";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { useTypedSave } from "@/training/programs/use-typed-save";

const PAUSE = 600;

/** Saves a routine's own fields. */
export function useRoutineSaving(routineId: string) {
  const { mutateAsync, isPending } = useSaveRoutine({ tellFailure: "app.library.error" });
  return {
    saveAsync: (body: Routine) => mutateAsync({ id: routineId, body }),
    isSaving: isPending,
  };
}

/** A routine's name and description while they are typed: saved after a pause, and at the latest when it is left. */
export function useRoutineTexts(routine: Routine | null, save: (body: Routine) => Promise<unknown>) {
  const { locale } = useI18n();
  // What nobody has typed in follows the routine.
  const [typedName, setTypedName] = useState<string | null>(null);
  const [typedDescription, setTypedDescription] = useState<string | null>(null);
  const nameSaving = useTypedSave(PAUSE);
  const descriptionSaving = useTypedSave(PAUSE);
  const unsaved = useTypedSave(null);

  const typed = flushPatch({ title: typedName, description: typedDescription });
  const saveTyped = useSteadyCallback(async () => typed && save(typed));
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
    /** Makes both texts one change, which is left to `useStoreTyped`. If it fails, it goes out when the routine is left. */
    gather: () => {
      drop();
      if (typed) unsaved.saveLater(saveTyped);
    },
    /** Forgets what isn't saved yet, for a routine that is deleted. */
    drop,
  };
}
