import { localizedName, unwrap } from "@/domain/replies";
import { exerciseCountOf, type PlanEntry } from "@/domain/training/client-plans";
import type { Program } from "@/domain/training/records";
import { isColdPending } from "@/hooks/query-status";
import { useProgram } from "@/hooks/training/programs";
import { useI18n } from "@/i18n/provider";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { TrainingPlanCard } from "./TrainingPlanCard";

interface ClientPlanProps {
  entry: PlanEntry;
  /** The coach's own programs, whose titles are loaded already. */
  programs: readonly Program[];
  onEdit: () => void;
  /** Called with its name. */
  onDelete: (name: string) => void;
}

/** A client's plan by its name. The title of another coach's program has to be fetched. */
export function ClientPlan({ entry: { programId, days }, programs, onEdit, onDelete }: ClientPlanProps) {
  const { t, locale } = useI18n();
  const own = programs.find(({ id }) => id === programId);
  const isOthers = programId !== null && !own;
  const other = useProgram(programId, { enabled: isOthers });
  if (isOthers && isColdPending(other)) return <AdminSkeleton height={56} />;

  const title = programId ? (own ?? unwrap(other.data))?.title : days[0]?.name;
  const name = localizedName(title, locale) || t("coach.clientDetail.unnamedPlan");
  const exercises = t("coach.assignRoutine.exerciseCount", { count: exerciseCountOf(days) });
  const dayCount = t("app.library.program.routineCount", { count: days.length });
  return (
    <TrainingPlanCard
      title={name}
      detail={programId ? `${dayCount} · ${exercises}` : exercises}
      onEdit={onEdit}
      onDelete={() => onDelete(name)}
    />
  );
}
