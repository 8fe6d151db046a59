import { View } from "react-native";
import {
  type ErrorReportEvent,
  errorReportText,
  errorRequest,
  errorTitle,
  errorUser,
} from "@/domain/staff/console-reports";
import { translatedOr } from "@/domain/staff/console-texts";
import { formatRelativeTime } from "@/domain/staff/formats";
import { useI18n } from "@/i18n/provider";
import { PlatformText } from "@/platform/text/platform-text";
import { Icon } from "@/ui/Icon";
import { AdminButton } from "@/ui/staff/AdminButton";
import type { StatusTone } from "@/ui/staff/lists/StatusPill";
import { Text } from "@/ui/Text";
import { DetailGrid } from "./DetailGrid";
import { asPath, PlainPill, ReportCard, writtenMoment } from "./ReportCard";

/** Where a fault was caught, in the order of the filter. */
export const ERROR_SOURCES = ["api", "client", "boundary", "unhandled", "request"] as const;
export type ErrorSource = (typeof ERROR_SOURCES)[number];

const TONES: Readonly<Record<string, StatusTone | undefined>> = {
  api: "red",
  boundary: "green",
  request: "amber",
};

/** A stack trace is code: it has a face of its own, and reads from left to right. */
const CODE = {
  fontFamily: "monospace",
  fontSize: 12,
  lineHeight: 17,
  direction: "ltr",
  textAlign: "left",
} as const;

interface ErrorReportProps {
  report: ErrorReportEvent;
  isOpen: boolean;
  onToggle: () => void;
  isResolving: boolean;
  onResolve: (resolved: boolean) => void;
  isCopied: boolean;
  onCopy: (text: string) => void;
}

type DetailsProps = Omit<ErrorReportProps, "isOpen" | "onToggle">;

function Details({ report, isResolving, onResolve, isCopied, onCopy }: DetailsProps) {
  const { t, locale } = useI18n();
  const { firstSeenAt, lastSeenAt, resolvedAt, stack, userAgent } = report;
  return (
    <>
      <DetailGrid
        items={[
          { label: t("sa.errors.firstSeen"), value: writtenMoment(firstSeenAt, locale) },
          { label: t("sa.errors.lastSeen"), value: writtenMoment(lastSeenAt, locale) },
          { label: t("sa.errors.user"), value: asPath(errorUser(report)) },
          { label: t("sa.errors.method"), value: asPath(errorRequest(report)) },
        ]}
      />
      {stack ? (
        <View className="rounded-12 bg-m-action p-10">
          <PlatformText selectable className="text-m-text" style={CODE}>
            {stack}
          </PlatformText>
        </View>
      ) : (
        <Text tone="secondary" className="text-12">
          {t("sa.errors.noStack")}
        </Text>
      )}
      {userAgent ? (
        <Text tone="secondary" selectable className="text-12">
          {asPath(userAgent)}
        </Text>
      ) : null}
      <View className="flex-row flex-wrap gap-8">
        <AdminButton size="sm" disabled={isResolving} onPress={() => onResolve(!resolvedAt)}>
          {t(resolvedAt ? "sa.errors.reopen" : "sa.errors.markResolved")}
        </AdminButton>
        <AdminButton size="sm" onPress={() => onCopy(errorReportText(report))}>
          {t(isCopied ? "sa.errors.copied" : "sa.errors.copy")}
        </AdminButton>
      </View>
    </>
  );
}

/** One fault of the app or the server. */
export function ErrorReport({ isOpen, onToggle, ...details }: ErrorReportProps) {
  const { t, locale } = useI18n();
  const { source, route, statusCode, lastSeenAt, occurrences, resolvedAt } = details.report;
  const place = asPath([route || "—", statusCode].filter(Boolean).join(" · "));
  return (
    <ReportCard
      isOpen={isOpen}
      onToggle={onToggle}
      kind={translatedOr(t, `sa.errors.source.${source}`, source)}
      tone={TONES[source]}
      title={errorTitle(details.report)}
      titleLines={isOpen ? undefined : 1}
      meta={`${place} · ${formatRelativeTime(lastSeenAt, locale, t)}`}
      trailing={
        <>
          <PlainPill label={`×${occurrences}`} />
          {resolvedAt ? <Icon n="ph-check-circle" s={16} className="text-brand-text" /> : null}
        </>
      }
    >
      <Details {...details} />
    </ReportCard>
  );
}
