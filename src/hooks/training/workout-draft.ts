import type { QueryClient } from "@tanstack/react-query";
import { clearWorkoutDraft, hasDoneSet, saveWorkoutDraft } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";

type Saved = Parameters<typeof saveWorkoutDraft>[0];

/**
 * Stores the running workout. Screens offer to resume the one changed last, and show whether a set of it is done. Since
 * nobody trains two at once, they are refreshed only at its first change, when `hasDoneSet` changes, and at its end.
 */
export function workoutDraftWrites(client: QueryClient) {
  const refreshScreens = () => client.invalidateQueries({ queryKey: queryKeys.workoutDraftsAll });
  let shownAsTrained: boolean | null = null;
  return {
    async save(saved: Saved): Promise<void> {
      await saveWorkoutDraft(saved);
      const isTrained = hasDoneSet(saved.draft);
      if (isTrained !== shownAsTrained) void refreshScreens();
      shownAsTrained = isTrained;
    },
    async clear(place: Parameters<typeof clearWorkoutDraft>[0]): Promise<void> {
      await clearWorkoutDraft(place);
      shownAsTrained = null;
      void refreshScreens();
    },
  };
}
