import { View } from "react-native";
import { parseTimestamp, toIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { Message } from "@/domain/messages/records";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Text } from "@/ui/Text";

const DAY = { month: "long", day: "numeric" } as const;

const dayText = (day: Date, language: string) => dateFormatFor(language, DAY).format(day);

/** The day of an older message, for screen readers. */
export function earlierDayOf({ createdAt }: Message, language: string, today: DayKey): string | null {
  const at = parseTimestamp(createdAt);
  return at && toIsoDate(at) !== today ? dayText(at, language) : null;
}

/** The day of a message, unless the message before it is of the same day. */
export function newDayOf(message: Message, former: Message | undefined): Date | null {
  const [at, before] = [message, former].map((one) => parseTimestamp(one?.createdAt));
  if (!at) return null;
  return before && toIsoDate(at) === toIsoDate(before) ? null : at;
}

/**
 * The date above the first message of each day, because a bubble shows only the time. Hidden from screen readers, which
 * read the thread from the newest message back, and would reach the date after its messages: they get it with each
 * older message.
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
