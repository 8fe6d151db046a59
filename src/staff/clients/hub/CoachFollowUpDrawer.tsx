import { useState } from "react";
import { View } from "react-native";
import { failureCode } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import { shiftedDay } from "@/domain/dates";
import { numberOrZero } from "@/domain/numbers";
import { buildScheduledAt } from "@/domain/staff/scheduled-at";
import { useBookSession } from "@/hooks/appointments";
import { useCurrentUser } from "@/hooks/me";
import { useSetCoachFollowUp } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { today } from "@/platform/today";
import { Checkbox } from "@/ui/Checkbox";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDateInput } from "@/ui/staff/AdminDateInput";
import { AdminDrawer } from "@/ui/staff/AdminDrawer";
import { Field, Label } from "@/ui/staff/Field";
import { Text } from "@/ui/Text";
import { FOLLOW_UP_INTERVALS, followUpDisplayLabel } from "./follow-up";

interface CoachFollowUpDrawerProps {
  open: boolean;
  onClose: () => void;
  /** Without it nothing can be saved. */
  assignmentId?: string;
  clientId: string;
  clientName: string;
  /** The present interval in days. */
  value?: number | null;
  /** Opened to book the next check-in, not only to set the interval. */
  isBookingSession?: boolean;
}

const WEEK = 7;
const CHECK_IN_MINUTES = 30;

/** On the calendar: where clocks change, a day isn't 24 hours long. */
const inDays = (days: number) => shiftedDay(today(), days);

interface IntervalRowProps {
  label: string;
  isChosen: boolean;
  disabled: boolean;
  onPress: () => void;
}

const IntervalRow = ({ label, isChosen, disabled, onPress }: IntervalRowProps) => (
  <Pressable
    pressScale="none"
    accessibilityRole="radio"
    aria-checked={isChosen}
    disabled={disabled}
    onPress={onPress}
    className={cn(
      "min-h-48 flex-row items-center gap-10 rounded-12 border px-14",
      isChosen ? "border-m-primary bg-m-primary-light" : "border-m-divider",
    )}
  >
    <Text
      tone="inherit"
      className={cn("flex-1 text-15", isChosen ? "font-semibold text-brand-text" : "text-m-text")}
    >
      {label}
    </Text>
    {isChosen ? <Icon n="ph-check-circle" s={20} className="text-brand-text" /> : null}
  </Pressable>
);

interface CheckIn {
  isWanted: boolean;
  date: string;
  time: string;
}

interface CheckInBoxProps {
  checkIn: CheckIn;
  disabled: boolean;
  onChange: (change: Partial<CheckIn>) => void;
}

function CheckInBox({ checkIn: { isWanted, date, time }, disabled, onChange }: CheckInBoxProps) {
  const { t } = useI18n();
  return (
    <View className="gap-14 rounded-12 border border-m-divider p-14">
      <Checkbox
        checked={isWanted}
        onChange={(next) => onChange({ isWanted: next })}
        disabled={disabled}
        label={t("coach.followUp.addToCalendar")}
        hint={t("coach.followUp.addToCalendarHint")}
      />
      {isWanted ? (
        <View className="flex-row gap-12">
          <Field className="min-w-0 flex-1">
            <Label>{t("coach.followUp.checkInDate")}</Label>
            <AdminDateInput
              value={date}
              onChange={(next) => onChange({ date: next })}
              minimumDate={new Date(now())}
              disabled={disabled}
            />
          </Field>
          <Field className="min-w-0 flex-1">
            <Label>{t("coach.followUp.checkInTime")}</Label>
            <AdminDateInput
              mode="time"
              value={time}
              onChange={(next) => onChange({ time: next })}
              disabled={disabled}
            />
          </Field>
        </View>
      ) : null}
    </View>
  );
}

/**
 * Sets how often a coach checks in with a client, and can book the next check-in. Needs a new `key` for each opening.
 */
export function CoachFollowUpDrawer({
  open,
  onClose,
  assignmentId,
  clientId,
  clientName,
  value,
  isBookingSession = false,
}: CoachFollowUpDrawerProps) {
  const { t } = useI18n();
  const coachId = useCurrentUser()?.id;
  // A stored interval that isn't among the options is kept.
  const [interval, setInterval] = useState(() => {
    if (value !== null && value !== undefined) return numberOrZero(value);
    return isBookingSession ? WEEK : null;
  });
  const [checkIn, setCheckIn] = useState<CheckIn>(() => ({
    isWanted: isBookingSession,
    date: inDays(interval || WEEK),
    time: "10:00",
  }));
  const setFollowUp = useSetCoachFollowUp();
  const book = useBookSession();

  const isSaving = setFollowUp.isPending || book.isPending;
  const isBooking = checkIn.isWanted && interval !== null;
  const chosen = JSON.stringify([interval, isBooking && checkIn]);
  const [proposed] = useState(chosen);
  const canBook = Boolean(coachId && clientId && checkIn.date && checkIn.time);
  const canSave = Boolean(assignmentId) && !isSaving && (!isBooking || canBook);

  const choose = (days: number | null) => {
    setInterval(days);
    setCheckIn((before) =>
      days === null ? { ...before, isWanted: false } : { ...before, date: inDays(days) },
    );
  };

  const save = async () => {
    if (!assignmentId || !canSave) return;
    try {
      await setFollowUp.mutateAsync({ assignmentId, followUpIntervalDays: interval });
      if (isBooking && coachId) {
        await book.mutateAsync({
          coachId,
          clientId,
          scheduledAt: buildScheduledAt(checkIn.date, checkIn.time),
          sessionType: "follow_up",
          duration: CHECK_IN_MINUTES,
          notes: t("coach.followUp.calendarNote", { name: clientName }),
        });
      }
      toast.success(t(isBooking ? "coach.followUp.savedWithCalendar" : "coach.followUp.saved"));
      onClose();
    } catch (error) {
      const isTaken = failureCode(error) === "SLOT_TAKEN";
      toast.error(
        isTaken ? t("coach.calendar.slotTaken") : failureText(error, t("coach.followUp.saveError")),
      );
    }
  };

  return (
    <AdminDrawer
      open={open}
      onClose={onClose}
      locked={isSaving}
      isUnsaved={chosen !== proposed && !isSaving}
      size="md"
      title={t("coach.followUp.drawerTitle")}
      description={t("coach.followUp.drawerHint")}
      footer={
        <View className="flex-row gap-10">
          <AdminButton disabled={isSaving} onPress={onClose}>
            {t("cancel")}
          </AdminButton>
          <AdminButton isIrreversible variant="primary" disabled={!canSave} onPress={() => void save()}>
            {t(isSaving ? "loading" : "save")}
          </AdminButton>
        </View>
      }
    >
      <View className="gap-8">
        <Text className="font-medium text-13">{t("coach.followUp.label")}</Text>
        <View accessibilityRole="radiogroup" accessibilityLabel={t("coach.followUp.label")} className="gap-8">
          {FOLLOW_UP_INTERVALS.map((days) => (
            <IntervalRow
              key={days}
              label={followUpDisplayLabel(days, t)}
              isChosen={days === interval}
              disabled={isSaving}
              onPress={() => choose(days)}
            />
          ))}
        </View>
      </View>
      {interval === null ? null : (
        <CheckInBox
          checkIn={checkIn}
          disabled={isSaving}
          onChange={(change) => setCheckIn((before) => ({ ...before, ...change }))}
        />
      )}
    </AdminDrawer>
  );
}
