import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { serially } from "@/data/serially";
import { clients } from "@/data/server/endpoints/clients";
import { coach } from "@/data/server/endpoints/coach";
import { queryKeys } from "@/data/server/query-keys";
import { dropUnrestored, restoreQuery } from "@/data/server/query-persister";
import { statsPayload } from "@/domain/replies";
import { type ClientPermissions, DEFAULT_CLIENT_PERMISSIONS } from "@/domain/staff/client-permissions";
import { endsCoaching } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { inList, inRecord } from "@/sync/cache/in-reply";
import { ANY } from "@/sync/cache/key-match";
import { refetchOnRefusal } from "@/sync/cache/refetch-on-refusal";
import { CLIENT_DAYS, REFRESH } from "@/sync/cache/refresh";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import { useOptimisticWrite, useWrite, type WriteOptions } from "../core/write";
import { changeNewClient, sameAddress } from "./new-accounts";
import { useStaffWrite } from "./staff-write";

type Id = string | null | undefined;

/** The end of a coaching cancels the appointments that were still to come. */
const ROSTER_AND_CALENDAR = [...REFRESH.roster, queryKeys.sessionsAll];
const TASKS = [queryKeys.coachTasks];

export const useCoachClientsOverview = (options?: ReadOptions) =>
  useRead(queryKeys.coachClientsOverview, () => coach.clientsOverview(), options);

export const useCoachBusinessSummary = (options?: ReadOptions) =>
  useRead(queryKeys.coachBusinessSummary, () => coach.businessSummary(), options);

// Ready for use: no screen needs it yet.
export const useCoachNutritionOverview = (options?: ReadOptions) =>
  useRead(queryKeys.coachNutritionOverview, () => coach.nutritionOverview(), options);

const LISTS = { coach: queryKeys.coachClientsOverview, company: queryKeys.companyClientsAll };

interface OpenClient {
  id: string;
  workspace: keyof typeof LISTS;
  /** Changes with each page that is opened. */
  page: string;
}

/**
 * For the pages of one client, who may leave while they are open: each refusal there refetches the list of clients.
 * Since a page may show only cached data, each one refetches the client's day.
 */
