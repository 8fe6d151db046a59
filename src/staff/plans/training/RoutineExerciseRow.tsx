import { memo, useState } from "react";
import { View } from "react-native";
import { numberOrZero } from "@/domain/numbers";
import type { PreviousSet } from "@/domain/training/exercise-history";
import { exerciseName } from "@/domain/training/exercise-name";
import { exerciseThumbnail } from "@/domain/training/exercise-pictures";
import { planNotesOf, type SetValues } from "@/domain/training/planned-sets";
import { exerciseSummary, formatRest, REST_STEPS } from "@/domain/training/row-summary";
import type { PendingRow } from "@/hooks/training/routine-cache";
import { useI18n } from "@/i18n/provider";
import { UnsavedFieldsContext, useGuardedDelayedSave } from "@/training/programs/use-guarded-delayed-save";
import { cn } from "@/ui/cn";
import { Select } from "@/ui/forms/Select";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { AppImage } from "@/ui/images/AppImage";
import { Menu } from "@/ui/menu/Menu";
import { PlainTextInput } from "@/ui/PlainTextInput";
import { Pressable } from "@/ui/Pressable";
import { RowName } from "@/ui/row-name";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { SetTable } from "./SetTable";

/** Callbacks of a routine's rows, which pass their id. */
export interface RowHandlers {
  onToggle: (rowId: string) => void;
  /** Rejects if the change isn't stored. The failure has been shown by then. */
  onUpdate: (rowId: string, changes: { note: string | null } | { restSeconds: number }) => Promise<void>;
  onDelete: (rowId: string) => void;
  /** Whether a row has been removed since, or one of its sets. */
  isRemoved: (...ids: string[]) => boolean;
  onReplace: (rowId: string) => void;
  onSuperset: (rowId: string, isGrouped: boolean) => void;
  onUpdateSet: (rowId: string, setId: string, change: SetValues) => Promise<unknown>;
  onAddSet: (rowId: string) => void;
  onDeleteSet: (rowId: string, setId: string) => void;
}

interface RoutineExerciseRowProps {
  routineExercise: PendingRow;
  /** The sets of the last workout with this exercise. */
  previousSets?: readonly PreviousSet[];
  expanded: boolean;
  canEdit?: boolean;
  /** Shown on the card of its superset. */
  inGroup?: boolean;
  busy?: boolean;
  handlers: RowHandlers;
}

const PICTURE = 48;
const NOTE_PAUSE = 500;
const LAST_SETS = 2;

/** One exercise of a routine, with its planned sets and the last ones lifted. Expanded, it can be edited in place. */
export const RoutineExerciseRow = memo((props: RoutineExerciseRowProps) => {
  const { routineExercise: row, expanded, canEdit = true, inGroup = false, busy = false, handlers } = props;
  const { t, locale } = useI18n();
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const [heldFields, setHeldFields] = useState(0);
  const id = row.id ?? "";
  const name = exerciseName(row.exercise ?? {}, locale);
  const isGrouped = Boolean(row.supersetGroupId);
  // A new row can't be changed until the server has assigned its id.
  const isEditable = canEdit && row.pending !== true;
  const superset = {
    label: t(isGrouped ? "app.library.exercise.menu.removeSuperset" : "app.library.exercise.menu.superset"),
    icon: isGrouped ? "ph-link-break" : "ph-link",
    onPress: () => handlers.onSuperset(id, isGrouped),
  } as const;

  return (
    <View className={cn(!inGroup && "rounded-16 border border-m-divider bg-m-paper")}>
      <View className="flex-row items-center pe-4">
        <RowHead {...props} name={name} />
        {canEdit ? (
          <RowName value={name}>
            <IconButton
              n={superset.icon}
              s={18}
              size={36}
              accessibilityLabel={superset.label}
              iconClassName={isGrouped ? "text-brand-text" : "text-m-muted"}
              disabled={!isEditable}
              onPress={superset.onPress}
            />
            <IconButton
              n="ph-dots-three"
              size={36}
              accessibilityLabel={t("common.more")}
              iconClassName="text-m-muted"
              disabled={!isEditable}
              onPress={() => setIsMenuOpen(true)}
            />
          </RowName>
        ) : null}
      </View>
      {expanded || heldFields > 0 ? (
        <UnsavedFieldsContext value={setHeldFields}>
          <View className={expanded ? "gap-12 px-12 pb-12" : "hidden"}>
            <Note row={row} canEdit={isEditable} handlers={handlers} />
            <View className="flex-row items-center gap-8">
              <Icon n="ph-timer" s={18} className="text-m-muted" />
              <Text tone="secondary" className="flex-1 text-14">
                {t("app.library.exercise.restTimer")}
              </Text>
              <Select
                accessibilityLabel={t("app.library.exercise.restTimer")}
                value={numberOrZero(row.restSeconds)}
                options={REST_STEPS.map((seconds) => ({
                  value: seconds as number,
                  label: formatRest(seconds, t),
                }))}
                renderValue={(seconds) => formatRest(seconds, t)}
                disabled={!isEditable}
                onChange={(restSeconds) => void handlers.onUpdate(id, { restSeconds }).catch(() => undefined)}
                className="min-h-36 rounded-8 bg-m-action px-12"
              />
            </View>
            <SetTable
              routineExercise={row}
              canEdit={isEditable}
              busy={busy}
              onUpdateSet={(setId, change) => handlers.onUpdateSet(id, setId, change)}
              onAddSet={() => handlers.onAddSet(id)}
              onDeleteSet={(setId) => handlers.onDeleteSet(id, setId)}
              isRemoved={(setId) => handlers.isRemoved(id, setId)}
            />
          </View>
        </UnsavedFieldsContext>
      ) : null}
      <Menu
        open={isMenuOpen}
        onClose={() => setIsMenuOpen(false)}
        title={name}
        items={[
          { value: "superset", ...superset },
          {
            value: "replace",
            icon: "ph-arrows-clockwise",
            label: t("app.library.exercise.menu.replace"),
            onPress: () => handlers.onReplace(id),
          },
          {
            value: "delete",
            icon: "ph-trash",
            label: t("app.library.exercise.menu.delete"),
            destructive: true,
            isIrreversible: true,
            onPress: () => handlers.onDelete(id),
          },
        ]}
      />
    </View>
  );
});

