import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { Program } from "@/domain/records";
import { useUpdateProgram } from "@/hooks/training/programs";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";

const PAUSE = 600;

/** A program's title while it is typed: saved after a pause, and at the latest when the program is left. */
export function useProgramTitle(programId: string, program: Program | null) {
  const { locale } = useI18n();
  const { mutate } = useUpdateProgram({ tellFailure: "app.library.error" });
  const [typed, setTyped] = useState<string | null>(null);
  const unsaved = useRef<{ title: string; timer: ReturnType<typeof setTimeout> } | null>(null);

  const drop = () => {
    clearTimeout(unsaved.current?.timer);
    unsaved.current = null;
  };
  const save = () => {
    const title = unsaved.current?.title;
    drop();
    if (title) mutate({ id: programId, body: { title } });
  };
  const change = (text: string) => {
    setTyped(text);
    const title = text.trim();
    // A program can't be without a title: the last one stays.
    if (!title) return;
    drop();
    unsaved.current = { title, timer: setTimeout(save, PAUSE) };
  };
  const saveWhenLeft = useEffectEvent(save);
  useEffect(() => () => saveWhenLeft(), []);

  return {
    text: typed ?? tField(program?.title, locale),
    change,
    /** Forgets what isn't saved yet, for a program that is deleted. */
    drop,
  };
}
