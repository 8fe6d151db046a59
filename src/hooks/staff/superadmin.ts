import { feedback } from "@/data/server/endpoints/feedback";
import { superadmin } from "@/data/server/endpoints/superadmin";
import { queryKeys } from "@/data/server/query-keys";
import type { Company, DirectoryCoach, DirectoryCompany, DirectoryUser } from "@/domain/staff/records";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import type { WriteOptions } from "../core/write";
import { type LongList, type LongListOptions, useLongList, wholeListQuery } from "./long-list";
import { accountIn } from "./new-accounts";
import { useStaffWrite } from "./staff-write";

const EACH_MINUTE = { refetchInterval: 60_000 };
const ERRORS = [["superadmin", "errors"]];
const USERS = queryKeys.saUsersAll;
const COACHES = queryKeys.saCoachesAll;
const COMPANIES = queryKeys.saCompaniesAll;
const FIGURES = queryKeys.saStats;

export const useSaStats = (options?: ReadOptions) => useRead(FIGURES, () => superadmin.stats(), options);

export const useSaConsent = (params: { days: number }, options?: ReadOptions) =>
  useRead(queryKeys.saConsent(params), () => superadmin.consent(params), options);

export const useSaErrors = (params: { source?: string; includeResolved?: true }, options?: ReadOptions) =>
  useRead(queryKeys.saErrors(params), () => superadmin.errors(params), {
    ...EACH_MINUTE,
    ...options,
  });

export const useResolveSaError = (options?: WriteOptions<{ id: string; resolved: boolean }>) =>
  useStaffWrite({ write: (report) => superadmin.resolveError(report), refresh: ERRORS }, options);

export const useClearResolvedSaErrors = (options?: WriteOptions<void>) =>
  useStaffWrite({ write: () => superadmin.clearResolvedErrors(), refresh: ERRORS }, options);

export const useSaFeedback = (params: { kind?: string; role?: string }, options?: ReadOptions) =>
  useRead(queryKeys.saFeedback(params), () => feedback.list(params), {
    ...EACH_MINUTE,
    ...options,
  });

export const useResolveFeedback = (options?: WriteOptions<string>) =>
  useStaffWrite(
    { write: (id: string) => feedback.resolve(id), refresh: [["superadmin", "feedback"]] },
    options,
  );

const allUsers: LongList<DirectoryUser> = { queryKey: USERS, read: (params) => superadmin.users(params) };
const allCoaches: LongList<DirectoryCoach> = {
  queryKey: COACHES,
  read: (params) => superadmin.coaches(params),
};
const allCompanies: LongList<DirectoryCompany> = {
  queryKey: COMPANIES,
  read: (params) => superadmin.companies(params),
};

export const useSaUsers = (options?: LongListOptions) => useLongList(allUsers, options);
export const useSaCoaches = (options?: LongListOptions) => useLongList(allCoaches, options);
export const useSaCompanies = (options?: LongListOptions) => useLongList(allCompanies, options);

/**
 * `awaitsRefetch: false` is for when another write to the same account follows at once: the lists are refetched after
 * that.
 */
export const useCreateSaUser = (options?: WriteOptions<{ email: string }>, { awaitsRefetch = true } = {}) =>
  useStaffWrite(
    {
      awaitsRefetch,
      write: (user: { email: string }) => superadmin.createUser(user),
      dedupe: accountIn(allUsers),
      // A taken address may belong to one's own new account, whose response got lost.
      settled: [USERS, COACHES, FIGURES],
    },
    options,
  );

export const useUpdateSaUser = (options?: WriteOptions<WithId>) =>
  useStaffWrite({ write: byId(superadmin.updateUser), refresh: [USERS, COACHES, COMPANIES] }, options);

export const useDeleteSaUser = (options?: WriteOptions<string>) =>
  useStaffWrite(
    { write: (id: string) => superadmin.deleteUser(id), refresh: [USERS, COACHES, COMPANIES, FIGURES] },
    options,
  );

const COMPANY_FIELDS = ["name", "email", "phone", "address", "logoUrl"] as const;

export const useCreateSaCompany = (options?: WriteOptions<Company>) =>
  useStaffWrite(
    {
      write: (company: Company) => superadmin.createCompany(company),
      dedupe: {
        list: () => wholeListQuery(allCompanies),
        same: (stored: DirectoryCompany, sent: Company) =>
          COMPANY_FIELDS.every((field) => (stored[field] || null) === (sent[field] || null)),
      },
      refresh: [COMPANIES, FIGURES],
    },
    options,
  );

export const useUpdateSaCompany = (options?: WriteOptions<WithId>) =>
  useStaffWrite({ write: byId(superadmin.updateCompany), refresh: [COMPANIES] }, options);

export const useDeleteSaCompany = (options?: WriteOptions<{ id: string; confirmName: string }>) =>
  useStaffWrite(
    {
      write: ({ id, confirmName }) => superadmin.deleteCompany(id, { confirmName }),
      refresh: [COMPANIES, USERS, COACHES, FIGURES],
    },
    options,
  );
