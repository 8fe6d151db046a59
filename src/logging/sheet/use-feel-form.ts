import { useState } from "react";
import { type MoodId, moodIdFromScore, moodScoreFromId } from "@/domain/day/moods";
import type { DailyLogUpsert } from "@/domain/day/records";
import { unwrap } from "@/domain/replies";
import { useDailyLog } from "@/hooks/day/daily-logs";
import { useToday } from "@/platform/today";
import { readFeelNoteFromNotes, readFeelTagsFromNotes } from "./feel-notes";

interface TagChange {
  tag: string;
  isChosen: boolean;
}

interface Touched {
  mood?: MoodId;
  tags: readonly TagChange[];
  note?: string;
}

/** Applies one change to the stored tags. It is idempotent, so the list may have changed meanwhile. */
function withTag(tags: string[], { tag, isChosen }: TagChange): string[] {
  if (tags.includes(tag) === isChosen) return tags;
  return isChosen ? [...tags, tag] : tags.filter((other) => other !== tag);
}

/** Today's mood, tags and note: the stored values, overridden by what was changed here. */
export function useFeelForm() {
  const date = useToday();
  const day = useDailyLog({ date });
  const [touched, setTouched] = useState<Touched>({ tags: [] });

  // Not `data`: an optimistic update creates some even if the day couldn't be loaded, but leaves `dataUpdatedAt` at 0.
  const wasRead = day.dataUpdatedAt > 0;
  const hasFailed = day.isError && !wasRead;
  const lifestyle = unwrap(day.data)?.lifestyleMetrics;
  const stored = {
    tags: readFeelTagsFromNotes(lifestyle?.notes),
    note: readFeelNoteFromNotes(lifestyle?.notes),
  };
  // No default if the day couldn't be loaded: it may have a mood already.
  const mood = touched.mood ?? moodIdFromScore(lifestyle?.moodScore) ?? (hasFailed ? null : "okay");
  const tags = touched.tags.reduce(withTag, stored.tags);
  const note = touched.note ?? stored.note;

  const update = (): DailyLogUpsert => ({
    date,
    moodScore: moodScoreFromId(mood),
    ...((wasRead || touched.tags.length > 0) && { feelTags: tags }),
    ...((wasRead || touched.note !== undefined) && { feelNote: note.trim() }),
  });

  return {
    mood,
    tags,
    note,
    hasNote: touched.note !== undefined || stored.note !== "",
    update,
    isReading: !wasRead && !hasFailed,
    hasFailed,
    readAgain: () => day.refetch({ cancelRefetch: false }),
    chooseMood: (next: MoodId) => setTouched({ ...touched, mood: next }),
    toggleTag: (tag: string) =>
      setTouched({ ...touched, tags: [...touched.tags, { tag, isChosen: !tags.includes(tag) }] }),
    writeNote: (next: string) => setTouched({ ...touched, note: next }),
  };
}
