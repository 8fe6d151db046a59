import { View } from "react-native";
import { failureCode } from "@/data/device/failure-kinds";
import { offlineTextOr } from "@/data/device/failure-text";
import { fromIsoDate, mondayFirstIndex } from "@/domain/dates";
import { buildScheduledAt } from "@/domain/staff/scheduled-at";
import { useBookSession, useEditSession } from "@/hooks/appointments";
import { useRecordForm } from "@/hooks/record-form";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Chip } from "@/ui/forms/Chip";
import { SelectField } from "@/ui/forms/SelectField";
import { ToggleGroup } from "@/ui/forms/ToggleGroup";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDateInput } from "@/ui/staff/AdminDateInput";
import { AdminFieldGrid } from "@/ui/staff/AdminFieldGrid";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Field, Label } from "@/ui/staff/Field";
import { ClientField } from "../../clients/ClientField";
import {
  type AppointmentForm,
  type CalendarAppointment,
  editedFields,
  formOf,
  newAppointment,
  SESSION_TYPES,
  sessionTypeLabel,
  statusLabel,
} from "./appointments";
import { AVAILABILITY_DAYS } from "./hours/working-hours";
import { WorkingHoursHint } from "./WorkingHoursHint";

const NEW_DURATION = 60;
const STATUSES = ["scheduled", "pending", "cancelled"] as const;

interface AppointmentEditorProps {
  open: boolean;
  onClose: () => void;
  coachId: string;
  /** Null for a new appointment. */
  appointment: CalendarAppointment | null;
  /** The default day of a new appointment. */
  day: DayKey;
  /** The working hours by day of the week; null until they are loaded. */
  hours: ReadonlyMap<string, readonly string[]> | null;
  onEditHours: () => void;
  /** Called with the appointment's day. The caller closes the editor then. */
  onSaved: (day: DayKey) => void;
}

/** Books an appointment or changes one. Needs a new `key` for each opening. */
export function AppointmentEditor({
  open,
  onClose,
  coachId,
  appointment,
  day,
  hours,
  onEditHours,
  onSaved,
}: AppointmentEditorProps) {
  const { t } = useI18n();
  const { fields, change, changes, isChanged } = useRecordForm<AppointmentForm>(
    appointment && formOf(appointment),
    newAppointment(day),
    // Saving a cancelled appointment schedules it again.
    appointment?.status === "cancelled" ? { status: "scheduled" } : undefined,
  );
  const { clientId, type, date, time, status } = fields;
  const book = useBookSession();
  const edit = useEditSession();
  const isSaving = book.isPending || edit.isPending;

  const fail = (error: Error) =>
    toast.error(
      failureCode(error) === "SLOT_TAKEN"
        ? t("coach.calendar.slotTaken")
        : offlineTextOr(error, t("coach.calendar.saveError")),
    );
  const save = () => {
    const saving = appointment
      ? edit.mutateAsync({ id: appointment.id, coachId, change: (latest) => editedFields(latest, changes) })
      : book.mutateAsync({
          coachId,
          clientId,
          scheduledAt: buildScheduledAt(date, time),
          sessionType: type,
          duration: NEW_DURATION,
        });
    void saving.then(() => onSaved(date), fail);
  };

  return (
    <AdminModal
      open={open}
      onClose={onClose}
      isSaving={isSaving}
      isUnsaved={isChanged}
      title={t(appointment ? "edit" : "adminx.newAppointment")}
      footer={
        <AdminButton
          // Saving notifies the client, and schedules a cancelled appointment again.
          isIrreversible
          variant="primary"
          size="full"
          disabled={isSaving || !clientId || !date || !time}
          onPress={save}
        >
          {t(isSaving ? "loading" : "adminx.saveAppointment")}
        </AdminButton>
      }
    >
      {appointment ? (
        // The client of an appointment can't be changed.
        <Field>
          <Label>{t("adminx.clientName")}</Label>
          <SelectField
            value={clientId}
            options={[{ value: clientId, label: appointment.client }]}
            onChange={() => undefined}
            disabled
          />
        </Field>
      ) : (
        <ClientField value={clientId} onChange={(chosen) => change({ clientId: chosen })} />
      )}
      <Field>
        <Label>{t("adminx.sessionType")}</Label>
        <View className="flex-row flex-wrap gap-8">
          {SESSION_TYPES.map((one) => (
            <Chip
              key={one}
              label={sessionTypeLabel(t, one)}
              selected={one === type}
              onPress={() => change({ type: one })}
            />
          ))}
        </View>
      </Field>
      <AdminFieldGrid pair>
        <Field>
          <Label>{t("adminx.date")}</Label>
          <AdminDateInput value={date} onChange={(chosen) => change({ date: chosen })} />
        </Field>
        <Field>
          <Label>{t("adminx.time")}</Label>
          <AdminDateInput mode="time" value={time} onChange={(chosen) => change({ time: chosen })} />
        </Field>
      </AdminFieldGrid>
      {hours && date ? (
        <WorkingHoursHint
          slots={hours.get(AVAILABILITY_DAYS[mondayFirstIndex(fromIsoDate(date))] ?? "") ?? []}
          onPickTime={(start) => change({ time: start })}
          onEditHours={onEditHours}
        />
      ) : null}
      {appointment ? (
        <Field>
          <Label>{t("adminx.status")}</Label>
          <ToggleGroup<string>
            value={status}
            options={STATUSES.map((one) => ({ value: one, label: statusLabel(t, one) }))}
            onChange={(chosen) => change({ status: chosen })}
          />
        </Field>
      ) : null}
    </AdminModal>
  );
}
