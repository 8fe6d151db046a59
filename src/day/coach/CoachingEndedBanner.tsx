import { View } from "react-native";
import type { CurrentUser } from "@/domain/records";
import { useCurrentUser } from "@/hooks/me";
import { useI18n } from "@/i18n/provider";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { createValueStore } from "@/platform/value-store";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";

interface EndedCoaching {
  id: string;
  endedAt: string;
  coachName?: string | null;
}
type Client = CurrentUser & { endedCoaching?: EndedCoaching | null };

const SEEN = "1";
// Includes the date, because the same coaching may end a second time.
const markerOf = ({ id, endedAt }: EndedCoaching) => `korvane.coachingEndedSeen.${id}.${endedAt}`;

/** Dismissed in this run, in case the device can't store the marker. */
const dismissed = createValueStore<readonly string[]>([]);

/** Tells a client once that the coaching has ended, and that nothing is lost by it. */
export function CoachingEndedBanner() {
  const { t } = useI18n();
  const client: Client | null = useCurrentUser();
  const dismissedMarkers = dismissed.useValue();
  const ended = client?.endedCoaching;
  if (!ended) return null;
  const marker = markerOf(ended);
  if (dismissedMarkers.includes(marker) || readDeviceItem(marker) === SEEN) return null;

  const dismiss = () => {
    writeDeviceItem(marker, SEEN);
    dismissed.set([...dismissedMarkers, marker]);
  };
  return (
    <Card className="mb-12 flex-row gap-12 p-16">
      <Icon n="ph-smiley" s={24} className="text-brand-text" />
      <View className="min-w-0 flex-1 items-start gap-6">
        <View className="pe-28">
          <Text className="font-semibold text-16">
            {t("app.day.coachingEnded.title", { name: ended.coachName ?? "" })}
          </Text>
        </View>
        <Text tone="secondary" className="text-14">
          {t("app.day.coachingEnded.body")}
        </Text>
        <Button size="small" variant="tonal" onPress={dismiss} className="mt-4">
          {t("app.day.coachingEnded.gotIt")}
        </Button>
      </View>
      <IconButton
        n="ph-x"
        s={18}
        size={36}
        isAlone
        accessibilityLabel={t("common.close")}
        onPress={dismiss}
        className="absolute end-8 top-8"
      />
    </Card>
  );
}
