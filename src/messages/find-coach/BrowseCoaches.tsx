import { View } from "react-native";
import type { CoachProfile } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { SegmentTabs } from "@/ui/forms/SegmentTabs";
import { LoadFailed } from "@/ui/LoadFailed";
import { CenteredMessage } from "./CenteredMessage";
import { CoachSwipeDeck } from "./CoachSwipeDeck";
import { LikedCoaches } from "./LikedCoaches";
import type { Directory } from "./use-directory";

export type BrowseTab = "discover" | "liked";

interface BrowseCoachesProps {
  directory: Directory;
  tab: BrowseTab;
  onTab: (tab: BrowseTab) => void;
  skippedIds: readonly string[];
  onSkip: (coach: CoachProfile) => void;
  onOpen: (coach: CoachProfile) => void;
}

function Coaches({ directory, tab, onTab, skippedIds, onSkip, onOpen }: BrowseCoachesProps) {
  const { t } = useI18n();
  const { coaches, isLiked, setLiked } = directory;
  if (directory.isFailed)
    return (
      <LoadFailed
        text={t("findCoach.loadFailed")}
        onRetry={() => void directory.retry()}
        retrying={directory.isRetrying}
        className="flex-1 justify-center"
      />
    );
  if (directory.isUnknown) return <CenteredMessage title={t("loading")} />;
  if (tab === "liked")
    return (
      <LikedCoaches
        coaches={coaches.filter(isLiked)}
        onOpen={onOpen}
        onUnlike={(coach) => setLiked(coach, false)}
      />
    );
  return (
    <CoachSwipeDeck
      coaches={coaches.filter((coach) => !isLiked(coach) && !skippedIds.includes(coach.id ?? ""))}
      onLike={(coach) => setLiked(coach, true)}
      onSkip={onSkip}
      onOpen={onOpen}
      emptyContent={
        <CenteredMessage
          title={t("findCoach.seenAll")}
          body={t("findCoach.seenAllBody")}
          actionLabel={directory.likedCount > 0 ? t("findCoach.openLiked") : undefined}
          onAction={() => onTab("liked")}
        />
      }
    />
  );
}

/** The coaches that the client hasn't liked or skipped yet, and those liked. */
export function BrowseCoaches(props: BrowseCoachesProps) {
  const { t } = useI18n();
  const { likedCount } = props.directory;
  const liked = t("findCoach.liked");
  return (
    <View className="min-h-0 flex-1 gap-16">
      <SegmentTabs
        options={[
          { value: "discover", label: t("findCoach.discover") },
          { value: "liked", label: likedCount > 0 ? `${liked} · ${likedCount}` : liked },
        ]}
        value={props.tab}
        onChange={props.onTab}
        fontSize={14}
      />
      <Coaches {...props} />
    </View>
  );
}
