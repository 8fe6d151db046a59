import { useEffect, useState } from "react";
import { View } from "react-native";
import { exerciseName } from "@/domain/training/exercise-name";
import { isLinkedToNext, moveItem } from "@/domain/training/superset-links";
import { useI18n } from "@/i18n/provider";
import { Menu } from "@/ui/menu/Menu";
import { type EditedRow, ExerciseRow } from "./ExerciseRow";
import { createRowSlots, droppedOrder, slotsOf, useRowHeight, useSlotHeight } from "./row-slots";

export interface ExerciseRowListProps {
  rows: readonly EditedRow[];
  /** The letters of the supersets, in the order of the rows. */
  letters: readonly (string | undefined)[];
  canEdit: boolean;
  isDragEnabled: boolean;
  isActionBusy: boolean;
  /** Saves the order. Once it settles, the list follows `rows` again, also after a failure. */
  onReorder: (ids: string[]) => Promise<unknown>;
  onEdit: (row: EditedRow) => void;
  onReplace: (row: EditedRow) => void;
  /** Links the row with the next one, or unlinks them. */
  onToggleSuperset: (id: string) => void;
  onRemove: (row: EditedRow) => void;
}

/** The exercises of a day. With `canEdit` they can be edited and reordered. */
export function ExerciseRowList({ rows, letters, onReorder, ...props }: ExerciseRowListProps) {
  const [menuRowId, setMenuRowId] = useState<string | null>(null);
  const rowHeight = useRowHeight();
  const slotHeight = useSlotHeight();
  // A string, which stays equal unless the order changes: a change of one row re-renders no other.
  const order = rows.map(({ id }) => id).join("\n");
  const [slots] = useState(() => createRowSlots(order.split("\n")));
  const [settledCount, setSettledCount] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: an order that was refused at once never showed in `rows`.
  useEffect(() => {
    const ids = order.split("\n");
    const draggedId = slots.draggedId.get();
    if (draggedId !== null && ids.includes(draggedId)) return;
    slots.draggedId.set(null);
    slots.positions.set(slotsOf(ids));
  }, [order, settledCount, slots]);

  const reorder = async (ids: string[]) => {
    if (ids.join("\n") !== order) await onReorder(ids).catch(() => undefined);
    setSettledCount((count) => count + 1);
  };
  const drop = (ids: string[]) => void reorder(droppedOrder(ids, order.split("\n")));
  const move = (id: string, step: -1 | 1) => {
    const ids = order.split("\n");
    const index = ids.indexOf(id);
    if (index >= 0 && ids[index + step] !== undefined) void reorder(moveItem(ids, index, index + step));
  };

  return (
    <View style={{ height: (rows.length - 1) * slotHeight + rowHeight }}>
      <RowMenu {...props} rows={rows} rowId={menuRowId} onClose={() => setMenuRowId(null)} />
      {rows.map((row, index) => (
        <ExerciseRow
          key={row.id}
          row={row}
          index={index}
          lastSlot={rows.length - 1}
          letter={letters[index]}
          isLinkedToNext={isLinkedToNext(rows, index)}
          canEdit={props.canEdit}
          isDragEnabled={props.isDragEnabled}
          isActionBusy={props.isActionBusy}
          slots={slots}
          onDrop={drop}
          onMove={move}
          onEdit={props.onEdit}
          onOpenMenu={setMenuRowId}
        />
      ))}
    </View>
  );
}

interface RowMenuProps
  extends Pick<ExerciseRowListProps, "rows" | "onEdit" | "onReplace" | "onToggleSuperset" | "onRemove"> {
  rowId: string | null;
  onClose: () => void;
}

function RowMenu({ rows, rowId, onClose, onEdit, onReplace, onToggleSuperset, onRemove }: RowMenuProps) {
  const { t, locale } = useI18n();
  // The menu keeps its row while it closes.
  const [lastId, setLastId] = useState(rowId);
  if (rowId !== null && rowId !== lastId) setLastId(rowId);
  const index = rows.findIndex(({ id }) => id === lastId);
  const row = rows[index];
  const superset = isLinkedToNext(rows, index)
    ? { icon: "ph-link-break" as const, label: t("mobile.dayEditor.unlinkSuperset") }
    : { icon: "ph-link" as const, label: t("mobile.dayEditor.linkSuperset") };
  const items = row
    ? [
        {
          value: "edit",
          icon: "ph-pencil-simple" as const,
          label: t("mobile.dayEditor.editSets"),
          onPress: () => onEdit(row),
        },
        {
          value: "replace",
          icon: "ph-arrows-left-right" as const,
          label: t("plans.changeExercise"),
          onPress: () => onReplace(row),
        },
        ...(index < rows.length - 1
          ? [{ value: "superset", ...superset, onPress: () => onToggleSuperset(row.id ?? "") }]
          : []),
        {
          value: "remove",
          icon: "ph-trash" as const,
          label: t("mobile.dayEditor.removeExercise"),
          destructive: true,
          onPress: () => onRemove(row),
        },
      ]
    : [];
  return (
    <Menu
      open={rowId !== null && row !== undefined}
      onClose={onClose}
      title={exerciseName(row?.exercise ?? {}, locale)}
      items={items}
    />
  );
}
