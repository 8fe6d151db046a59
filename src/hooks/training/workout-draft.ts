import type { QueryClient } from "@tanstack/react-query";
import { clearWorkoutDraft, saveWorkoutDraft } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";

type Saved = Parameters<typeof saveWorkoutDraft>[0];

/**
 * Keeps the workout under way. Screens offer the one that was changed last, so they hear of the first change in this
 * one, and of its end. Nothing else changes which it is: nobody trains two at once.
 */
export function workoutDraftWrites(client: QueryClient) {
  const tell = () => client.invalidateQueries({ queryKey: queryKeys.workoutDraftsAll });
  let isTold = false;
  return {
    async save(draft: Saved): Promise<void> {
      await saveWorkoutDraft(draft);
      if (!isTold) void tell();
      isTold = true;
    },
    async clear(place: Parameters<typeof clearWorkoutDraft>[0]): Promise<void> {
      await clearWorkoutDraft(place);
      isTold = false;
      void tell();
    },
  };
}
