import type { CompanyClient } from "./records";

/** Who coaches a client of a company; nobody is no coach. */
export const coachOf = ({ clientAssignments }: CompanyClient) => clientAssignments?.[0]?.coach ?? null;

/** Has left the company. Whoever left and is coached there again hasn't. */
export const isFormerCompanyClient = (client: CompanyClient, companyId: string | null | undefined): boolean =>
  Boolean(client.companyLeftAt) && (!coachOf(client) || coachOf(client)?.companyId !== companyId);
