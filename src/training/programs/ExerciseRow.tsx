import { memo } from "react";
import { View } from "react-native";
import { GestureDetector, type PanGesture } from "react-native-gesture-handler";
import Animated from "react-native-reanimated";
import { exerciseName } from "@/domain/training/exercise-name";
import { exerciseThumbnail } from "@/domain/training/exercise-pictures";
import { bodyPartLabel, equipmentLabel } from "@/domain/training/exercise-taxonomy";
import type { RoutineExercise } from "@/domain/training/records";
import { formatRestSeconds, repsLabel, setCountOf } from "@/domain/training/row-summary";
import { INTERFACE_WAY } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { steppedByArrowKeys } from "@/platform/keyboard/arrow-keys";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";
import { RowName } from "@/ui/row-name";
import { SHADOWS } from "@/ui/shadows";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { type RowSlots, useRowHeight } from "./row-slots";
import { useRowDrag } from "./use-row-drag";

export interface EditedRow extends RoutineExercise {
  /** Not yet confirmed by the server. */
  pending?: boolean;
}

interface ExerciseRowProps {
  row: EditedRow;
  index: number;
  lastSlot: number;
  /** The letter of its superset. */
  letter: string | undefined;
  isLinkedToNext: boolean;
  canEdit: boolean;
  isDragEnabled: boolean;
  isActionBusy: boolean;
  slots: RowSlots;
  onDrop: (ids: string[]) => void;
  onMove: (id: string, step: -1 | 1) => void;
  onEdit: (row: EditedRow) => void;
  onOpenMenu: (id: string) => void;
}

const FILL = { position: "absolute", top: 0, bottom: 0, left: 0, right: 0 } as const;
const PLACE = { position: "absolute", top: 0, left: 0, right: 0 } as const;
const THUMBNAIL = 44;
/** Otherwise the dots in "12·10·8" touch the figures. */
const WIDE_LETTERS = { letterSpacing: 0.6 };

/** An exercise of a day: what it is, and how many sets of it. */
export const ExerciseRow = memo((props: ExerciseRowProps) => {
  const { row, letter, canEdit, isDragEnabled, isActionBusy, onEdit, onOpenMenu } = props;
  const { t, locale } = useI18n();
  const height = useRowHeight();
  const id = row.id ?? "";
  const { dragOf, place, shadow } = useRowDrag({ ...props, id, isEnabled: isDragEnabled });
  const isBusy = isActionBusy || row.pending === true;
  const name = exerciseName(row.exercise ?? {}, locale);
  const edit = () => onEdit(row);
  const { exercise, restSeconds } = row;
  const shown: ShownTexts = {
    name,
    superset: letter && t("mobile.dayEditor.supersetTag", { letter }),
    sets: `${setCountOf(row)} × ${repsLabel(row)}`,
    details: [
      Number(restSeconds) ? t("mobile.dayEditor.restValue", { rest: formatRestSeconds(restSeconds) }) : "",
      exercise?.bodyPart ? bodyPartLabel(t, exercise.bodyPart) : "",
      exercise?.equipment ? equipmentLabel(t, exercise.equipment) : "",
    ].filter(Boolean),
  };
  const said = spokenValue(shown.superset, shown.sets, ...shown.details);
  // Beside the tag, the handle and the menu leave room for the sets alone.
  const details = shown.superset && canEdit ? [] : shown.details;
  const content = <RowContent picture={exerciseThumbnail(exercise)} {...shown} details={details} />;
  const area = "h-full min-w-0 flex-1 flex-row items-center gap-12";

  return (
    <Animated.View style={[PLACE, { height }, place]}>
      <Animated.View style={[FILL, { borderRadius: 12 }, SHADOWS.md, shadow]} />
      <View className="h-full flex-row items-center overflow-hidden rounded-12 bg-m-paper">
        {letter ? <View className="absolute start-0 h-full w-4 bg-brand" /> : null}
        {canEdit ? (
          <DragHandle
            drag={dragOf("handle")}
            isEnabled={isDragEnabled}
            onMove={(step) => props.onMove(id, step)}
          />
        ) : null}
        {canEdit ? (
          <GestureDetector gesture={dragOf("row", edit)} touchAction="pan-y">
            <View className={area}>
              <Pressable
                pressScale="none"
                accessibilityLabel={`${name}, ${t("mobile.dayEditor.editSets")}`}
                accessibilityValue={said}
                disabled={isBusy}
                onPress={edit}
                className={area}
              >
                {content}
              </Pressable>
            </View>
          </GestureDetector>
        ) : (
          <View accessible accessibilityLabel={name} aria-valuetext={said.text} className={cn(area, "px-12")}>
            {content}
          </View>
        )}
        {canEdit ? (
          <RowName value={name}>
            <IconButton
              n="ph-dots-three"
              accessibilityLabel={t("common.more")}
              disabled={isBusy}
              iconClassName={props.isLinkedToNext ? "text-brand-text" : "text-m-muted"}
              className="me-4"
              onPress={() => onOpenMenu(id)}
            />
          </RowName>
        ) : null}
      </View>
    </Animated.View>
  );
});

