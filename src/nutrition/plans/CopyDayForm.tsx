import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { WEEK_DAY_TYPES } from "@/domain/nutrition/plan-week";
import type { WeekDayType } from "@/domain/nutrition/records";
import { useCopyPlanDay } from "@/hooks/nutrition/plans";
import { useI18n } from "@/i18n/provider";
import { SelectField } from "@/ui/forms/SelectField";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";

interface CopiedDays {
  sourceDayType: WeekDayType;
  targetDayType: WeekDayType;
}

export interface CopyDayFormProps {
  /** The plan whose day is copied on the server. */
  planId?: string;
  /** Called to copy the day, instead of the request to the server. */
  onCopy?: (days: CopiedDays) => Promise<unknown>;
  defaultSourceDayType?: string;
  onCancel: () => void;
  onCopied?: (targetDayType: WeekDayType) => void;
}

/** The initial days: from the shown day to the next one. */
function daysFrom(shownDay: string): CopiedDays {
  const index = (WEEK_DAY_TYPES as readonly string[]).indexOf(shownDay);
  const dayAt = (place: number) => WEEK_DAY_TYPES[place % WEEK_DAY_TYPES.length] ?? "monday";
  return { sourceDayType: dayAt(Math.max(index, 0)), targetDayType: dayAt(Math.max(index, 0) + 1) };
}

/** Copies one weekday of a plan over another. Mount it for each opening. */
export function CopyDayForm({
  planId,
  onCopy,
  defaultSourceDayType = "monday",
  onCancel,
  onCopied,
}: CopyDayFormProps) {
  const { t } = useI18n();
  const { mutateAsync: copyOnServer } = useCopyPlanDay();
  const [days, setDays] = useState(() => daysFrom(defaultSourceDayType));
  const [isCopying, setIsCopying] = useState(false);
  const { sourceDayType, targetDayType } = days;
  const isSameDay = sourceDayType === targetDayType;
  const options = WEEK_DAY_TYPES.map((day) => ({
    value: day,
    label: t(`plans.nutritionEditor.dayFull.${day}`),
  }));

  const submit = async () => {
    setIsCopying(true);
    try {
      if (onCopy) await onCopy(days);
      else if (planId) await copyOnServer({ planId, ...days });
      toast.success(t("plans.dayCopied"));
      onCopied?.(targetDayType);
    } catch (error) {
      toast.error(failureText(error, t("plans.failedToCopyDay")));
    } finally {
      setIsCopying(false);
    }
  };

  return (
    <View {...lockedWhile(isCopying)} className="gap-16">
      <SelectField
        label={t("plans.copyFromDay")}
        value={sourceDayType}
        options={options}
        onChange={(day) => setDays({ ...days, sourceDayType: day })}
      />
      <SelectField
        label={t("plans.copyToDay")}
        value={targetDayType}
        options={options}
        onChange={(day) => setDays({ ...days, targetDayType: day })}
      />
      <Text tone={isSameDay ? "error" : "secondary"} className="text-13">
        {isSameDay
          ? t("plans.copyDaySameDay")
          : t("plans.copyDayWarning", { day: t(`plans.nutritionEditor.dayFull.${targetDayType}`) })}
      </Text>
      <View className="flex-row gap-10">
        <AdminButton variant="ghost" className="flex-1" disabled={isCopying} onPress={onCancel}>
          {t("cancel")}
        </AdminButton>
        <AdminButton
          isIrreversible
          variant="primary"
          className="flex-1"
          disabled={isSameDay || isCopying || !(onCopy || planId)}
          onPress={submit}
        >
          {isCopying ? t("plans.copyingEllipsis") : t("plans.copyDayButton")}
        </AdminButton>
      </View>
    </View>
  );
}
