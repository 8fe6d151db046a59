import type { CompanyClient } from "./records";

const coachingOf = ({ clientAssignments }: CompanyClient) => clientAssignments?.[0];

/** Who coaches a client of a company. */
export const coachOf = (client: CompanyClient) => coachingOf(client)?.coach ?? null;

/** Empty for nobody. */
export const coachIdOf = (client: CompanyClient): string =>
  coachingOf(client)?.coachId || coachOf(client)?.id || "";

/** Has left the company. Whoever left and is coached there again hasn't. */
export const isFormerCompanyClient = (client: CompanyClient, companyId: string | null | undefined): boolean =>
  Boolean(client.companyLeftAt) && (!coachOf(client) || coachOf(client)?.companyId !== companyId);
