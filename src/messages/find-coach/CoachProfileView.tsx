import { View } from "react-native";
import type { CoachProfile } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { CoachProfileCard } from "./CoachProfileCard";

interface CoachProfileViewProps {
  coach: CoachProfile;
  /** "pending" while a coach has yet to answer, anything else when the client has one. */
  coachStatus: string | null;
  isLiked: boolean;
  isRequesting: boolean;
  onRequest: () => void;
  onLike: () => void;
}

/** A coach's profile, with buttons to like the coach and to request coaching. */
export function CoachProfileView({
  coach,
  coachStatus,
  isLiked,
  isRequesting,
  onRequest,
  onLike,
}: CoachProfileViewProps) {
  const { t } = useI18n();
  return (
    <>
      <SheetScroll className="flex-1" showsVerticalScrollIndicator={false}>
        <CoachProfileCard coach={coach} />
        <View className="h-20" />
      </SheetScroll>
      <View className="gap-8 pt-12">
        {coachStatus === null ? null : (
          <Text tone="secondary" className="text-center">
            {t(coachStatus === "pending" ? "coach.requestPending" : "coach.alreadyHasCoach")}
          </Text>
        )}
        <Button
          isIrreversible
          variant="contained"
          size="large"
          fullWidth
          disabled={coachStatus !== null}
          loading={isRequesting}
          onPress={onRequest}
        >
          {t("findCoach.requestAndChat")}
        </Button>
        {isLiked ? null : (
          <Button fullWidth onPress={onLike}>
            {t("findCoach.like")}
          </Button>
        )}
      </View>
    </>
  );
}
