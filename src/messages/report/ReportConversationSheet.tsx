import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { useClosesWithPage } from "@/frame/page/use-closes-with-page";
import { captureContext, useSubmitFeedback } from "@/hooks/feedback";
import { usePageForm } from "@/hooks/record-form";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/forms/Chip";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";
import { buildReportMessage, REPORT_REASONS, type ReportReason } from "./report-message";

interface ReportConversationSheetProps {
  open: boolean;
  onClose: () => void;
  conversationId: string | null | undefined;
  reportedName: string;
  isCompanyThread: boolean;
}

const DETAILS_MAX = 1000;
const NOTHING: { reason: ReportReason | null; details: string } = { reason: null, details: "" };

/** Reports a conversation to the platform's team. */
export function ReportConversationSheet(props: ReportConversationSheetProps) {
  const { shown, opening } = useRetainedValue(props.open);
  return shown && <ReportForm key={opening} {...props} />;
}

function ReportForm({
  open,
  onClose,
  conversationId,
  reportedName,
  isCompanyThread,
}: ReportConversationSheetProps) {
  const { t } = useI18n();
  const { fields, change, failed } = usePageForm(`report ${conversationId}`, null, NOTHING, open);
  const { reason, details } = fields;
  const {
    mutate: submit,
    isPending,
    isSuccess,
  } = useSubmitFeedback({
    onSuccess: () => void toast.success(t("app.messages.report.sent")),
    onError: (error) => {
      failed();
      toast.error(failureText(error, t("app.messages.report.failed")));
    },
  });
  useClosesWithPage({ open, onClose });

  const canSend = reason !== null && Boolean(conversationId) && !isPending;
  const submitReport = () => {
    if (!canSend || !reason || !conversationId) return;
    const threadKind = isCompanyThread ? "company" : "coach";
    const message = buildReportMessage({ reason, details, reportedName, threadKind, conversationId });
    submit({ kind: "other", message, ...captureContext() }, { onSuccess: onClose });
  };
  const placeholder = t("app.messages.report.detailsPlaceholder");
  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead
        title={t("app.messages.report.title", { name: reportedName })}
        onClose={onClose}
        isUnsaved={details.trim() !== "" && !isPending && !isSuccess}
      />
      <View className="gap-16">
        <Text tone="secondary">{t("app.messages.report.hint")}</Text>
        <View {...lockedWhile(isPending)} className="flex-row flex-wrap gap-8">
          {REPORT_REASONS.map((each) => (
            <Chip
              key={each}
              label={t(`app.messages.report.reasons.${each}`)}
              color={reason === each ? "primary" : "default"}
              selected={reason === each}
              onPress={() => change({ reason: each })}
            />
          ))}
        </View>
        <TextField
          value={details}
          onChangeText={(typed) => change({ details: typed })}
          disabled={isPending}
          multiline
          minRows={3}
          maxLength={DETAILS_MAX}
          placeholder={placeholder}
          accessibilityLabel={placeholder}
        />
        <View className="gap-8">
          <Button
            variant="contained"
            color="error"
            size="large"
            fullWidth
            disabled={!canSend}
            onPress={submitReport}
          >
            {t(isPending ? "loading" : "app.messages.report.submit")}
          </Button>
          <Button color="inherit" fullWidth onPress={onClose}>
            {t("cancel")}
          </Button>
        </View>
      </View>
    </Sheet>
  );
}
