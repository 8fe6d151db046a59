import { profileEntries, specialtyLabel } from "@/domain/coach-profile";
import type { CoachProfile } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { joinNames } from "@/i18n/translate";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { GroupedListRow } from "@/ui/staff/grouped-list/GroupedListRow";
import { GroupedListSection } from "@/ui/staff/grouped-list/GroupedListSection";
import { UserAvatar } from "@/ui/UserAvatar";
import { CenteredMessage } from "./CenteredMessage";

interface LikedCoachesProps {
  coaches: readonly CoachProfile[];
  onOpen: (coach: CoachProfile) => void;
  onUnlike: (coach: CoachProfile) => void;
}

const NAMED_SPECIALTIES = 3;

export function LikedCoaches({ coaches, onOpen, onUnlike }: LikedCoachesProps) {
  const { t } = useI18n();
  if (coaches.length === 0)
    return <CenteredMessage title={t("findCoach.likedEmpty")} body={t("findCoach.likedEmptyBody")} />;
  return (
    <SheetScroll showsVerticalScrollIndicator={false}>
      <GroupedListSection>
        {coaches.map((coach) => (
          <GroupedListRow
            key={coach.id}
            leading={<UserAvatar name={coach.name} imageUrl={coach.image} size={40} />}
            title={coach.name}
            subtitle={joinNames(
              profileEntries(coach.coachSpecialties)
                .slice(0, NAMED_SPECIALTIES)
                .map((specialty) => specialtyLabel(t, specialty)),
              t,
            )}
            showChevron
            onPress={() => onOpen(coach)}
            swipeActions={[
              {
                label: t("findCoach.unlike"),
                icon: "ph-heart",
                tone: "danger",
                onPress: () => onUnlike(coach),
              },
            ]}
          />
        ))}
      </GroupedListSection>
    </SheetScroll>
  );
}
