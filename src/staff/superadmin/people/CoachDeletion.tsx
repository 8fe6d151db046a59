import type { DirectoryCoach } from "@/domain/staff/records";
import { useDeleteSaUser } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import { RecordDeletion } from "../../directory/RecordDeletion";
import type { RecordSheetProps } from "../../directory/use-directory";

/** Asks before a coach's account is deleted, with the effects on their clients. */
export function CoachDeletion({ record, ...sheet }: RecordSheetProps<DirectoryCoach>) {
  const { t } = useI18n();
  const deletion = useDeleteSaUser({ tellFailure: "adminx.deleteFailed" });
  const { id, name, clientCount } = record;
  return (
    <RecordDeletion
      {...sheet}
      id={id}
      deletion={deletion}
      title={t("sa.coachList.deleteTitle")}
      message={t("sa.coachList.deleteConfirm", { name: name ?? "" })}
      effects={[
        ...(typeof clientCount === "number"
          ? [t("sa.coachList.deleteEffectClients", { count: clientCount })]
          : []),
        t("sa.coachList.deleteEffectPlans"),
        t("sa.coachList.deleteEffectIrreversible"),
      ]}
    />
  );
}
