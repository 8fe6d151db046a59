import { clients } from "@/data/server/endpoints/clients";
import { coach } from "@/data/server/endpoints/coach";
import { companies } from "@/data/server/endpoints/companies";
import { invites } from "@/data/server/endpoints/invites";
import { queryKeys } from "@/data/server/query-keys";
import type { Reply } from "@/domain/replies";
import { statsPayload } from "@/domain/replies";
import type { Company, CompanyClient, CompanyCoach } from "@/domain/staff/records";
import { isoNow } from "@/platform/clock";
import { appendFile, type PickedFile } from "@/platform/files/form-file";
import { inRecord } from "@/sync/cache/in-reply";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import { useOptimisticWrite, useWrite, type WriteOptions } from "../core/write";
import { type LongList, type LongListOptions, useLongList } from "./long-list";
import { accountIn, changeNewClient } from "./new-accounts";
import { useStaffWrite } from "./staff-write";

type Id = string | null | undefined;

// The company's record contains the number of its people.
const PROFILE = [queryKeys.companyBilling, queryKeys.companyStats];
// Each client's row names the coach, who may take clients along when leaving. Clients who have left may get offers.
const MEMBERS = [queryKeys.companyClientsAll, ["company", "offers"]];
const COACHES = [queryKeys.companyCoachesAll, ...MEMBERS, ...PROFILE];
// The owner may coach some of them, and sees those in a coach's workspace, too.
const CLIENTS = [
  ...MEMBERS,
  ...PROFILE,
  queryKeys.coachClientsOverview,
  queryKeys.coachDashboardStats,
  queryKeys.sessionsAll,
];

export const useCompanyDashboardStats = (options?: ReadOptions) =>
  useRead(queryKeys.companyStats, () => companies.dashboardStats(), options);

/** The owner's company: its profile, colours and id. */
export const useCompanyBilling = (options?: ReadOptions) =>
  useRead(queryKeys.companyBilling, () => companies.billing(), options);

export const useCompanyCoachInvites = (options?: ReadOptions) =>
  useRead(queryKeys.companyCoachInvites, () => companies.coachInvites(), options);

// Ready for use: no screen needs it yet.
export const useClubInvite = (slug: Id, options?: ReadOptions) =>
  useRead(queryKeys.clubInvite(slug), () => invites.getClub(slug ?? ""), { needs: [slug], ...options });

const allCoaches: LongList<CompanyCoach> = {
  queryKey: queryKeys.companyCoachesAll,
  read: (params) => companies.coaches(params),
};
const allClients = (companyId: Id): LongList<CompanyClient> => ({
  queryKey: [...queryKeys.companyClientsAll, companyId],
  read: (params) => companies.clients(companyId ?? "", params),
});

export const useCompanyCoaches = (options?: LongListOptions) => useLongList(allCoaches, options);

export const useCompanyClients = (companyId: Id, options?: LongListOptions) =>
  useLongList(allClients(companyId), { needs: [companyId], ...options });

/** The audience of an offer: one client, or all who have left. */
export const useCompanyOffers = (params?: { clientId: string }, options?: ReadOptions) =>
  useRead(queryKeys.companyOffers(params), () => companies.offers(params), options);

export const useUpdateCompanyProfile = (options?: WriteOptions<WithId & Company>) =>
  useOptimisticWrite(
    {
      patch: (cache, changes: WithId & Company) =>
        cache.update(
          queryKeys.companyBilling,
          inRecord((company: Company) => ({ ...company, ...changes })),
        ),
      write: byId(companies.update),
      refresh: PROFILE,
    },
    options,
  );

export const useDeleteOwnCompany = (options?: WriteOptions<{ id: string; confirmName: string }>) =>
  useWrite(
    {
      write: ({ id, confirmName }) => companies.remove(id, { confirmName }),
      done: (client) => client.removeQueries({ queryKey: queryKeys.companyAll }),
    },
    options,
  );

