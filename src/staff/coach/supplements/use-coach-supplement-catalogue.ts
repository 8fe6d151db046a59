import type { Supplement } from "@/domain/nutrition/records";
import { supplementListFrom } from "@/domain/nutrition/supplements";
import { useQueryStatus } from "@/hooks/query-status";
import { useSaSupplements } from "@/hooks/staff/catalogue";

/** A supplement in both lists keeps its position in the first one, with the data of the second one. */
export const mergedSupplements = (
  team: readonly Supplement[],
  catalogue: readonly Supplement[],
): Supplement[] => [
  ...new Map([...team, ...catalogue].map((supplement) => [supplement.id, supplement])).values(),
];

/** What a coach can put into a plan: what the team has made, then the platform's catalogue. */
export function useCoachSupplementCatalogue(enabled: boolean) {
  const team = useSaSupplements({ scope: "team", take: 200 }, { enabled });
  const catalogue = useSaSupplements({ scope: "catalog", take: 200 }, { enabled });
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ team, catalogue });
  return {
    catalogue: mergedSupplements(supplementListFrom(team.data), supplementListFrom(catalogue.data)),
    loading: isUnknown && !isFailed,
    isFailed,
    isRetrying,
    retry,
  };
}
