import type { Supplement } from "@/domain/nutrition/records";
import { supplementListFrom } from "@/domain/nutrition/supplements";
import { useReadings } from "@/hooks/readings";
import { useSaSupplements } from "@/hooks/staff/catalogue";

/** One that is in both lists stands where the first has it, as the second knows it. */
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
  const { isUnknown, isFailed, isRetrying, retry } = useReadings({ team, catalogue });
  return {
    catalogue: mergedSupplements(supplementListFrom(team.data), supplementListFrom(catalogue.data)),
    loading: isUnknown && !isFailed,
    isFailed,
    isRetrying,
    retry,
  };
}
