import type { QueryClient } from "@tanstack/react-query";
import { clearWorkoutDraft, hasDoneSet, saveWorkoutDraft } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";

type Saved = Parameters<typeof saveWorkoutDraft>[0];

/**
 * Keeps the workout under way. Screens offer the one that was changed last, so they hear of the first change in this
 * one, and of its end. Nothing else changes which it is: nobody trains two at once. They also hear whether any set of it
 * is done.
 */
export function workoutDraftWrites(client: QueryClient) {
  const tell = () => client.invalidateQueries({ queryKey: queryKeys.workoutDraftsAll });
  let told: boolean | null = null;
  return {
    async save(saved: Saved): Promise<void> {
      await saveWorkoutDraft(saved);
      const isTrained = hasDoneSet(saved.draft);
      if (isTrained !== told) void tell();
      told = isTrained;
    },
    async clear(place: Parameters<typeof clearWorkoutDraft>[0]): Promise<void> {
      await clearWorkoutDraft(place);
      told = null;
      void tell();
    },
  };
}