export function useRefetchClientsOnRefusal({ id, workspace, page }: OpenClient): void {
  const client = useQueryClient();
  useEffect(() => refetchOnRefusal(client, LISTS[workspace]), [client, workspace]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each page
  useEffect(() => {
    const day = ["coach", "clients", id, "today"];
    void client.refetchQueries({ queryKey: day, type: "active" }, { cancelRefetch: false });
  }, [client, id, page]);
}

/** A client's figures over time; refetched whenever a screen shows them. */
export const useClientProgress = (clientId: Id, options?: ReadOptions) =>
  useRead(
    queryKeys.clientProgress(clientId),
    async ({ client, queryKey }) => {
      await restoreQuery(client, queryKey);
      return clients.progress(clientId ?? "");
    },
    { needs: [clientId], refetchOnMount: "always", ...options },
  );

export const useClientPermissions = (clientId: Id, options?: ReadOptions) =>
  useRead(queryKeys.clientPermissions(clientId), () => coach.clientPermissions(clientId ?? ""), {
    needs: [clientId],
    ...options,
  });

export const useClientToday = (clientId: Id, date: Id, options?: ReadOptions) =>
  useRead(queryKeys.clientToday(clientId, date), () => coach.clientToday(clientId ?? "", date ?? ""), {
    needs: [clientId, date],
    ...options,
  });

/** The health figures of a day that a client shares. */
export const useClientDayMetrics = (clientId: Id, date: Id, options?: ReadOptions) =>
  useRead(
    queryKeys.clientDayMetrics(clientId, date),
    () => coach.clientDayMetrics(clientId ?? "", date ?? ""),
    { needs: [clientId, date], ...options },
  );

export const useClientStepsGoal = (clientId: Id, options?: ReadOptions) =>
  useRead(queryKeys.clientStepsGoal(clientId), () => coach.clientStepsGoal(clientId ?? ""), {
    needs: [clientId],
    ...options,
  });

type PermissionsChange = { clientId: string } & Partial<ClientPermissions>;

/**
 * Changes a client's permissions. The request replaces all of them, so they are fetched just before: somebody else may
 * have changed another one.
 */
export const useSetClientPermissions = (options?: WriteOptions<PermissionsChange>) =>
  useOptimisticWrite(
    {
      patch: (cache, { clientId, ...change }) =>
        cache.update(
          queryKeys.clientPermissions(clientId),
          inRecord((permissions: object) => ({ ...permissions, ...change })),
        ),
      write: ({ clientId, ...change }) =>
        serially(`permissions of ${clientId}`, async () => {
          const known = statsPayload(await coach.clientPermissions(clientId));
          return coach.setClientPermissions(clientId, { ...DEFAULT_CLIENT_PERMISSIONS, ...known, ...change });
        }),
      refresh: ({ clientId }) => [queryKeys.clientPermissions(clientId)],
    },
    options,
  );

/** The queries about a client that a coach may see only during the coaching. */
const clientPages = (clientId: string) => [
  ["coach", "clients", clientId],
  queryKeys.clientProgress(clientId),
  queryKeys.plansActive({ clientId }),
];

/** Removes the cached data of a client who has left. */
function forgetClient(client: QueryClient, clientId: string): void {
  dropUnrestored(queryKeys.clientProgress(clientId));
  for (const queryKey of clientPages(clientId)) client.removeQueries({ queryKey });
}

/** Changes a client in the coach's list. */
const inRoster = (isMeant: (client: CoachClient) => boolean, changes: Partial<CoachClient>) =>
  inList((rows: CoachClient[]) => rows.map((row) => (isMeant(row) ? { ...row, ...changes } : row)));

interface NewClient {
  email: string;
}

export const useCreateCoachClient = <Client extends NewClient>(options?: WriteOptions<Client>) =>
  useStaffWrite(
    {
      write: (client: Client) => clients.create(client),
      // Deduplicates retries: after a lost response the address would already be taken.
      dedupe: {
        list: () => ({ queryKey: queryKeys.coachClientsOverview, read: () => coach.clientsOverview() }),
        ...sameAddress,
        change: changeNewClient,
      },
      // A taken address may belong to one's own new client, whose response got lost.
      settled: REFRESH.roster,
    },
    options,
  );

export const useUpdateCoachClient = (options?: WriteOptions<WithId>) =>
  useStaffWrite(
    {
      write: byId(clients.update),
      refresh: ({ id }) => (id ? [queryKeys.clientProgress(id)] : []),
      // The write may have succeeded although its response got lost.
      settled: [queryKeys.coachClientsOverview],
    },
    options,
  );

export const useUpdateCoachClientAssignment = (
  options?: WriteOptions<{ clientId: string; status?: string }>,
) =>
  useOptimisticWrite(
    {
      patch: (cache, { clientId, status }) =>
        cache.update(
          queryKeys.coachClientsOverview,
          inRoster(({ id }) => id === clientId, { assignmentStatus: status }),
        ),
      write: ({ clientId, ...fields }) => coach.updateClientAssignment(clientId, fields),
      done: (client, _answer, { clientId, status }) => {
        if (endsCoaching(status)) forgetClient(client, clientId);
      },
      // This also accepts clients who have asked to be coached.
      refresh: ({ clientId }) => [...ROSTER_AND_CALENDAR, queryKeys.coachMatches, ...clientPages(clientId)],
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const useDeleteCoachClient = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => clients.remove(id), refresh: REFRESH.roster }, options);

export const useRemoveCoachClient = (
  options?: WriteOptions<{ coachId: string; clientId: string; plans?: "keep" | "remove" }>,
) =>
  useOptimisticWrite(
    {
      patch: (cache, { clientId }) =>
        cache.update(
          queryKeys.coachClientsOverview,
          inRoster(({ id }) => id === clientId, { assignmentStatus: "inactive" }),
        ),
      write: ({ coachId, clientId, plans }) => coach.removeClient(coachId, clientId, plans),
      done: (client, _answer, { clientId }) => forgetClient(client, clientId),
      refresh: ROSTER_AND_CALENDAR,
    },
    options,
  );

/** How often to look after a client; null ends it. The route takes the id of the assignment. */
export const useSetCoachFollowUp = (
  options?: WriteOptions<{ assignmentId: string; followUpIntervalDays: number | null }>,
) =>
  useOptimisticWrite(
    {
      patch: (cache, { assignmentId, followUpIntervalDays }) =>
        cache.update(
          queryKeys.coachClientsOverview,
          inRoster((client) => client.assignmentId === assignmentId, { followUpIntervalDays }),
        ),
      write: ({ assignmentId, ...fields }) => coach.setFollowUp(assignmentId, fields),
      refresh: [queryKeys.coachClientsOverview, CLIENT_DAYS],
    },
    options,
  );

export const useSetClientStepsGoal = (
  options?: WriteOptions<{ clientId: string; targetSteps: number | null }>,
) =>
  useWrite(
    {
      write: ({ clientId, targetSteps }) => coach.setClientStepsGoal(clientId, { targetSteps }),
      done: (client, answer, { clientId }) =>
        void client.setQueryData(queryKeys.clientStepsGoal(clientId), answer),
      settled: [["coach", "clients", ANY, "steps-goal"]],
    },
    options,
  );

interface Task {
  id: string;
  dueAt?: string | null;
  remindAt?: string | null;
}

type TaskChange = Task & { done?: boolean };

/** A finished task leaves the open ones; otherwise its times change. */
function changedTasks(tasks: Task[], { id, done, ...change }: TaskChange): Task[] {
  if (done) return tasks.filter((task) => task.id !== id);
  const times = {
    ...(change.dueAt !== undefined && { dueAt: change.dueAt }),
    ...(change.remindAt !== undefined && { remindAt: change.remindAt }),
  };
  return tasks.map((task) => (task.id === id ? { ...task, ...times } : task));
}

// Ready for use: no screen needs it yet.
export const useCoachTasks = (options?: ReadOptions) =>
  useRead(queryKeys.coachTasks, () => coach.tasks(), options);

// Ready for use: no screen needs it yet.
export const useCreateCoachTask = (options?: WriteOptions<object>) =>
  useStaffWrite({ write: (task: object) => coach.createTask(task), refresh: TASKS }, options);

// Ready for use: no screen needs it yet.
export const useUpdateCoachTask = (options?: WriteOptions<TaskChange>) =>
  useOptimisticWrite(
    {
      patch: (cache, change: TaskChange) =>
        cache.update(
          queryKeys.coachTasks,
          inList((tasks: Task[]) => changedTasks(tasks, change)),
        ),
      write: ({ id, ...fields }) => coach.updateTask(id, fields),
      settled: TASKS,
      awaitsRefetch: true,
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const useDeleteCoachTask = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => coach.deleteTask(id), refresh: TASKS }, options);
