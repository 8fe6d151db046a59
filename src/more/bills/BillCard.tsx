import { View } from "react-native";
import { type ClientBill, clientBillStatusKey, formattedAmount, isBillOpen } from "@/domain/bills";
import { parseDayKey, parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";

const DAY = { day: "numeric", month: "short", year: "numeric" } as const;

interface BillCardProps {
  bill: ClientBill;
  onPress: () => void;
}

export function BillCard({ bill, onPress }: BillCardProps) {
  const { t, locale } = useI18n();
  // `dueDate` is a calendar day, the same in every time zone; `issuedAt` is a moment.
  const moment = parseTimestamp(parseDayKey(bill.dueDate) ?? bill.issuedAt);
  const date = moment ? dateFormatFor(locale, DAY).format(moment) : "";
  const amount = formattedAmount(bill.amount, bill.currency, locale, String);
  const status = t(clientBillStatusKey(bill));
  return (
    <Pressable
      accessibilityLabel={bill.title ?? undefined}
      accessibilityValue={spokenValue(date, amount, status)}
      onPress={onPress}
      className="flex-row items-center gap-12 rounded-16 bg-surface-2 p-16"
    >
      <TextWithEnd
        className="gap-12"
        end={
          <View className="items-end gap-2">
            <Text className="font-semibold text-15">{amount}</Text>
            <Text
              tone="inherit"
              className={`text-13 ${isBillOpen(bill) ? "font-medium text-brand-text" : "text-ink-2"}`}
            >
              {status}
            </Text>
          </View>
        }
      >
        <Text numberOfLines={2} className="font-medium text-15">
          {bill.title}
        </Text>
        <Text tone="secondary" numberOfLines={1} className="text-13">
          {date}
        </Text>
      </TextWithEnd>
      <Icon n="ph-caret-right" s={16} className="text-chevron" mirrorInRtl />
    </Pressable>
  );
}
