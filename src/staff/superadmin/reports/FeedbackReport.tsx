import { View } from "react-native";
import type { ReceivedFeedback } from "@/domain/staff/console-reports";
import { translatedOr } from "@/domain/staff/console-texts";
import { factsOnOneLine } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { openInAppBrowser } from "@/platform/in-app-browser";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { AppImage } from "@/ui/images/AppImage";
import { mediaCache } from "@/ui/images/media-cache";
import { Pressable } from "@/ui/Pressable";
import { AdminButton } from "@/ui/staff/AdminButton";
import type { StatusTone } from "@/ui/staff/lists/StatusPill";
import { Text } from "@/ui/Text";
import { DetailGrid } from "./DetailGrid";
import { asPath, PlainPill, ReportCard, writtenMoment } from "./ReportCard";

const TONES: Readonly<Record<string, StatusTone | undefined>> = { bug: "red", idea: "green" };
const PICTURE = 320;

interface FeedbackReportProps {
  report: ReceivedFeedback;
  isOpen: boolean;
  onToggle: () => void;
  /** The question before it is deleted. */
  isConfirming: boolean;
  onConfirming: (confirming: boolean) => void;
  isDeleting: boolean;
  onDelete: () => void;
}

const roleLabel = (role: string | null | undefined, t: Translate) =>
  role ? translatedOr(t, `adminx.${role}`, role) : "—";

function Screenshot({ report: { screenshotUrl, hasScreenshot } }: Pick<FeedbackReportProps, "report">) {
  const { t } = useI18n();
  if (screenshotUrl)
    return (
      <Pressable
        pressScale="none"
        accessibilityRole="imagebutton"
        accessibilityLabel={t("sa.feedback.screenshotAlt")}
        onPress={() => openInAppBrowser(mediaCache().resolveMediaUrl(screenshotUrl))}
        className="max-w-full self-start overflow-hidden rounded-12 border border-m-divider bg-m-action"
      >
        <AppImage src={screenshotUrl} width={PICTURE} height={PICTURE} contentFit="contain" />
      </Pressable>
    );
  return hasScreenshot ? (
    <Text tone="secondary" className="text-12">
      {t("sa.feedback.screenshotUnavailable")}
    </Text>
  ) : null;
}

type ClosingProps = Pick<FeedbackReportProps, "isConfirming" | "onConfirming" | "isDeleting" | "onDelete">;

function Closing({ isConfirming, onConfirming, isDeleting, onDelete }: ClosingProps) {
  const { t } = useI18n();
  if (!isConfirming)
    return (
      <AdminButton size="sm" className="self-start" onPress={() => onConfirming(true)}>
        {t("sa.feedback.markDone")}
      </AdminButton>
    );
  return (
    <View className="gap-8">
      <Text className="text-12">{t("sa.feedback.confirmBody")}</Text>
      <View className="flex-row gap-8">
        <AdminButton size="sm" className="flex-1" onPress={() => onConfirming(false)}>
          {t("cancel")}
        </AdminButton>
        <AdminButton variant="primary" size="sm" className="flex-1" disabled={isDeleting} onPress={onDelete}>
          {t("sa.feedback.confirmDone")}
        </AdminButton>
      </View>
    </View>
  );
}

/** One report by a user. */
export function FeedbackReport({ report, isOpen, onToggle, ...closing }: FeedbackReportProps) {
  const { t, locale } = useI18n();
  const { kind, message, route, user, role, userId, userAgent } = report;
  const sender = user?.name || user?.username || user?.email || "—";
  return (
    <ReportCard
      isOpen={isOpen}
      onToggle={onToggle}
      kind={translatedOr(t, `feedback.kind.${kind}`, kind)}
      tone={TONES[kind]}
      title={message}
      titleLines={2}
      meta={factsOnOneLine([
        sender,
        roleLabel(role, t),
        route || "—",
        writtenMoment(report.createdAt, locale),
      ])}
      trailing={report.hasScreenshot ? <PlainPill label={t("sa.feedback.hasScreenshot")} /> : null}
    >
      <Text selectable className="text-13" style={{ textAlign: ALIGN_TO_START }}>
        {message}
      </Text>
      <Screenshot report={report} />
      <DetailGrid
        items={[
          { label: t("sa.feedback.route"), value: asPath(route || "—") },
          { label: t("sa.feedback.viewport"), value: asPath(report.viewport || "—") },
          { label: t("sa.feedback.localeLabel"), value: report.locale || "—" },
          { label: t("sa.errors.user"), value: `${roleLabel(role, t)} · ${userId ?? "—"}` },
        ]}
      />
      {userAgent ? (
        <Text tone="secondary" selectable className="text-12">
          {asPath(userAgent)}
        </Text>
      ) : null}
      <Closing {...closing} />
    </ReportCard>
  );
}
