import { useI18n } from "@/i18n/provider";
import { Alert } from "@/ui/Alert";
import { LoadFailed } from "@/ui/LoadFailed";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { toast } from "@/ui/notices/toast";
import { AdminButton, type AdminButtonProps } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import { HoursGroup } from "./HoursGroup";
import { type HoursForm, useHoursForm } from "./use-hours-form";
import { AVAILABILITY_GROUPS } from "./working-hours";

function HoursFields({ form: { queryStatus, groups, change, isEvenedOut } }: { form: HoursForm }) {
  const { t } = useI18n();
  if (queryStatus.isFailed)
    return (
      <LoadFailed
        text={t("coach.availability.loadError")}
        onRetry={() => void queryStatus.retry()}
        retrying={queryStatus.isRetrying}
      />
    );
  if (queryStatus.isUnknown) return <Text tone="secondary">{t("loading")}</Text>;
  const openDays = AVAILABILITY_GROUPS.flatMap(({ id, days }) => (groups[id].open ? days : []));
  return (
    <>
      <Text tone="secondary" className="text-14">
        {t("coach.availability.openDays", { count: openDays.length })}
      </Text>
      {isEvenedOut ? <Alert severity="warning">{t("coach.availability.evensOut")}</Alert> : null}
      {AVAILABILITY_GROUPS.map(({ id, labelKey }) => (
        <HoursGroup key={id} label={t(labelKey)} hours={groups[id]} onChange={change[id]} />
      ))}
    </>
  );
}

function SaveButton({ form, ...look }: { form: HoursForm } & Pick<AdminButtonProps, "size" | "className">) {
  const { t } = useI18n();
  return (
    <AdminButton {...look} variant="primary" disabled={!form.canSave} onPress={form.save}>
      {t(form.isSaving ? "loading" : "save")}
    </AdminButton>
  );
}

interface HoursModalProps {
  open: boolean;
  onClose?: () => void;
}

function HoursModal({ open, onClose }: HoursModalProps) {
  const { t } = useI18n();
  const form = useHoursForm(onClose, open);
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      isSaving={form.isSaving}
      isUnsaved={form.isChanged && !form.isSaving}
      title={t("coach.availability.title")}
      footer={<SaveButton form={form} size="full" />}
    >
      <HoursFields form={form} />
    </AdminModal>
  );
}

function EmbeddedHours() {
  const { t } = useI18n();
  const form = useHoursForm(() => toast.success(t("coach.settings.saved")));
  useUnsaved(form.isChanged, form.isSaving);
  return (
    <>
      <HoursFields form={form} />
      <SaveButton form={form} size="sm" className="self-end" />
    </>
  );
}

interface CoachAvailabilityEditorProps extends Partial<HoursModalProps> {
  /** Drawn in place, without a modal of its own. */
  embedded?: boolean;
}

/** A coach's working hours: one span for weekdays and one for the weekend. */
export function CoachAvailabilityEditor({ open = false, onClose, embedded }: CoachAvailabilityEditorProps) {
  // The `key` drops unsaved changes for each opening. `usePageForm` brings back those that couldn't be saved.
  const { shown, opening } = useRetainedValue(open);
  if (embedded) return <EmbeddedHours />;
  return shown && <HoursModal key={opening} open={open} onClose={onClose} />;
}
