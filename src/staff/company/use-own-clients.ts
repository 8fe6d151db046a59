import { asArray, unwrap } from "@/domain/replies";
import { isRead, useReadings } from "@/hooks/readings";
import { useCompanyBilling, useCompanyClients } from "@/hooks/staff/company";

/** The owner's company and its clients, with those who have left it. */
export function useOwnClients() {
  const billing = useCompanyBilling();
  const company = unwrap(billing.data);
  const list = useCompanyClients(company?.id, { limit: 200 });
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
