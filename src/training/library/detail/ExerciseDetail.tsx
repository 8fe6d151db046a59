import { type Ref, useRef, useState } from "react";
import { ScrollView, type ScrollViewProps, View } from "react-native";
import { isImperialUnits } from "@/domain/day/units";
import type { Exercise } from "@/domain/training/records";
import { useDisplayUnits } from "@/hooks/display-units";
import { useI18n } from "@/i18n/provider";
import { CircularProgress } from "@/ui/CircularProgress";
import { Icon } from "@/ui/Icon";
import { IconButton, type IconButtonProps } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { useNoticeInsets } from "@/ui/notices/notice-insets";
import { Pressable } from "@/ui/Pressable";
import { useScrollEnd } from "@/ui/scroll-end";
import { useBackStep } from "@/ui/sheet/use-back-step";
import { Text } from "@/ui/Text";
import { UnderlineTabs } from "@/ui/tabs/UnderlineTabs";
import { PinnedFoot } from "../PinnedFoot";
import { ExerciseAboutTab } from "./ExerciseAboutTab";
import { ExerciseHistoryTab } from "./ExerciseHistoryTab";
import { ExerciseProgressTab } from "./ExerciseProgressTab";
import { ExerciseRecordsTab } from "./ExerciseRecordsTab";
import { useExerciseDetail } from "./use-exercise-detail";

const HISTORY_TABS = {
  history: ExerciseHistoryTab,
  progress: ExerciseProgressTab,
  records: ExerciseRecordsTab,
};

type TabId = "about" | keyof typeof HISTORY_TABS;

const HEADER_BUTTON = 44;
const MARGIN = 16;

const HeaderButton = (props: IconButtonProps) => (
  <IconButton
    s={20}
    size={HEADER_BUTTON}
    iconClassName="text-ink"
    className="border border-border"
    {...props}
  />
);

const Page = ({ ref, ...rest }: ScrollViewProps & { ref: Ref<ScrollView> }) => (
  <ScrollView ref={ref} showsVerticalScrollIndicator={false} {...useScrollEnd(rest)} />
);

export interface ExerciseDetailProps {
  /** The exercise to begin with. Alternatives open on the same page, one after the other. */
  opened: Exercise;
  onClose: () => void;
  /** Offers to add the exercise. */
  onAdd?: ((exercise: Exercise) => void) | null;
  addLabel?: string | null;
}

export function ExerciseDetail({ opened, onClose, onAdd, addLabel }: ExerciseDetailProps) {
  const { t } = useI18n();
  const isImperial = isImperialUnits(useDisplayUnits());
  const [alternatives, setAlternatives] = useState<readonly Exercise[]>([]);
  const [tab, setTab] = useState<TabId>("about");
  const detail = useExerciseDetail(alternatives.at(-1) ?? opened);
  const { exercise, name, isFavorite } = detail;
  useNoticeInsets({ start: MARGIN + HEADER_BUTTON, end: MARGIN + HEADER_BUTTON });
  const canAdd = onAdd && alternatives.length === 0;

  const page = useRef<ScrollView>(null);
  const show = (next: TabId) => {
    setTab(next);
    page.current?.scrollTo({ y: 0, animated: false });
  };
  const showAlternatives = (next: readonly Exercise[]) => {
    setAlternatives(next);
    show("about");
  };
  const goBack = alternatives.length > 0 ? () => showAlternatives(alternatives.slice(0, -1)) : undefined;
  useBackStep(goBack);
  const HistoryTab = tab === "about" ? null : HISTORY_TABS[tab];

  return (
    <>
      <View className="flex-row items-center gap-12">
        <HeaderButton
          n="ph-caret-left"
          mirrorInRtl
          accessibilityLabel={t("app.sheet.back")}
          onPress={goBack ?? onClose}
        />
        <Text
          numberOfLines={2}
          accessibilityRole="header"
          className="min-w-0 flex-1 text-center font-bold text-18"
        >
          {name}
        </Text>
        <HeaderButton
          n={isFavorite ? "ph-heart-fill" : "ph-heart"}
          iconClassName={isFavorite ? "text-brand-text" : "text-ink"}
          accessibilityLabel={t(isFavorite ? "app.workout.detail.unfavorite" : "app.workout.detail.favorite")}
          onPress={detail.toggleFavorite}
        />
      </View>
      <UnderlineTabs
        tabs={[
          { id: "about", label: t("mobile.exerciseDetail.tabAbout") },
          { id: "history", label: t("mobile.exerciseDetail.tabHistory") },
          { id: "progress", label: t("mobile.exerciseDetail.tabProgress") },
          { id: "records", label: t("mobile.exerciseDetail.tabRecords") },
        ]}
        value={tab}
        onChange={show}
        className="-mx-16 mt-8"
      />
      <View className="flex-1">
        <Page
          ref={page}
          className="-mx-16 flex-1"
          contentContainerClassName={canAdd ? "px-16 pt-16 pb-96" : "px-16 pt-16 pb-24"}
        >
          {HistoryTab === null ? (
            <ExerciseAboutTab
              exercise={exercise}
              name={name}
              isFavorite={isFavorite}
              isFavoriteBusy={detail.isFavoriteBusy}
              onToggleFavorite={detail.toggleFavorite}
              onOpenAlternative={(alternative) => showAlternatives([...alternatives, alternative])}
            />
          ) : detail.isHistoryFailed ? (
            <LoadFailed text={t("mobile.exerciseDetail.loadFailed")} onRetry={detail.retryHistory} />
          ) : detail.isHistoryPending ? (
            <CircularProgress size="large" className="py-40" />
          ) : (
            <HistoryTab sessions={detail.sessions} isImperial={isImperial} />
          )}
        </Page>
        {canAdd ? (
          <PinnedFoot>
            <Pressable
              pressScale="button"
              onPress={() => onAdd(exercise)}
              className="min-h-56 flex-row items-center justify-center gap-8 rounded-full bg-brand px-24"
            >
              <Text tone="inherit" numberOfLines={1} className="shrink font-bold text-16 text-on-brand">
                {addLabel || t("mobile.exerciseDetail.addExercise")}
              </Text>
              <Icon n="ph-caret-right" s={20} mirrorInRtl className="text-on-brand" />
            </Pressable>
          </PinnedFoot>
        ) : null}
      </View>
    </>
  );
}
