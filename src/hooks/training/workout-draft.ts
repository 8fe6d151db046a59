import { useQueryClient } from "@tanstack/react-query";
import { clearWorkoutDraft, loadWorkoutDraft, saveWorkoutDraft } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";

type Saved = Parameters<typeof saveWorkoutDraft>[0];

/**
 * Keeps the workout under way. Screens that show what was begun hear of a draft that appears or goes, not of each
 * change in it.
 */
export function useWorkoutDraftWrites() {
  const client = useQueryClient();
  const tell = () => client.invalidateQueries({ queryKey: queryKeys.workoutDraftsAll });
  return {
    async save(draft: Saved): Promise<void> {
      const before = await loadWorkoutDraft(draft).catch(() => null);
      await saveWorkoutDraft(draft);
      if (before?.dateIso !== draft.dateIso) void tell();
    },
    async clear(place: Parameters<typeof clearWorkoutDraft>[0]): Promise<void> {
      await clearWorkoutDraft(place);
      void tell();
    },
  };
}
