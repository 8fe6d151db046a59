import { feedback } from "@/data/server/endpoints/feedback";
import { superadmin } from "@/data/server/endpoints/superadmin";
import { queryKeys } from "@/data/server/query-keys";
import type { Company, DirectoryCompany } from "@/domain/staff/records";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import { useWrite, type WriteOptions } from "../core/write";
import { type ListParams, sameAddress, wholeList } from "./listed";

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
  useWrite({ write: (report) => superadmin.resolveError(report), refresh: ERRORS }, options);

export const useClearResolvedSaErrors = (options?: WriteOptions<void>) =>
  useWrite({ write: () => superadmin.clearResolvedErrors(), refresh: ERRORS }, options);

export const useSaFeedback = (params: { kind?: string; role?: string }, options?: ReadOptions) =>
  useRead(queryKeys.saFeedback(params), () => feedback.list(params), {
    ...EACH_MINUTE,
    ...options,
  });

export const useResolveFeedback = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => feedback.resolve(id), refresh: [["superadmin", "feedback"]] }, options);

export const useSaUsers = (params: ListParams, options?: ReadOptions) =>
  useRead(queryKeys.saUsers(params), () => superadmin.users(params), options);

export const useSaCompanies = (params: ListParams, options?: ReadOptions) =>
  useRead(queryKeys.saCompanies(params), () => superadmin.companies(params), options);

export const useSaCoaches = (params: ListParams, options?: ReadOptions) =>
  useRead(queryKeys.saCoaches(params), () => superadmin.coaches(params), options);

export const useCreateSaUser = (options?: WriteOptions<{ email: string }>) =>
  useWrite(
    {
      write: (user: { email: string }) => superadmin.createUser(user),
      recognise: {
        list: () => ({
          queryKey: [...USERS, "whole"],
          read: () => wholeList((params) => superadmin.users(params)),
        }),
        same: sameAddress,
      },
      refresh: [USERS, COACHES, FIGURES],
    },
    options,
  );

export const useUpdateSaUser = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(superadmin.updateUser), refresh: [USERS, COACHES, COMPANIES] }, options);

export const useDeleteSaUser = (options?: WriteOptions<string>) =>
  useWrite(
    { write: (id: string) => superadmin.deleteUser(id), refresh: [USERS, COACHES, COMPANIES, FIGURES] },
    options,
  );

const COMPANY_FIELDS = ["name", "email", "phone", "address", "logoUrl"] as const;

export const useCreateSaCompany = (options?: WriteOptions<Company>) =>
  useWrite(
    {
      write: (company: Company) => superadmin.createCompany(company),
      recognise: {
        list: () => ({
          queryKey: [...COMPANIES, "whole"],
          read: () => wholeList((params) => superadmin.companies(params)),
        }),
        same: (stored: DirectoryCompany, sent: Company) =>
          COMPANY_FIELDS.every((field) => (stored[field] || null) === (sent[field] || null)),
      },
      refresh: [COMPANIES, FIGURES],
    },
    options,
  );

export const useUpdateSaCompany = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(superadmin.updateCompany), refresh: [COMPANIES] }, options);

export const useDeleteSaCompany = (options?: WriteOptions<{ id: string; confirmName: string }>) =>
  useWrite(
    {
      write: ({ id, confirmName }) => superadmin.deleteCompany(id, { confirmName }),
      refresh: [COMPANIES, USERS, COACHES, FIGURES],
    },
    options,
  );
