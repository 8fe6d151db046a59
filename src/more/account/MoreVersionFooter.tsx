import { useEffect, useState } from "react";
import { View } from "react-native";
import { outboxCount } from "@/data/device/outbox";
import { useI18n } from "@/i18n/provider";
import { appBuild, appVersion } from "@/platform/device-info";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

const PRESSES_FOR_OUTBOX = 5;

function versionText(): string {
  const version = appVersion() ?? "";
  const build = appBuild();
  return build ? `${version} (${build})` : version;
}

/** The length of the outbox when this appeared. It isn't updated, so that it can be read out to support. */
function OutboxLine() {
  const { t } = useI18n();
  const [count, setCount] = useState(0);
  useEffect(() => {
    let isShown = true;
    outboxCount().then(
      (waiting) => isShown && setCount(waiting),
      () => undefined,
    );
    return () => {
      isShown = false;
    };
  }, []);
  return (
    <View className="rounded-12 border border-border px-16 py-10">
      <Text tone="secondary" className="text-13">
        {t("app.more.debug.outbox", { count })}
      </Text>
    </View>
  );
}

/** The app's version. Five presses reveal what support may ask for. */
export function MoreVersionFooter() {
  const { t } = useI18n();
  const [presses, setPresses] = useState(0);
  return (
    <View className="items-center gap-8">
      <Pressable
        countsEachTap
        pressScale="none"
        onPress={() => setPresses(presses + 1)}
        className="min-h-44 justify-center px-16"
      >
        <Text tone="disabled" className="text-12">
          {t("app.more.version", { version: versionText() })}
        </Text>
      </Pressable>
      {presses >= PRESSES_FOR_OUTBOX ? <OutboxLine /> : null}
    </View>
  );
}
