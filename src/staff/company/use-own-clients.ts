import { unwrap } from "@/domain/replies";
import { hasBeenFetched, useQueryStatus } from "@/hooks/query-status";
import { useCompanyBilling, useCompanyClients } from "@/hooks/staff/company";

/**
 * The owner's company with its current and former clients. If the first page lacks `soughtId`, the whole list is
 * fetched.
 */
export function useOwnClients(soughtId?: string | null) {
  const billing = useCompanyBilling();
  const company = unwrap(billing.data);
  const { list, rows: clients, rest } = useCompanyClients(company?.id, { soughtId });
  const queryStatus = useQueryStatus({ billing, list });
  // Without the company's id the clients can't be fetched.
  const hasNoCompany = hasBeenFetched(billing) && !company?.id;
  return {
    company,
    clients,
    /** The total, and the state of the clients that aren't loaded yet. */
    rest,
    /** The query that tells whether the sought client is in the list. */
    list,
    /** The last fetch has failed; an older list may still be shown. */
    error: list.error,
    isUnknown: queryStatus.isUnknown,
    isFailed: queryStatus.isFailed || hasNoCompany,
    isRetrying: queryStatus.isRetrying || (hasNoCompany && billing.isFetching),
    retry: () => (hasNoCompany ? billing.refetch() : queryStatus.retry()),
  };
}
