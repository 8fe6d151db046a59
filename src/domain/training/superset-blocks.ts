import { numberOrZero } from "../numbers";
import { groupedBy, recordsIn } from "./lists";
import type { RoutineExercise } from "./records";

// For editors that show a superset as one block, even if its rows aren't adjacent. For those that link a row with the
// next one, see `superset-links.ts`.

export type RowBlock<Row = RoutineExercise> =
  { type: "single"; row: Row } | { type: "superset"; groupId: string; rows: Row[] };

const byOrder = (a: RoutineExercise, b: RoutineExercise) => numberOrZero(a.order) - numberOrZero(b.order);

const membersTogether = <Row extends RoutineExercise>(rows: readonly Row[] | null | undefined): Row[][] => [
  ...groupedBy(recordsIn(rows).sort(byOrder), (row) => row.supersetGroupId || row).values(),
];

/** Orders the rows, with those of a superset together at the place of its first one. */
export const orderRowsWithSupersets = <Row extends RoutineExercise>(
  rows: readonly Row[] | null | undefined,
): Row[] => membersTogether(rows).flat();

export const groupRowsIntoBlocks = <Row extends RoutineExercise>(
  rows: readonly Row[] | null | undefined,
): RowBlock<Row>[] =>
  membersTogether(rows).flatMap((members): RowBlock<Row>[] => {
    const groupId = members[0]?.supersetGroupId;
    return groupId && members.length > 1
      ? [{ type: "superset", groupId, rows: members }]
      : members.map((row) => ({ type: "single", row }));
  });

// Ready for use: no screen needs it yet.
export const flattenBlocks = <Row>(blocks: readonly RowBlock<Row>[]): Row[] =>
  blocks.flatMap((block) => (block.type === "superset" ? block.rows : [block.row]));
