import { useState } from "react";
import { View } from "react-native";
import Animated, { FadeIn, FadeOut } from "react-native-reanimated";
import { fromIsoDate, parseWallTime } from "@/domain/dates";
import { dateFormatFor, numberFormatFor } from "@/domain/formatters";
import type { MeasurementDay } from "@/domain/health/measurement-days";
import { numberOrZero } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { today } from "@/platform/today";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { useIncrementalRowCount } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { ManageButtons } from "./ManageButtons";

interface WeightValuesProps {
  /** Every weighed day, newest first. */
  days: readonly MeasurementDay[];
  canManage: boolean;
  isBusy: boolean;
  onEdit: (day: MeasurementDay) => void;
  onDelete: (day: MeasurementDay, date: string) => void;
}

const DAY = { day: "2-digit", month: "short" } as const;
const DAY_AND_YEAR = { ...DAY, year: "numeric" } as const;
const ACTIONS_WIDTH = { width: 80 };
const APPEARING = FadeIn.duration(180);
const LEAVING = FadeOut.duration(120);

function Table({ days, canManage, isBusy, onEdit, onDelete }: WeightValuesProps) {
  const { t, locale } = useI18n();
  const rowCount = useIncrementalRowCount(days.length);
  const thisYear = fromIsoDate(today()).getFullYear();
  const dateOf = ({ date }: MeasurementDay) => {
    const day = parseWallTime(date) ?? new Date(0);
    // The same day of two years would look like one.
    return dateFormatFor(locale, day.getFullYear() === thisYear ? DAY : DAY_AND_YEAR).format(day);
  };
  const weights = numberFormatFor(locale, { decimals: 1, fixed: true });
  return (
    <Animated.View entering={APPEARING} exiting={LEAVING}>
      <View className="flex-row items-center border-border border-b py-8">
        <Text variant="label" tone="secondary" className="flex-3">
          {t("app.progress.colDate")}
        </Text>
        <Text variant="label" tone="secondary" className="flex-2">
          {t("app.progress.colWeight")}
        </Text>
        {canManage ? <View style={ACTIONS_WIDTH} /> : null}
      </View>
      {days.slice(0, rowCount).map((day) => {
        const date = dateOf(day);
        return (
          <View key={day.id} className="min-h-44 flex-row items-center border-border border-b">
            <Text className="flex-3 text-15" style={TABULAR_NUMS}>
              {date}
            </Text>
            <Text className="flex-2 font-semibold text-15" style={TABULAR_NUMS}>
              {`${weights.format(numberOrZero(day.weight))} ${t("common.kg")}`}
            </Text>
            {canManage ? (
              <ManageButtons
                date={date}
                disabled={isBusy}
                onEdit={() => onEdit(day)}
                onDelete={() => onDelete(day, date)}
              />
            ) : null}
          </View>
        );
      })}
    </Animated.View>
  );
}

/** Every weight that was ever logged, behind a button. */
export function WeightValuesCard(props: WeightValuesProps) {
  const { t } = useI18n();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Card className="px-16 py-8">
      <Button
        fullWidth
        startIcon={
          <Icon
            n={isOpen ? "ph-caret-down" : "ph-caret-right"}
            s={16}
            mirrorInRtl
            className="text-brand-text"
          />
        }
        onPress={() => setIsOpen(!isOpen)}
        className="justify-start px-0"
      >
        {t("progress.weight.viewValues")}
      </Button>
      {isOpen ? <Table {...props} /> : null}
    </Card>
  );
}
