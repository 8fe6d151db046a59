import { clients } from "@/data/server/endpoints/clients";
import { coach } from "@/data/server/endpoints/coach";
import { companies } from "@/data/server/endpoints/companies";
import { invites } from "@/data/server/endpoints/invites";
import { queryKeys } from "@/data/server/query-keys";
import { now } from "@/platform/clock";
import { appendFile, type PickedFile } from "@/platform/form-file";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import { useWrite, type WriteOptions } from "../core/write";

type Id = string | null | undefined;

const PROFILE = [queryKeys.companyBilling, queryKeys.companyStats];
const COACHES = [queryKeys.companyCoachesAll, queryKeys.companyStats];
const CLIENTS = [queryKeys.companyClientsAll, queryKeys.companyStats];

export const useCompanyDashboardStats = (options?: ReadOptions) =>
  useRead(queryKeys.companyStats, () => companies.dashboardStats(), options);

/** The owner's company: its profile, colours and id. */
export const useCompanyBilling = (options?: ReadOptions) =>
  useRead(queryKeys.companyBilling, () => companies.billing(), options);

export const useCompanyCoachInvites = (options?: ReadOptions) =>
  useRead(queryKeys.companyCoachInvites, () => companies.coachInvites(), options);

export const useClubInvite = (slug: Id, options?: ReadOptions) =>
  useRead(queryKeys.clubInvite(slug), () => invites.getClub(slug ?? ""), { needs: [slug], ...options });

export const useCompanyCoaches = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.companyCoaches(params), () => companies.coaches(params), options);

export const useCompanyClients = (companyId: Id, params?: object, options?: ReadOptions) =>
  useRead(queryKeys.companyClients(companyId, params), () => companies.clients(companyId ?? "", params), {
    needs: [companyId],
    ...options,
  });

export const useCompanyOffers = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.companyOffers(params), () => companies.offers(params), options);

export const useUpdateCompanyProfile = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(companies.update), refresh: PROFILE }, options);

export const useDeleteOwnCompany = (options?: WriteOptions<{ id: string; confirmName: string }>) =>
  useWrite(
    {
      write: ({ id, confirmName }) => companies.remove(id, { confirmName }),
      done: (client) => client.removeQueries({ queryKey: queryKeys.companyAll }),
    },
    options,
  );

export const useUploadCompanyLogo = (options?: WriteOptions<PickedFile>) =>
  useWrite(
    {
      write: async (picked: PickedFile) => {
        const form = new FormData();
        await appendFile(form, "logo", picked);
        return companies.uploadLogo(form);
      },
      refresh: PROFILE,
    },
    options,
  );

/** Reads everything about the company again; answers when it is there. */
export const useSyncCompanyData = (options?: WriteOptions<void, { syncedAt: string }>) =>
  useWrite<void, { syncedAt: string }>(
    {
      write: async (_, client) => {
        await client.invalidateQueries({ queryKey: queryKeys.companyAll }, { throwOnError: true });
        return { syncedAt: new Date(now()).toISOString() };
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

export const useCreateCompanyCoach = (options?: WriteOptions<object>) =>
  useWrite({ write: (fields: object) => companies.createCoach(fields), refresh: COACHES }, options);

export const useUpdateCompanyCoach = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(companies.updateCoach), refresh: COACHES }, options);

export const useDeleteCompanyCoach = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => companies.removeCoach(id), refresh: COACHES }, options);

export const useNotifyCompanyClient = (
  options?: WriteOptions<{ clientId: string; title: string; body: string }>,
) => useWrite({ write: ({ clientId, ...fields }) => companies.notifyClient(clientId, fields) }, options);

export const useCreateCompanyClient = (options?: WriteOptions<object>) =>
  useWrite({ write: (fields: object) => clients.create(fields), refresh: CLIENTS, waits: true }, options);

export const useUpdateCompanyClient = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(clients.update), refresh: CLIENTS }, options);

export const useDeleteCompanyClient = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => clients.remove(id), refresh: CLIENTS }, options);

export const useRemoveCompanyClient = (
  options?: WriteOptions<{ clientId: string; plans: "keep" | "remove" }>,
) =>
  useWrite(
    { write: ({ clientId, plans }) => companies.removeClient(clientId, { plans }), refresh: CLIENTS },
    options,
  );

export const useSendCompanyOffer = (
  options?: WriteOptions<{ title: string; body: string; clientIds?: string[] }>,
) =>
  useWrite(
    { write: (offer) => companies.sendOffer(offer), refresh: [["company", "offers"]], waits: true },
    options,
  );

export const useReassignCompanyClient = (options?: WriteOptions<{ clientId: string; coachId: string }>) =>
  useWrite(
    { write: ({ clientId, coachId }) => coach.reassignClient(clientId, { coachId }), refresh: CLIENTS },
    options,
  );
