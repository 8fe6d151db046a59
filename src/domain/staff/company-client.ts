import type { CompanyClient } from "./records";

const coachingOf = ({ clientAssignments }: CompanyClient) => clientAssignments?.[0];

/** Who coaches a client of a company. */
export const coachOf = (client: CompanyClient) => coachingOf(client)?.coach ?? null;

/** Empty if the client has no coach. */
export const coachIdOf = (client: CompanyClient): string =>
  coachingOf(client)?.coachId || coachOf(client)?.id || "";

/** Whether the client has left the company, and isn't coached there again. */
export const isFormerCompanyClient = (client: CompanyClient, companyId: string | null | undefined): boolean =>
  Boolean(client.companyLeftAt) && (!coachOf(client) || coachOf(client)?.companyId !== companyId);
