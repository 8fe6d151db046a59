import { unwrap } from "@/domain/replies";
import { isRead, useReadings } from "@/hooks/readings";
import { useCompanyBilling, useCompanyClients } from "@/hooks/staff/company";

/** The owner's company and its clients, with those who have left it; also the one who is sought, wherever they stand. */
export function useOwnClients(soughtId?: string | null) {
  const billing = useCompanyBilling();
  const company = unwrap(billing.data);
  const { list, rows: clients, rest } = useCompanyClients(company?.id, { soughtId });
  const reading = useReadings({ billing, list });
  // Without its id nobody can ask for the clients.
  const isNameless = isRead(billing) && !company?.id;
  return {
    company,
    clients,
    /** How many there are, and those who haven't been loaded. */
    rest,
    /** The reading that tells whether the one who is sought is among them. */
    list,
    /** The list could be read once; this try has failed. */
    error: list.error,
    isUnknown: reading.isUnknown,
    isFailed: reading.isFailed || isNameless,
    isRetrying: reading.isRetrying || (isNameless && billing.isFetching),
    retry: () => (isNameless ? billing.refetch() : reading.retry()),
  };
}
