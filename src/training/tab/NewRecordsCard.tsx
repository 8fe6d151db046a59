import { View } from "react-native";
import { PLUS_SIGN } from "@/domain/formatters";
import type { RecentRecord } from "@/domain/training/training-week";
import { formatKilograms } from "@/domain/training/workout-format";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { FigureText } from "@/ui/forms/FigureText";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";
import { RecordBar } from "./RecordBar";

interface NewRecordsCardProps {
  records: readonly RecentRecord[];
  /** The client has lifted weights before, so the text can't promise a first record. */
  hasLifted: boolean;
}

/** The heaviest lifts of the last days that beat all before them. */
export function NewRecordsCard({ records, hasLifted }: NewRecordsCardProps) {
  const { t } = useI18n();
  return (
    <Card className="gap-12 p-16">
      <Text variant="h6" accessibilityRole="header">
        {t("app.train.records.title")}
      </Text>
      {records.length === 0 ? (
        <Text variant="body-sm" tone="secondary">
          {t(hasLifted ? "app.train.records.none" : "app.train.records.empty")}
        </Text>
      ) : (
        <View className="gap-14">
          {records.map((record) => (
            <RecordRow key={record.exerciseId} record={record} />
          ))}
        </View>
      )}
    </Card>
  );
}

function RecordRow({ record }: { record: RecentRecord }) {
  const { t } = useI18n();
  const [weight, delta] = [formatKilograms(record.weightKg), formatKilograms(record.deltaKg)];
  const [lifted, gain] = [`${weight} ${t("common.kg")}`, PLUS_SIGN + delta];
  return (
    <View
      accessible
      accessibilityLabel={t("app.train.records.rowSpoken", { name: record.name, weight, delta })}
      className="gap-6"
    >
      <View className="flex-row">
        <TextWithEnd
          className="items-baseline gap-8"
          end={
            <>
              <FigureText size={14} lineHeight={20} className="text-ink">
                {lifted}
              </FigureText>
              <FigureText size={14} lineHeight={20} className="text-success-letters">
                {gain}
              </FigureText>
            </>
          }
        >
          <Text numberOfLines={2} className="font-medium text-15">
            {record.name}
          </Text>
        </TextWithEnd>
      </View>
      <RecordBar shareOfBest={record.shareOfBest} />
    </View>
  );
}
