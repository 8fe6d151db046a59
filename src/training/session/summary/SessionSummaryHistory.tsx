import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { localizedName } from "@/domain/replies";
import type { SessionHistoryRow } from "@/domain/training/session-summary";
import { useI18n } from "@/i18n/provider";
import { ListGroup } from "@/ui/ListGroup";
import { ListGroupRow } from "@/ui/ListGroupRow";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";
import { Eyebrow } from "./Eyebrow";

const DAY = { weekday: "short", day: "numeric", month: "short" } as const;

/** The workouts before this one. */
export function SessionSummaryHistory({ rows }: { rows: readonly SessionHistoryRow[] }) {
  const { t, locale } = useI18n();
  if (rows.length === 0) return null;
  const dates = dateFormatFor(locale, DAY);
  return (
    <View className="gap-8">
      <Eyebrow>{t("app.workout.summary.history")}</Eyebrow>
      <ListGroup className="bg-surface-2">
        {rows.map(({ id, name, date, tonnageKg }, index) => (
          <ListGroupRow key={id ?? index} className="min-h-48">
            <TextWithEnd
              className="gap-12"
              end={
                <Text tone="secondary" className="text-14">
                  {`${date ? dates.format(date) : "—"} · ${tonnageKg} ${t("plans.editor.kgUnit")}`}
                </Text>
              }
            >
              <Text numberOfLines={1} className="text-15">
                {localizedName(name, locale) || t("app.fitness.loggedWorkout")}
              </Text>
            </TextWithEnd>
          </ListGroupRow>
        ))}
      </ListGroup>
    </View>
  );
}
