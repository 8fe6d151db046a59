import type { ReactNode } from "react";
import { View } from "react-native";
import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor, numberFormatFor } from "@/domain/formatters";
import { enteredNumber, numberOrZero } from "@/domain/numbers";
import { asArray, localizedName } from "@/domain/replies";
import type { ClientPage } from "@/domain/staff/client-access";
import type { ClientToday, CoachClient } from "@/domain/staff/records";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { GroupedListGroup } from "@/ui/staff/grouped-list/GroupedListGroup";
import { Text } from "@/ui/Text";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { PAGE_TITLES } from "./client-pages";
import { SectionRow } from "./SectionRow";

type Section = Exclude<ClientPage, "home" | "permissions">;

const ICONS: Readonly<Record<Section, IconName>> = {
  overview: "ph-squares-four",
  training: "ph-barbell",
  nutrition: "ph-fork-knife",
  supplements: "ph-pill",
  progress: "ph-chart-line-up",
  messages: "ph-chat-circle-dots",
  bills: "ph-receipt",
  settings: "ph-gear-six",
};

const GROUPS: readonly (readonly Section[])[] = [
  ["overview"],
  ["training", "nutrition", "supplements"],
  ["progress", "messages", "bills"],
  ["settings"],
];

function FormerBanner({ client, action }: { client: CoachClient; action?: ReactNode }) {
  const { t, locale } = useI18n();
  const left = parseTimestamp(client.companyLeftAt);
  const date = left
    ? dateFormatFor(locale, { day: "numeric", month: "short", year: "numeric" }).format(left)
    : "—";
  return (
    <View className="flex-row flex-wrap items-center justify-end gap-12 rounded-16 bg-surface-2 p-14">
      <View className="min-w-200 flex-1 flex-row items-center gap-12">
        <Icon n="ph-clock-counter-clockwise" s={20} className="text-m-muted" />
        <Text className="min-w-0 flex-1 text-13">{t("company.clientDetail.formerBanner", { date })}</Text>
      </View>
      {action}
    </View>
  );
}

interface ClientHomePageProps {
  client: CoachClient;
  today: ClientToday | null;
  pages: readonly ClientPage[];
  isFormer: boolean;
  formerAction?: ReactNode;
  /** The client's day. */
  header: ReactNode;
  onOpen: (page: ClientPage) => void;
}

/** The first of a client's pages: their day, and links to all other pages. */
export function ClientHomePage({
  client,
  today,
  pages,
  isFormer,
  formerAction,
  header,
  onOpen,
}: ClientHomePageProps) {
  const { t, locale } = useI18n();
  const plans = useActivePlans(
    { clientId: client.id },
    { enabled: Boolean(client.id) && pages.includes("nutrition") },
  );
  // The header may grow when the day has loaded.
  const touches = usePointerEventsOnceSeen(today ? "loaded" : "");
  const planned = numberOrZero(today?.supplements?.planned);
  const weight = enteredNumber(today?.weightKg ?? null);
  const rate = client.complianceRate;
  const summaries: Partial<Record<Section, string | null>> = {
    overview: typeof rate === "number" ? `${rate}%` : null,
    nutrition: localizedName(asArray(plans.data)[0]?.name, locale),
    supplements: planned > 0 ? t("coach.clientHub.supplementsPerDay", { count: planned }) : null,
    progress:
      weight === null
        ? null
        : t("coach.clientHub.weightValue", {
            value: numberFormatFor(locale, { decimals: 1 }).format(weight),
          }),
  };
  // Bills of a present client belong to the settings.
  const isHere = (page: Section) => pages.includes(page) && (page !== "bills" || isFormer);
  return (
    <>
      {isFormer ? <FormerBanner client={client} action={formerAction} /> : null}
      {header}
      {GROUPS.map((group) => group.filter(isHere))
        .filter(({ length }) => length > 0)
        .map((group) => (
          <GroupedListGroup key={group[0]} pointerEvents={touches}>
            {group.map((page) => (
              <SectionRow
                key={page}
                icon={ICONS[page]}
                label={t(PAGE_TITLES[page])}
                summary={summaries[page]}
                onPress={() => onOpen(page)}
              />
            ))}
          </GroupedListGroup>
        ))}
    </>
  );
}
