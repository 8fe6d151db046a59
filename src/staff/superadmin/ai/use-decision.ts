import type { UseQueryResult } from "@tanstack/react-query";
import { failureText } from "@/data/device/failure-text";
import { asArray, type Reply } from "@/domain/replies";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

type Queue = Pick<UseQueryResult<Reply<{ id: string }[]>>, "refetch">;

/**
 * Decides on an item of a review queue. After a failure the queue is refetched: an item that has left it was decided,
 * by this try with a lost response or by somebody else.
 *
 *     if ((await decide(id, () => review.mutateAsync(…))) !== "waits") onClose();
 */
export function useDecision(queue: Queue) {
  const { t } = useI18n();
  return async (id: string, job: () => Promise<unknown>): Promise<"decided" | "was decided" | "waits"> => {
    try {
      await job();
      return "decided";
    } catch (error) {
      const { data, isError } = await queue.refetch();
      if (isError || asArray(data).some((item) => item.id === id)) {
        toast.error(failureText(error, t("common.error")));
        return "waits";
      }
      toast.info(t("sa.aiContext.alreadyDecided"));
      return "was decided";
    }
  };
}
