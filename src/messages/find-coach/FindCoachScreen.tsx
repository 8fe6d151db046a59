import { useState } from "react";
import { View } from "react-native";
import { failureCode, failureStatus } from "@/data/device/failure-kinds";
import { offlineTextOr } from "@/data/device/failure-text";
import type { ServerErrorCode } from "@/data/server/request-error";
import type { CoachProfile } from "@/domain/records";
import { useRequestCoach } from "@/hooks/coach-directory";
import { useI18n } from "@/i18n/provider";
import { CoachStorageConsentDialog } from "@/more/data/CoachStorageConsentDialog";
import { isStorageConsentRequired } from "@/more/data/storage-consent";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { useDisclosure } from "@/ui/use-disclosure";
import { BrowseCoaches, type BrowseTab } from "./BrowseCoaches";
import { CoachProfileCard } from "./CoachProfileCard";
import { CoachProfileView } from "./CoachProfileView";
import { useDirectory } from "./use-directory";

export interface FindCoachScreenProps {
  open: boolean;
  onClose: () => void;
  /** Called when coaching has been requested. */
  onRequested: () => void;
}

const ALREADY_HAS_COACH: ServerErrorCode = "ALREADY_HAS_COACH";

const isAlreadyHasCoachError = (error: unknown): boolean =>
  failureStatus(error) === 409 || failureCode(error) === ALREADY_HAS_COACH;

/** Where a client looks for a coach and asks one for coaching. */
export function FindCoachScreen({ open, onClose, onRequested }: FindCoachScreenProps) {
  const { t } = useI18n();
  const directory = useDirectory(open);
  const [tab, setTab] = useState<BrowseTab>("discover");
  const [skippedIds, setSkippedIds] = useState<readonly string[]>([]);
  const { opened: profile, open: openProfile, close: closeProfile } = useDisclosure<CoachProfile>();
  /** The coach to ask again once the client's data are on the server. */
  const [awaitingConsent, setAwaitingConsent] = useState<CoachProfile | null>(null);

  const request = useRequestCoach({
    onSuccess: () => void toast.success(t("coach.requestSuccess")),
    onError: (error) => {
      if (isStorageConsentRequired(error)) return;
      if (isAlreadyHasCoachError(error)) return void toast.error(t("coach.alreadyHasCoach"));
      // The server's messages wouldn't help the client, only the one about the missing connection does.
      toast.error(offlineTextOr(error, t("coach.requestError")));
    },
  });

  const requestCoaching = (coach: CoachProfile) =>
    request.mutate(coach.id ?? "", {
      // If the client has moved on to another profile, that one stays open.
      onSuccess: () => void (closeProfile() && onRequested()),
      onError: (error) => isStorageConsentRequired(error) && setAwaitingConsent(coach),
    });

  const goBack = () => {
    closeProfile();
    setAwaitingConsent(null);
  };
  const close = () => {
    closeProfile();
    setSkippedIds([]);
    onClose();
  };

  const content = () => {
    if (profile && profile === awaitingConsent)
      return (
        <SheetScroll showsVerticalScrollIndicator={false}>
          <View className="gap-20">
            <CoachStorageConsentDialog
              open
              onCancel={() => setAwaitingConsent(null)}
              onMigrated={() => {
                setAwaitingConsent(null);
                requestCoaching(profile);
              }}
            />
            <CoachProfileCard coach={profile} />
          </View>
        </SheetScroll>
      );
    if (profile)
      return (
        <CoachProfileView
          coach={profile}
          coachStatus={directory.coachStatus}
          isLiked={directory.isLiked(profile)}
          isRequesting={request.isPending}
          onRequest={() => requestCoaching(profile)}
          onLike={() => directory.setLiked(profile, true)}
        />
      );
    return (
      <BrowseCoaches
        directory={directory}
        tab={tab}
        onTab={setTab}
        skippedIds={skippedIds}
        onSkip={({ id = "" }) => setSkippedIds((before) => [...before, id])}
        onOpen={openProfile}
      />
    );
  };

  return (
    <Sheet screen open={open} onClose={close}>
      <SheetHead
        title={profile?.name ?? t("findCoach.title")}
        onBack={profile ? goBack : undefined}
        onClose={close}
      />
      {content()}
    </Sheet>
  );
}
