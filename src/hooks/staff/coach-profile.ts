import { compressImageToDataUrl, type ImageSource } from "@/data/device/image-compression";
import { serially } from "@/data/serially";
import { coach } from "@/data/server/endpoints/coach";
import { coaches } from "@/data/server/endpoints/coaches";
import { invites } from "@/data/server/endpoints/invites";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import type { CoachProfile, CurrentUser } from "@/domain/records";
import { asArray } from "@/domain/replies";
import type { CoachAvailabilityDay } from "@/domain/staff/records";
import { inList } from "@/sync/cache/in-reply";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useOptimisticWrite, useWrite, type WriteOptions } from "../core/write";
import { useStaffWrite } from "./staff-write";

type Id = string | null | undefined;

const PUBLIC_PROFILE = [queryKeys.coachProfile, queryKeys.coachesListAll];
const INVITES = [queryKeys.coachInvites];

/** The coach's working hours, a row for each weekday. */
export const useCoachAvailability = (options?: ReadOptions) =>
  useRead(queryKeys.coachAvailability, () => coach.availability(), options);

interface WeekChange {
  /** Builds the new week from the latest stored one. */
  change: (week: CoachAvailabilityDay[]) => CoachAvailabilityDay[];
}

/**
 * The request replaces the whole week, so the untouched days are fetched just before. The update is optimistic: a form
 * opened before the response has to start from the new hours.
 */
export const useSetCoachAvailability = (options?: WriteOptions<WeekChange>) =>
  useOptimisticWrite(
    {
      patch: (cache, { change }) => cache.update(queryKeys.coachAvailability, inList(change)),
      write: ({ change }) =>
        serially("working hours", async () => {
          const week = asArray(await coach.availability());
          return coach.setAvailability({ schedule: change(week) });
        }),
      settled: [queryKeys.coachAvailability],
      awaitsRefetch: true,
    },
    options,
  );

export const useCoachProfile = (options?: ReadOptions) =>
  useRead(queryKeys.coachProfile, () => coaches.profile(), options);

interface ProfileChange {
  account: Partial<Pick<CurrentUser, "name" | "phone">>;
  profile: Partial<CoachProfile>;
}

/** Saves both halves of a coach's profile: what belongs to the account, and what the directory shows besides. */
export const useUpdateCoachProfile = (options?: WriteOptions<ProfileChange>) =>
  useStaffWrite(
    {
      write: async ({ account, profile }: ProfileChange) => {
        // Waits for both even if one fails, so that nothing changes after the response.
        const halves = await Promise.allSettled([
          Object.keys(account).length > 0 && users.updateMe(account),
          Object.keys(profile).length > 0 && coaches.updateProfile(profile),
        ]);
        for (const half of halves) if (half.status === "rejected") throw half.reason;
      },
      settled: [queryKeys.me, ...PUBLIC_PROFILE],
    },
    options,
  );

export const useRemoveCoachGalleryPhoto = (options?: WriteOptions<string>) =>
  useStaffWrite(
    { write: (address: string) => coaches.removeGalleryPhoto(address), settled: PUBLIC_PROFILE },
    options,
  );

export const useRemoveCoachCertificatePhoto = (options?: WriteOptions<string>) =>
  useStaffWrite(
    { write: (name: string) => coaches.removeCertificatePhoto(name), settled: PUBLIC_PROFILE },
    options,
  );

/** The coach's link for new clients. It stays the same until an invitation has been written. */
export const useCoachInvites = (options?: ReadOptions) =>
  useRead(queryKeys.coachInvites, () => coach.invites(), {
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnMount: true,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
    ...options,
  });

// Ready for use: no screen needs it yet.
export const useCreateCoachInvite = (options?: WriteOptions<object | undefined>) =>
  useWrite({ write: (invite?: object) => coach.createInvite(invite), refresh: INVITES }, options);

export const useCreateCompanyInvite = (options?: WriteOptions<string>) =>
  useWrite({ write: (clientId: string) => coach.companyInvite(clientId), refresh: INVITES }, options);

export const useResendCompanyInvite = (options?: WriteOptions<string>) =>
  useWrite({ write: (clientId: string) => coach.resendCompanyInvite(clientId), refresh: INVITES }, options);

// Ready for use: no screen needs it yet.
export const useCoachInvitePreview = (slug: Id, options?: ReadOptions) =>
  useRead(queryKeys.coachInvite(slug), () => invites.getCoach(slug ?? ""), { needs: [slug], ...options });

// Ready for use: no screen needs it yet.
export const useCompanyInvite = (token: Id, options?: ReadOptions) =>
  useRead(queryKeys.companyInvite(token), () => invites.getCompany(token ?? ""), {
    needs: [token],
    ...options,
  });

// Ready for use: no screen needs it yet.
export const useRegisterViaCoachInvite = (options?: WriteOptions<{ slug: string; body: object }>) =>
  useWrite({ write: ({ slug, body }) => invites.registerCoach(slug, body) }, options);

// Ready for use: no screen needs it yet.
export const useAcceptCompanyInvite = (options?: WriteOptions<{ token: string; body: object }>) =>
  useWrite({ write: ({ token, body }) => invites.acceptCompany(token, body) }, options);

const asImage = async (picked: ImageSource): Promise<string> => {
  const dataUrl = await compressImageToDataUrl(picked);
  if (!dataUrl) throw new Error("Failed to read image");
  return dataUrl;
};

export const useAddCoachGalleryPhoto = (options?: WriteOptions<ImageSource>) =>
  useStaffWrite(
    {
      write: async (picked: ImageSource) => coaches.addGalleryPhoto({ imageBase64: await asImage(picked) }),
      settled: PUBLIC_PROFILE,
    },
    options,
  );

export const useAddCoachCertificatePhoto = (options?: WriteOptions<{ name: string; file: ImageSource }>) =>
  useStaffWrite(
    {
      write: async ({ name, file }) =>
        coaches.addCertificatePhoto({ name, imageBase64: await asImage(file) }),
      settled: PUBLIC_PROFILE,
    },
    options,
  );
