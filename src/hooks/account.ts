import type { QueryClient } from "@tanstack/react-query";
import { noteBeginningHere } from "@/data/device/data-origin";
import { compressImageToDataUrl, type ImageSource } from "@/data/device/image-compression";
import { LOCAL_MODE, rememberStorageMode } from "@/data/device/storage-mode";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { onboarding } from "@/data/server/endpoints/onboarding";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import type { OnboardingAnswers, OnboardingStatus } from "@/domain/onboarding/answers";
import type { OnboardingStep } from "@/domain/onboarding/steps";
import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { inRecord } from "@/sync/cache/in-reply";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { REFRESH } from "@/sync/cache/refresh";
import { useOwnRead, useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import { useWrite, type WriteOptions } from "./core/write";
import { fetchMeWhenSignedIn } from "./me";

/** What a coach allows the signed-in client. */
export const useMyPermissions = (options?: ReadOptions) =>
  useRead(queryKeys.myPermissions, () => users.myPermissions(), options);

export const useOnboardingStatus = (options?: ReadOptions) =>
  useRead(queryKeys.onboarding, () => onboarding.status(), options);

/**
 * The nutrition profile from before onboarding. It has a cache entry of its own: otherwise the tabs would begin with
 * targets from before the answers.
 */
export const useNewcomerProfile = (options?: ReadOptions) =>
  useOwnRead(
    (params) => [...queryKeys.newcomerProfile, params?.userId ?? null],
    () => nutrition.profile(),
    null,
    { staleTime: 0, ...options },
  );

/** Whether a present or former company may send offers. */
export const useCompanyOffersConsent = (options?: ReadOptions) =>
  useRead(queryKeys.companyOffersConsent, () => users.companyOffersConsent(), options);

export const useSetCompanyOffersConsent = (
  options?: WriteOptions<{ accepted: boolean; source: "settings" | "leave" | "offer" }>,
) =>
  useWrite(
    {
      write: (consent) => users.setCompanyOffersConsent(consent),
      done: (client, answer) => void client.setQueryData(queryKeys.companyOffersConsent, answer),
      // The write may have succeeded although its response got lost.
      settled: [queryKeys.companyOffersConsent],
    },
    options,
  );

/** Sets fields of the cached account, until it is refetched. */
const writeMe = (client: QueryClient, fields: Partial<CurrentUser>) =>
  changesOn(client).write((cache) =>
    cache.update<Reply<CurrentUser>>(
      queryKeys.me,
      inRecord((me: CurrentUser) => ({ ...me, ...fields })),
    ),
  );

/** Partial update of the profile, which is refetched even after a failure: only the response may have got lost. */
export const useUpdateMe = (options?: WriteOptions<Partial<CurrentUser> & Record<string, unknown>>) =>
  useWrite(
    {
      write: (fields) => users.updateMe(fields),
      // Updates the cached profile, except for `notificationTopics`: only the changed ones are sent.
      done: (client, _answer, { notificationTopics: _, ...fields }) => writeMe(client, fields),
      settled: [queryKeys.me],
    },
    options,
  );

interface AnsweredStep {
  step: OnboardingStep;
  answers: Partial<OnboardingAnswers>;
}

/**
 * Saves onboarding steps in order. Queries are invalidated only once, after the last step: each refetch would hold up a
 * new user.
 */
export const useSaveOnboardingSteps = (options?: WriteOptions<readonly AnsweredStep[]>) =>
  useWrite(
    {
      write: async (steps: readonly AnsweredStep[]) => {
        let status: OnboardingStatus | null = null;
        for (const answered of steps) {
          const { dataStorageMode } = answered.answers;
          // Before the request, since its response may get lost.
          if (dataStorageMode === LOCAL_MODE) await noteBeginningHere();
          status = unwrap(await onboarding.saveStep(answered));
          // Before the refetch: it may open the tabs, which would upload what is to stay on this device.
          rememberStorageMode(dataStorageMode);
          if (status?.onboardingCompleted === true) break;
        }
        return status;
      },
      // If the app is closed before the refetch has ended, the questions resume after these steps.
      done: (client, status) => {
        if (status?.onboardingStep) writeMe(client, { onboardingStep: status.onboardingStep });
      },
      refresh: [queryKeys.onboarding, queryKeys.me, queryKeys.nutritionProfile],
      // The tabs open once the account is complete. Until then, the next question needn't wait for it.
      awaitsRefetch: (status) => status?.onboardingCompleted === true,
    },
    options,
  );

/** Fetches the signed-in account now, for decisions that a stale cache would get wrong. */
export const useRefetchMe = (options?: WriteOptions<void, Reply<CurrentUser>>) =>
  useWrite(
    {
      write: fetchMeWhenSignedIn,
      done: (client, answer) => void client.setQueryData(queryKeys.me, answer),
    },
    options,
  );

/**
 * Ends the coaching. After an error it checks whether the coaching has already ended: a retry after a lost response
 * would always be refused.
 */
export const useLeaveCoach = (options?: WriteOptions<"keep" | "remove">) =>
  useWrite(
    {
      write: (plans: "keep" | "remove") =>
        users.leaveCoach(plans).catch(async (error) => {
          const me = unwrap(await users.me().catch(() => null));
          if (!me || me.hasCoach) throw error;
        }),
      refresh: REFRESH.everything,
    },
    options,
  );

export const useUploadAvatar = (options?: WriteOptions<ImageSource>) =>
  useWrite(
    {
      write: async (picked: ImageSource) =>
        users.uploadAvatar({ imageBase64: await compressImageToDataUrl(picked) }),
      settled: [queryKeys.me],
      awaitsRefetch: true,
    },
    options,
  );
