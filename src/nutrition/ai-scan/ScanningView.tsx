import { useEffect, useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { CircularProgress } from "@/ui/CircularProgress";
import { cn } from "@/ui/cn";
import { PHONE_SIZED } from "@/ui/images/picture-size";
import { LinearProgress } from "@/ui/LinearProgress";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { MealPhoto } from "./MealPhoto";
import { ScanLine } from "./ScanLine";

const EXPECTED_SECONDS = 25;
/** The progress is only estimated, so the bar never reaches 100 %. */
const MOST_PERCENT = 95;

function useElapsedSeconds(): number {
  const [seconds, setSeconds] = useState(0);
  useEffect(() => {
    const start = now();
    const timer = setInterval(() => setSeconds(Math.floor((now() - start) / 1000)), 1000);
    return () => clearInterval(timer);
  }, []);
  return seconds;
}

const CORNERS = [
  "start-12 top-12 rounded-ss-8 border-s-3 border-t-3",
  "end-12 top-12 rounded-se-8 border-e-3 border-t-3",
  "start-12 bottom-12 rounded-es-8 border-s-3 border-b-3",
  "end-12 bottom-12 rounded-ee-8 border-e-3 border-b-3",
];

export function ScanningView({ previewUri }: { previewUri: string }) {
  const { t } = useI18n();
  const [height, setHeight] = useState(0);
  const overPicture = (
    <View
      pointerEvents="none"
      className="absolute inset-0 bg-brand/10"
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
    >
      {CORNERS.map((corner) => (
        <View key={corner} className={cn("absolute h-28 w-28 border-brand", corner)} />
      ))}
      {height > 0 ? <ScanLine height={height} /> : null}
    </View>
  );
  return (
    <View accessibilityLiveRegion="polite" className="items-center gap-12">
      {previewUri ? (
        <MealPhoto uri={previewUri}>{overPicture}</MealPhoto>
      ) : (
        <View
          className={cn(
            PHONE_SIZED,
            "aspect-4/3 items-center justify-center overflow-hidden rounded-16 bg-surface",
          )}
        >
          <CircularProgress size="large" />
          {overPicture}
        </View>
      )}
      <View className="flex-row items-center gap-8">
        <CircularProgress />
        <Text tone="secondary">{t("app.searchSheet.scan.scanning")}</Text>
      </View>
      <Elapsed />
    </View>
  );
}

/** A component of its own, so that only it re-renders each second. */
function Elapsed() {
  const { t } = useI18n();
  const elapsed = useElapsedSeconds();
  return (
    <>
      <LinearProgress
        value={Math.min(MOST_PERCENT, (elapsed / EXPECTED_SECONDS) * MOST_PERCENT)}
        className="max-w-240"
      />
      <Text variant="body-sm" tone="secondary" style={TABULAR_NUMS}>
        {t("app.searchSheet.scan.scanTimer", { elapsed, estimate: String(EXPECTED_SECONDS) })}
      </Text>
    </>
  );
}
