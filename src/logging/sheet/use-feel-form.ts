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

/** The stored tags after one change. It says what was meant, so it may meet a list that has changed meanwhile. */
function withTag(tags: string[], { tag, isChosen }: TagChange): string[] {
  if (tags.includes(tag) === isChosen) return tags;
  return isChosen ? [...tags, tag] : tags.filter((other) => other !== tag);
}

/** How somebody feels today: what the day holds, under what they have changed here. */
export function useFeelForm() {
  const date = useToday();
  const day = useDailyLog({ date });
  const [touched, setTouched] = useState<Touched>({ tags: [] });

  // What somebody logged meanwhile shows also over a day that could not be read: that doesn't make it known.
  const wasRead = day.dataUpdatedAt > 0;
  const hasFailed = day.isError && !wasRead;
  const lifestyle = unwrap(day.data)?.lifestyleMetrics;
  const stored = {
    tags: readFeelTagsFromNotes(lifestyle?.notes),
    note: readFeelNoteFromNotes(lifestyle?.notes),
  };
  // Nothing is proposed over a mood that may be there already.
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