/** Returns the logo's URL, which still has to be saved in the company's record. */
export const useUploadCompanyLogo = (options?: WriteOptions<PickedFile>) =>
  useWrite(
    {
      write: async (picked) => {
        const form = new FormData();
        await appendFile(form, "logo", picked);
        return statsPayload(await companies.uploadLogo(form)).logoUrl ?? null;
      },
      refresh: PROFILE,
    },
    options,
  );

/** Refetches everything about the company, and rejects if that fails. */
export const useSyncCompanyData = (options?: WriteOptions<void, { syncedAt: string }>) =>
  useWrite(
    {
      write: async (_, client) => {
        await client.invalidateQueries({ queryKey: queryKeys.companyAll }, { throwOnError: true });
        return { syncedAt: isoNow() };
      },
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const useRegisterViaClubCoachInvite = (options?: WriteOptions<{ slug: string; body: object }>) =>
  useWrite(
    {
      write: ({ slug, body }) => invites.registerClubCoach(slug, body),
      refresh: [queryKeys.companyCoachesAll],
    },
    options,
  );

// The writes below invalidate the lists of members after a failure, too: they may have succeeded although their
// response got lost.

interface NewAccount {
  email: string;
}

export const useCreateCompanyCoach = <Coach extends NewAccount>(options?: WriteOptions<Coach>) =>
  useStaffWrite(
    {
      write: (coach: Coach) => companies.createCoach(coach),
      dedupe: {
        ...accountIn(allCoaches),
        change: (id, changes) => companies.updateCoach(id, changes),
      },
      settled: COACHES,
    },
    options,
  );

export const useUpdateCompanyCoach = (options?: WriteOptions<WithId>) =>
  useStaffWrite({ write: byId(companies.updateCoach), settled: COACHES }, options);

export const useDeleteCompanyCoach = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => companies.removeCoach(id), settled: COACHES }, options);

export const useNotifyCompanyClient = (
  options?: WriteOptions<{ clientId: string; title: string; body: string }>,
) => useWrite({ write: ({ clientId, ...fields }) => companies.notifyClient(clientId, fields) }, options);

export const useCreateCompanyClient = <Client extends NewAccount>(
  companyId: Id,
  options?: WriteOptions<Client>,
) =>
  useStaffWrite(
    {
      write: (client: Client) => clients.create(client),
      dedupe: {
        ...accountIn(allClients(companyId)),
        change: changeNewClient,
      },
      settled: CLIENTS,
    },
    options,
  );

export const useUpdateCompanyClient = (options?: WriteOptions<WithId>) =>
  useStaffWrite({ write: byId(clients.update), settled: CLIENTS }, options);

// Ready for use: no screen needs it yet.
export const useDeleteCompanyClient = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => clients.remove(id), refresh: CLIENTS }, options);

export const useRemoveCompanyClient = (
  options?: WriteOptions<{ clientId: string; plans: "keep" | "remove" }>,
) =>
  useStaffWrite(
    {
      write: ({ clientId, plans }) => companies.removeClient(clientId, { plans }),
      settled: CLIENTS,
    },
    options,
  );

interface CompanyOffer {
  title: string;
  body: string;
  /** By default everybody gets it who can be reached. */
  clientIds?: string[];
}

/**
 * Sends an offer. After a lost response the refetched audience tells whether it was sent: its recipients can't be
 * reached again.
 */
export const useSendCompanyOffer = (options?: WriteOptions<CompanyOffer, Reply<{ sent?: number | null }>>) =>
  useStaffWrite({ write: (offer) => companies.sendOffer(offer), settled: [["company", "offers"]] }, options);

export const useReassignCompanyClient = (options?: WriteOptions<{ clientId: string; coachId: string }>) =>
  useStaffWrite(
    { write: ({ clientId, coachId }) => coach.reassignClient(clientId, { coachId }), settled: CLIENTS },
    options,
  );
