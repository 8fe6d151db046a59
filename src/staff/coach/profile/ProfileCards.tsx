import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { unwrap } from "@/domain/replies";
import { useMe } from "@/hooks/me";
import { useQueryStatus } from "@/hooks/query-status";
import { usePageForm } from "@/hooks/record-form";
import { useCoachProfile, useUpdateCoachProfile } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { useAdminSubpageAction } from "../../frame/screen-header";
import type { SettingsPageProps } from "../../settings/settings-page";
import { CoachPhotosSection } from "./CoachPhotosSection";
import { CoachProfilePreview } from "./CoachProfilePreview";
import { ProfileForm } from "./ProfileForm";
import { changeOf, draftOf, EMPTY_DRAFT, previewOf } from "./profile-draft";

/** The profile by which clients choose a coach. Photos are stored at once, everything else with the button. */
export function ProfileCards({ onDone }: SettingsPageProps) {
  const { t } = useI18n();
  const me = useMe();
  const ownProfile = useCoachProfile();
  const { isFailed, isRetrying, retry } = useQueryStatus({ me, ownProfile });
  const user = unwrap(me.data);
  const stored = unwrap(ownProfile.data);
  const { fields, change, changes, isChanged, saved, failed } = usePageForm(
    "profile",
    user && stored && draftOf(user, stored),
    EMPTY_DRAFT,
  );

  const [isPreviewed, setIsPreviewed] = useState(false);
  useAdminSubpageAction({
    icon: "ph-eye",
    label: t("coachProfile.preview"),
    onPress: () => setIsPreviewed(true),
  });

  const update = useUpdateCoachProfile({
    onSuccess: () => void toast.success(t("coach.settings.saved")),
    onError: (error) => {
      failed();
      toast.error(failureText(error, t("coach.settings.saveFailed")));
    },
  });
  useUnsaved(isChanged, update.isPending);

  if (isFailed)
    return (
      <LoadFailed text={t("coach.settings.loadError")} onRetry={() => void retry()} retrying={isRetrying} />
    );
  if (!user || !stored) return <Skeleton height={420} className="rounded-16" />;

  const save = () => {
    if (!fields.name.trim()) return void toast.error(t("coach.settings.nameRequired"));
    const change = changeOf(fields, changes, stored);
    if (!change) return void toast.error(t("coach.settings.notANumber"));
    if (!isChanged) return onDone();
    update.mutate(change, {
      // Not called if this page has been left meanwhile.
      onSuccess: () => {
        saved(changes);
        onDone();
      },
    });
  };

  return (
    <>
      <CoachPhotosSection name={fields.name} avatarUrl={user.image} gallery={stored.coachGallery ?? []} />
      <View {...lockedWhile(update.isPending)} className="gap-16">
        <ProfileForm fields={fields} change={change} stored={stored} />
      </View>
      <Button variant="contained" size="large" fullWidth disabled={update.isPending} onPress={save}>
        {t(update.isPending ? "loading" : "save")}
      </Button>
      <CoachProfilePreview
        open={isPreviewed}
        onClose={() => setIsPreviewed(false)}
        coach={previewOf(fields, stored, user)}
        isVisible={fields.coachIsVisible}
      />
    </>
  );
}
