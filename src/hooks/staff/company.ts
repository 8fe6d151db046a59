import { clients } from "@/data/server/endpoints/clients";
import { coach } from "@/data/server/endpoints/coach";
import { companies } from "@/data/server/endpoints/companies";
import { invites } from "@/data/server/endpoints/invites";
import { queryKeys } from "@/data/server/query-keys";
import type { Reply } from "@/domain/replies";
import { statsPayload } from "@/domain/replies";
import type { Company } from "@/domain/staff/records";
import { isoNow } from "@/platform/clock";
import { appendFile, type PickedFile } from "@/platform/form-file";
import { inRecord } from "../core/in-reply";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import { useOptimisticWrite, useWrite, type WriteOptions } from "../core/write";
import { changeNewClient, type ListParams, sameAddress, wholeList } from "./listed";

type Id = string | null | undefined;

// The company's own record counts its people too.
const PROFILE = [queryKeys.companyBilling, queryKeys.companyStats];
const COACHES = [queryKeys.companyCoachesAll, ...PROFILE];
// An owner may coach some of them, and sees those in a workspace of their own.
const CLIENTS = [
  queryKeys.companyClientsAll,
  ...PROFILE,
  queryKeys.coachClientsOverview,
  queryKeys.coachDashboardStats,
];

export const useCompanyDashboardStats = (options?: ReadOptions) =>
  useRead(queryKeys.companyStats, () => companies.dashboardStats(), options);

/** The owner's company: its profile, colours and id. */
export const useCompanyBilling = (options?: ReadOptions) =>
  useRead(queryKeys.companyBilling, () => companies.billing(), options);

export const useCompanyCoachInvites = (options?: ReadOptions) =>
  useRead(queryKeys.companyCoachInvites, () => companies.coachInvites(), options);

export const useClubInvite = (slug: Id, options?: ReadOptions) =>
  useRead(queryKeys.clubInvite(slug), () => invites.getClub(slug ?? ""), { needs: [slug], ...options });

export const useCompanyCoaches = (params: ListParams, options?: ReadOptions) =>
  useRead(queryKeys.companyCoaches(params), () => companies.coaches(params), options);

export const useCompanyClients = (companyId: Id, params: ListParams, options?: ReadOptions) =>
  useRead(queryKeys.companyClients(companyId, params), () => companies.clients(companyId ?? "", params), {
    needs: [companyId],
    ...options,
  });

const wholeClientList = (companyId: Id) => ({
  queryKey: [...queryKeys.companyClientsAll, "whole"],
  read: () => wholeList((params) => companies.clients(companyId ?? "", params)),
});

/** All clients, however many, for when one is sought whom the list above doesn't hold. */
export const useWholeCompanyClients = (companyId: Id, options?: ReadOptions) => {
  const { queryKey, read } = wholeClientList(companyId);
  return useRead(queryKey, read, { needs: [companyId], ...options });
};

/** Whom an offer reaches: one client, or all who have left. */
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

/** Answers the picture's address. The company has it once that is saved in its record. */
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

/** Reads everything about the company again; answers when it is there. */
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

export const useRegisterViaClubCoachInvite = (options?: WriteOptions<{ slug: string; body: object }>) =>
  useWrite(
    {
      write: ({ slug, body }) => invites.registerClubCoach(slug, body),
      refresh: [queryKeys.companyCoachesAll],
    },
    options,
  );

// Below, who belongs to whom is read again after a failure too: the server may have done it, and only its answer got lost.

interface NewAccount {
  email: string;
}

export const useCreateCompanyCoach = <Coach extends NewAccount>(options?: WriteOptions<Coach>) =>
  useWrite(
    {
      write: (coach: Coach) => companies.createCoach(coach),
      recognise: {
        list: () => ({
          queryKey: [...queryKeys.companyCoachesAll, "whole"],
          read: () => wholeList((params) => companies.coaches(params)),
        }),
        same: sameAddress,
        change: (id, changes) => companies.updateCoach(id, changes),
      },
      refresh: COACHES,
      waits: true,
    },
    options,
  );

export const useUpdateCompanyCoach = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(companies.updateCoach), refresh: COACHES }, options);

export const useDeleteCompanyCoach = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) => companies.removeCoach(id),
      // Their clients go with them.
      settled: [...COACHES, queryKeys.companyClientsAll],
      waits: true,
    },
    options,
  );

export const useNotifyCompanyClient = (
  options?: WriteOptions<{ clientId: string; title: string; body: string }>,
) => useWrite({ write: ({ clientId, ...fields }) => companies.notifyClient(clientId, fields) }, options);

export const useCreateCompanyClient = <Client extends NewAccount>(
  companyId: Id,
  options?: WriteOptions<Client>,
) =>
  useWrite(
    {
      write: (client: Client) => clients.create(client),
      recognise: {
        list: () => wholeClientList(companyId),
        same: sameAddress,
        change: changeNewClient,
      },
      refresh: CLIENTS,
      waits: true,
    },
    options,
  );

export const useUpdateCompanyClient = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(clients.update), settled: CLIENTS }, options);

export const useDeleteCompanyClient = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => clients.remove(id), refresh: CLIENTS }, options);

export const useRemoveCompanyClient = (
  options?: WriteOptions<{ clientId: string; plans: "keep" | "remove" }>,
) =>
  useWrite(
    {
      write: ({ clientId, plans }) => companies.removeClient(clientId, { plans }),
      settled: CLIENTS,
      // Until then the list shows them as a client.
      waits: true,
    },
    options,
  );

interface CompanyOffer {
  title: string;
  body: string;
  /** Without them everybody gets it who can be reached. */
  clientIds?: string[];
}

/** Sends an offer. When its answer gets lost, the audience tells: whoever has got it can't be reached again. */
export const useSendCompanyOffer = (options?: WriteOptions<CompanyOffer, Reply<{ sent?: number | null }>>) =>
  useWrite(
    { write: (offer) => companies.sendOffer(offer), settled: [["company", "offers"]], waits: true },
    options,
  );

export const useReassignCompanyClient = (options?: WriteOptions<{ clientId: string; coachId: string }>) =>
  useWrite(
    { write: ({ clientId, coachId }) => coach.reassignClient(clientId, { coachId }), settled: CLIENTS },
    options,
  );
