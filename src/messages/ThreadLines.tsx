import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { useToday } from "@/platform/today";
import { Text } from "@/ui/Text";
import { lastTimeOf } from "./chat/message-time";

const TO_START = { textAlign: ALIGN_TO_START };

interface ThreadLinesProps {
  name: string;
  lastAt: unknown;
  preview: string;
  unread: number;
}

/** A conversation in a list: its name, the last message with its time, and the number of new ones. */
export function ThreadLines({ name, lastAt, preview, unread }: ThreadLinesProps) {
  const { locale } = useI18n();
  const today = useToday();
  return (
    <View className="min-w-0 flex-1 gap-2">
      <View className="flex-row items-center gap-8">
        <Text numberOfLines={1} className="min-w-0 flex-1 font-semibold text-16" style={TO_START}>
          {name}
        </Text>
        <Text tone="secondary" className="text-12">
          {lastTimeOf(lastAt, locale, today)}
        </Text>
      </View>
      <View className="flex-row items-center gap-8">
        <Text tone="secondary" numberOfLines={1} className="min-w-0 flex-1 text-14">
          {preview}
        </Text>
        {unread > 0 ? (
          <View className="min-h-20 min-w-20 items-center justify-center rounded-full bg-m-primary px-6">
            <Text tone="inherit" className="font-semibold text-12 text-m-on-primary">
              {unread}
            </Text>
          </View>
        ) : null}
      </View>
    </View>
  );
}
