import { asArray, unwrap } from "@/domain/replies";
import { isRead, useReadings } from "@/hooks/readings";
import { useCompanyBilling, useCompanyClients, useWholeCompanyClients } from "@/hooks/staff/company";

/**
 * The owner's company and its clients, with those who have left it. The list holds the first of them; when it lacks the
 * one who is sought, all are read.
 */
export function useOwnClients(soughtId?: string | null) {
  const billing = useCompanyBilling();
  const company = unwrap(billing.data);
  const first = useCompanyClients(company?.id, { limit: 200 });
  const listed = asArray(first.data);
  const hasMore = (first.data?.total ?? 0) > listed.length;
  const isBeyond = Boolean(soughtId) && hasMore && !listed.some(({ id }) => id === soughtId);
  const whole = useWholeCompanyClients(company?.id, { enabled: isBeyond });
  const list = isBeyond ? whole : first;
  const reading = useReadings({ billing, list });
  // Without its id nobody can ask for the clients.
  const isNameless = isRead(billing) && !company?.id;
  return {
    company,
    clients: asArray(list.data),
    /** How many there are; more than these, if not all have been loaded. */
    total: list.data?.total,
    /** The list could be read once; this try has failed. */
    error: list.error,
    isUnknown: reading.isUnknown,
    isFailed: reading.isFailed || isNameless,
    isRetrying: reading.isRetrying || (isNameless && billing.isFetching),
    retry: () => void (isNameless ? billing.refetch() : reading.retry()),
  };
}
