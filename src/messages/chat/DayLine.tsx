import { View } from "react-native";
import { readMoment, toIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { Message } from "@/domain/messages/records";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";

const DAY = { month: "long", day: "numeric" } as const;

/** The day on which a message begins another one than the message before it. */
export function newDayOf(message: Message, former: Message | undefined): Date | null {
  const [at, before] = [message, former].map((one) => readMoment(one?.createdAt));
  if (!at) return null;
  return before && toIsoDate(at) === toIsoDate(before) ? null : at;
}

/** Stands over the first message of each day: a bubble tells only the time. */
export function DayLine({ message, former }: { message: Message; former: Message | undefined }) {
  const { locale } = useI18n();
  const day = newDayOf(message, former);
  if (!day) return null;
  return (
    <View className="my-4 self-center rounded-full bg-m-action px-12 py-4">
      <Text tone="secondary" className="text-12">
        {dateFormatFor(locale, DAY).format(day)}
      </Text>
    </View>
  );
}
