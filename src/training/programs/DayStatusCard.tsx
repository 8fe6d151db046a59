import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { numberOrZero } from "@/domain/numbers";
import type { ProgramDayStatus } from "@/domain/training/program-days";
import type { Routine } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { type Translate, tField } from "@/i18n/translate";
import { Button } from "@/ui/Button";
import { cn } from "@/ui/cn";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";

interface DayStatusCardProps {
  day: Routine;
  /** Undefined until the workout logs are loaded. */
  status: ProgramDayStatus | undefined;
  /** Somebody trains from this plan. */
  hasStatus?: boolean;
  /** Without it the day can't be started here. */
  onStart?: () => void;
  /** Opens the editor of the day's single sets, for coaches. */
  onEditSets?: () => void;
  /** The day that is being started, if one is. */
  startingId: string | null;
}

function statusLine(status: ProgramDayStatus | undefined, t: Translate, locale: string): string {
  if (!status) return "";
  if (status.status === "inProgress") return t("app.library.routine.status.inProgress");
  if (status.status === "next") return t("app.library.routine.status.next");
  if (!status.lastDone) return t("app.library.routine.neverDone");
  return t("app.library.routine.lastDone", { date: dateFormatFor(locale, {}).format(status.lastDone) });
}

/** Whether a day is up next, and the button that starts its workout. */
export function DayStatusCard({
  day,
  status,
  hasStatus = true,
  onStart,
  onEditSets,
  startingId,
}: DayStatusCardProps) {
  const { t, locale } = useI18n();
  const isBegun = status?.status === "inProgress";
  const action = t(isBegun ? "app.library.routine.status.continue" : "app.library.routine.status.start");
  const isUp = isBegun || status?.status === "next";
  return (
    <View
      className={cn(
        "flex-row items-center rounded-16 border bg-m-paper p-16",
        isUp ? "border-m-primary" : "border-transparent",
      )}
    >
      <TextWithEnd
        className="gap-12"
        end={
          <>
            {onEditSets ? (
              <Button size="small" variant="contained" onPress={onEditSets} className="rounded-full">
                {t("mobile.dayEditor.editSets")}
              </Button>
            ) : null}
            {onStart ? (
              <Button
                size="small"
                variant="contained"
                startIcon="ph-play"
                accessibilityLabel={t("app.library.routine.start")}
                accessibilityValue={spokenValue(isBegun && action)}
                loading={startingId === day.id}
                disabled={startingId !== null || !numberOrZero(day._count?.exercises)}
                onPress={onStart}
                className="rounded-full"
              >
                {action}
              </Button>
            ) : null}
          </>
        }
      >
        <Text numberOfLines={1} className="font-bold text-16">
          {tField(day.name, locale)}
        </Text>
        {hasStatus ? (
          <Text
            variant="body-sm"
            tone={isUp ? "inherit" : "secondary"}
            numberOfLines={1}
            className={cn(isUp && "font-semibold text-brand-text")}
          >
            {statusLine(status, t, locale)}
          </Text>
        ) : null}
      </TextWithEnd>
    </View>
  );
}
