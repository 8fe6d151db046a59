import { reloadAppAsync } from "expo";
import { useLocalSearchParams, useRouter } from "expo-router";
import { type ReactNode, useLayoutEffect, useState } from "react";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { Button } from "../Button";
import { Text } from "../Text";
import { applyColorMode, isColorMode } from "../theme/color-mode";
import { StaffSurface } from "../theme/StaffSurface";
import { useAppTheme } from "../theme/ThemeProvider";
import { benchFor, benchNames } from "./benches";
import { BenchContext } from "./Case";

/** The URL's parameters, for example: /workbench/button?scheme=dark&lang=ar&accent=1e88e5&staff=1 */
type Settings = Partial<Record<"scheme" | "lang" | "accent" | "staff" | "case" | "bare", string>>;

const CHOICES = {
  scheme: [undefined, "light", "dark"],
  lang: ["en", "de", "ar"],
  accent: [undefined, "1e88e5", "ffd400", "3a0ca3"],
  staff: [undefined, "1"],
} as const;

type Choice = keyof typeof CHOICES;

function useSettings(settings: Settings) {
  const { locale, setLocale } = useI18n();
  const { setAccentOverride } = useAppTheme();
  const { scheme, lang, accent } = settings;

  useLayoutEffect(() => {
    if (isColorMode(scheme)) applyColorMode(scheme);
  }, [scheme]);
  useLayoutEffect(() => {
    setAccentOverride(accent ? `#${accent}` : null);
    return () => setAccentOverride(null);
  }, [accent, setAccentOverride]);
  useLayoutEffect(() => {
    if ((lang !== "en" && lang !== "de" && lang !== "ar") || lang === locale) return;
    // The layout direction belongs to the whole page, which has to be reloaded for it.
    if (setLocale(lang).needsRestart) reloadAppAsync();
  }, [lang, locale, setLocale]);
}

function Switches({ settings }: { settings: Settings }) {
  const router = useRouter();
  const next = (choice: Choice) => {
    const values: readonly (string | undefined)[] = CHOICES[choice];
    return values[(values.indexOf(settings[choice]) + 1) % values.length];
  };
  const caption = (choice: Choice) => `${choice} ${settings[choice] ?? "–"}`;
  return (
    <View className="flex-row flex-wrap border-border border-b bg-surface">
      {(Object.keys(CHOICES) as Choice[]).map((choice) => (
        <Button
          key={choice}
          size="small"
          color="inherit"
          onPress={() => router.setParams({ [choice]: next(choice) })}
        >
          {caption(choice)}
        </Button>
      ))}
    </View>
  );
}

function Calls({ calls }: { calls: readonly string[] }) {
  if (calls.length === 0) return null;
  return (
    <View testID="calls" className="border-border border-t bg-surface px-16 py-8">
      {calls.slice(-5).map((call, index) => (
        <Text key={index} variant="caption">
          {call}
        </Text>
      ))}
    </View>
  );
}

function Surface({ staff, children }: { staff: boolean; children: ReactNode }) {
  return staff ? <StaffSurface className="bg-m-bg">{children}</StaffSurface> : children;
}

function Contents() {
  const router = useRouter();
  return benchNames.map((name) => (
    <Button key={name} color="inherit" onPress={() => router.push(`/workbench/${name}`)}>
      {name}
    </Button>
  ));
}

/** Shows one component in all its states. A name without a page shows the list of pages. */
export default function Workbench() {
  const { component = "", ...settings } = useLocalSearchParams<Settings & { component: string }>();
  const insets = useSafeAreaInsets();
  const [calls, setCalls] = useState<readonly string[]>([]);
  const [bench] = useState(() => ({
    report: (call: string) => setCalls((earlier) => [...earlier, call]),
  }));
  useSettings(settings);
  const Page = benchFor(component) ?? Contents;

  return (
    <BenchContext value={{ ...bench, only: settings.case }}>
      <View className="flex-1 bg-bg" style={{ paddingTop: insets.top, paddingBottom: insets.bottom }}>
        {settings.bare ? null : <Switches settings={settings} />}
        <Surface staff={Boolean(settings.staff)}>
          <ScrollView className="flex-1" contentContainerClassName="px-16 pb-40">
            <Page />
          </ScrollView>
        </Surface>
        <Calls calls={calls} />
      </View>
    </BenchContext>
  );
}
