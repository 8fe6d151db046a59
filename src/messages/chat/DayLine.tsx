import { View } from "react-native";
import { readMoment, toIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { Message } from "@/domain/messages/records";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Text } from "@/ui/Text";

const DAY = { month: "long", day: "numeric" } as const;

const dayText = (day: Date, language: string) => dateFormatFor(language, DAY).format(day);

/** The day of a message that isn't of today, for those who hear it. */
export function earlierDayOf({ createdAt }: Message, language: string, today: DayKey): string | null {
  const at = readMoment(createdAt);
  return at && toIsoDate(at) !== today ? dayText(at, language) : null;
}

/** The day on which a message begins another one than the message before it. */
export function newDayOf(message: Message, former: Message | undefined): Date | null {
  const [at, before] = [message, former].map((one) => readMoment(one?.createdAt));
  if (!at) return null;
  return before && toIsoDate(at) === toIsoDate(before) ? null : at;
}

/**
 * Stands over the first message of each day: a bubble tells only the time. A screen reader goes through the thread from
 * its newest message back, and would come by here when the day is over: each message says its own.
 */
export function DayLine({ message, former }: { message: Message; former: Message | undefined }) {
  const { locale } = useI18n();
  const day = newDayOf(message, former);
  if (!day) return null;
  return (
    <View aria-hidden className="my-4 self-center rounded-full bg-m-action px-12 py-4">
      <Text tone="secondary" className="text-12">
        {dayText(day, locale)}
      </Text>
    </View>
  );
}