interface DragHandleProps {
  drag: PanGesture;
  isEnabled: boolean;
  onMove: (step: -1 | 1) => void;
}

/** Keys and screen readers move the row by one. */
function DragHandle({ drag, isEnabled, onMove }: DragHandleProps) {
  const { t } = useI18n();
  const actions = [
    { name: "moveUp", label: t("mobile.dayEditor.moveUp") },
    { name: "moveDown", label: t("mobile.dayEditor.moveDown") },
  ];
  return (
    <GestureDetector gesture={drag} touchAction="none">
      <View
        accessible
        accessibilityRole="button"
        accessibilityLabel={t("mobile.dayEditor.dragToReorder")}
        aria-disabled={!isEnabled}
        accessibilityActions={isEnabled ? actions : []}
        onAccessibilityAction={({ nativeEvent }) => onMove(nativeEvent.actionName === "moveUp" ? -1 : 1)}
        {...(isEnabled && steppedByArrowKeys((direction) => onMove(direction === 1 ? -1 : 1)))}
        className={cn("h-full w-32 items-center justify-center", isEnabled ? "opacity-70" : "opacity-30")}
      >
        <Icon n="ph-dots-six-vertical" s={18} className="text-m-muted" />
      </View>
    </GestureDetector>
  );
}

interface ShownTexts {
  name: string;
  superset: string | undefined;
  sets: string;
  details: string[];
}

function RowContent({
  picture,
  name,
  superset,
  sets,
  details,
}: ShownTexts & { picture: ReturnType<typeof exerciseThumbnail> }) {
  const hasLargeLetters = useHasLargeFont();
  return (
    <>
      <View
        className={cn(
          "items-center justify-center overflow-hidden rounded-8",
          picture ? "bg-white" : "bg-m-action",
        )}
        style={{ width: THUMBNAIL, height: THUMBNAIL }}
      >
        {picture ? (
          <AppImage src={picture} width={THUMBNAIL} height={THUMBNAIL} />
        ) : (
          <Icon n="ph-barbell" s={20} className="text-m-muted" />
        )}
      </View>
      <View className="min-w-0 flex-1 gap-2">
        {/* A row has room for one line, and in an editor for half of the longer names. */}
        <Text
          staysOneLine
          adjustsFontSizeToFit={!hasLargeLetters}
          minimumFontScale={0.75}
          className="font-semibold text-15"
        >
          {name}
        </Text>
        <View className="flex-row items-center gap-6">
          {superset ? (
            <Text
              variant="caption"
              tone="inherit"
              staysOneLine
              allowFontScaling={false}
              className="shrink-0 rounded-6 bg-brand-tint px-6 text-brand-text"
            >
              {superset}
            </Text>
          ) : null}
          <Text variant="caption" tone="secondary" staysOneLine className="shrink" style={TABULAR_NUMS}>
            {INTERFACE_WAY}
            <Text
              variant="caption"
              // Beside the tag there is less room, and only the outer text could shrink.
              maxFontSizeMultiplier={superset ? 1.4 : undefined}
              className="font-semibold"
              style={WIDE_LETTERS}
            >
              {sets}
            </Text>
            {details.map((detail) => `  ·  ${detail}`).join("")}
          </Text>
        </View>
      </View>
    </>
  );
}