function RowHead({
  routineExercise: row,
  previousSets = [],
  expanded,
  handlers,
  name,
}: RoutineExerciseRowProps & { name: string }) {
  const { t } = useI18n();
  const picture = exerciseThumbnail(row.exercise);
  const summary = exerciseSummary(row, t);
  const lastSets = previousSets
    .slice(0, LAST_SETS)
    // A set stays on one line.
    .map(({ weightKg, reps }) => `${weightKg}${t("common.kg")}\u00A0×\u00A0${reps}`)
    .join(" · ");
  const lastTime = lastSets && t("app.library.exercise.lastTime", { value: lastSets });
  return (
    <Pressable
      pressScale="none"
      accessibilityLabel={name}
      accessibilityValue={spokenValue(summary, lastTime)}
      aria-expanded={expanded}
      onPress={() => handlers.onToggle(row.id ?? "")}
      className="min-w-0 flex-1 flex-row items-center gap-12 py-12 ps-12 pe-4"
    >
      <View
        className={cn(
          "items-center justify-center overflow-hidden rounded-8",
          picture ? "bg-white" : "bg-m-action",
        )}
        style={{ width: PICTURE, height: PICTURE }}
      >
        {picture ? (
          <AppImage src={picture} width={PICTURE} height={PICTURE} />
        ) : (
          <Icon n="ph-barbell" s={22} className="text-m-muted" />
        )}
      </View>
      <View className="min-w-0 flex-1 gap-2">
        <Text numberOfLines={3} className="font-semibold text-15">
          {name}
        </Text>
        <Text variant="caption" tone="secondary" numberOfLines={1} style={TABULAR_NUMS}>
          {summary}
        </Text>
        {lastTime ? (
          <Text variant="caption" tone="secondary" numberOfLines={2} style={TABULAR_NUMS}>
            {lastTime}
          </Text>
        ) : null}
      </View>
      <Icon n={expanded ? "ph-caret-up" : "ph-caret-down"} s={16} className="text-m-muted" />
    </Pressable>
  );
}

interface NoteProps {
  row: PendingRow;
  canEdit: boolean;
  handlers: RowHandlers;
}

function Note({ row, canEdit, handlers }: NoteProps) {
  const { t } = useI18n();
  const [typed, setTyped] = useState<string | null>(null);
  const id = row.id ?? "";
  const { saveLater } = useGuardedDelayedSave(NOTE_PAUSE, `note of ${id}`, () => handlers.isRemoved(id));
  const stored = typeof row.notes === "string" ? row.notes : (planNotesOf(row).text ?? "");
  const change = (note: string) => {
    setTyped(note);
    saveLater(() => handlers.onUpdate(id, { note: note || null }));
  };
  return (
    <View className="rounded-8 bg-m-action px-12 py-10">
      <PlainTextInput
        multiline
        accessibilityLabel={t("app.library.exercise.notePlaceholder")}
        placeholder={t("app.library.exercise.notePlaceholder")}
        value={typed ?? stored}
        editable={canEdit}
        onChangeText={change}
        className="min-h-24 text-14"
      />
    </View>
  );
}
