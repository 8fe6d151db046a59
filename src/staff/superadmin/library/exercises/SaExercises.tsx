import { asArray } from "@/domain/replies";
import { localized, translatedOr } from "@/domain/staff/console-texts";
import { bodyPartLabelKey, equipmentLabelKey } from "@/domain/training/exercise-taxonomy";
import type { Exercise } from "@/domain/training/records";
import { useDeleteSaExercise, useSaExercises } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { Text } from "@/ui/Text";
import { DirectoryPage } from "../../../directory/DirectoryPage";
import { RecordDeletion } from "../../../directory/RecordDeletion";
import type { RecordSheetProps } from "../../../directory/use-directory";
import { ExerciseEditor } from "./ExerciseEditor";

type NamedExercise = Exercise & { displayName: string };

/** A value of the library in words: as a body part or piece of equipment, else as a term of its own. */
const inWords = (t: Translate, value: string, key: string) =>
  translatedOr(t, key, translatedOr(t, `adminx.exerciseTerm.${value}`, value));

/** On two lines, as many names differ only in their last words. */
const ExerciseName = ({ name }: { name: string }) => (
  <Text numberOfLines={2} className="font-semibold text-15 text-m-text" style={{ textAlign: ALIGN_TO_START }}>
    {name}
  </Text>
);

const columnsIn = (t: Translate): DataTableColumn<NamedExercise>[] => [
  {
    accessorKey: "displayName",
    header: t("adminx.name"),
    cell: ({ row }) => <ExerciseName name={row.displayName} />,
    meta: { mobilePrimary: true },
  },
  {
    accessorKey: "bodyPart",
    header: t("adminx.bodyPart"),
    cell: ({ row: { bodyPart } }) => (bodyPart ? translatedOr(t, bodyPartLabelKey(bodyPart), bodyPart) : "—"),
  },
  {
    accessorKey: "equipment",
    header: t("adminx.equipment"),
    cell: ({ row: { equipment } }) => (equipment ? inWords(t, equipment, equipmentLabelKey(equipment)) : "—"),
  },
  {
    accessorKey: "category",
    header: t("adminx.category"),
    cell: ({ row: { category } }) => (category ? inWords(t, category, bodyPartLabelKey(category)) : "—"),
  },
  {
    accessorKey: "difficulty",
    header: t("recipes.fDifficulty"),
    cell: ({ row: { difficulty } }) =>
      difficulty ? translatedOr(t, `exercises.levels.${difficulty}`, difficulty) : "—",
  },
];

function ExerciseDeletion({ record, ...sheet }: RecordSheetProps<NamedExercise>) {
  const { t } = useI18n();
  const deletion = useDeleteSaExercise({ tellFailure: true });
  return (
    <RecordDeletion
      {...sheet}
      id={record.id}
      message={t("adminx.deleteExerciseQ", { name: record.displayName })}
      deletion={deletion}
    />
  );
}

/** The exercises that all workouts are made of. */
export function SaExercises() {
  const { t, locale } = useI18n();
  const library = useSaExercises();
  const { hasNextPage, isFetchNextPageError } = library;
  const pages = library.data?.pages ?? [];
  const total = pages.at(-1)?.total;
  const exercises = pages.flatMap((page) =>
    asArray(page).map((one) => ({ ...one, displayName: localized(one.name, locale) || "—" })),
  );
  return (
    <DirectoryPage
      list={library}
      rows={exercises}
      total={total}
      rest={{
        loaded: exercises.length,
        total,
        isMissing: isFetchNextPageError,
        isComing: hasNextPage,
        isFailed: isFetchNextPageError,
        isRetrying: library.isFetching,
        retry: () => void library.fetchNextPage(),
      }}
      countLine={(n) => t("adminx.totalItems", { n })}
      newLabel={t("adminx.newExercise")}
      columns={columnsIn(t)}
      // `name` has all languages, unlike `displayName`.
      filterKeys={["name", "bodyPart", "equipment", "category"]}
      searchPlaceholder={t("common.searchPlaceholder")}
      editor={ExerciseEditor}
      deletion={ExerciseDeletion}
    />
  );
}
