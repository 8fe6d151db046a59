import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { compressImageToDataUrl } from "@/data/device/image-compression";
import {
  captureContext,
  FEEDBACK_KINDS,
  FEEDBACK_MESSAGE_MAX,
  type FeedbackKind,
  useSubmitFeedback,
} from "@/hooks/feedback";
import { usePageForm } from "@/hooks/record-form";
import { useI18n } from "@/i18n/provider";
import { pickImageFromLibrary } from "@/platform/pictures/photo-picker";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/forms/Chip";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { ScreenshotPreview } from "./ScreenshotPreview";

export interface FeedbackFormProps {
  /** A screenshot from before the form covered the screen, as a data URL. */
  taken?: string;
  onDone: () => void;
  /** If the form is closed while a report is being sent, and that fails, the draft is restored at the next opening. */
  isOpen: boolean;
}

interface Draft {
  kind: FeedbackKind;
  text: string;
  /** Empty without one. */
  screenshot: string;
}

/** Sends feedback to the team behind the app. */
export function FeedbackForm({ taken = "", onDone, isOpen }: FeedbackFormProps) {
  const { t } = useI18n();
  const nothing: Draft = { kind: "bug", text: "", screenshot: taken };
  const { fields, change, failed } = usePageForm("feedback", null, nothing, isOpen);
  const { kind, text, screenshot } = fields;
  // A state, because the owner drops the picture while the form is still closing.
  const [hasTaken] = useState(taken !== "");
  const [isPreparing, setIsPreparing] = useState(false);
  const submit = useSubmitFeedback({
    onSuccess: () => toast.success(t("feedback.sent")),
    onError: (error) => {
      failed();
      toast.error(failureText(error, t("feedback.sendFailed")));
    },
  });
  useUnsaved(text.trim() !== "", submit.isPending);

  const attach = async () => {
    try {
      const picked = await pickImageFromLibrary();
      if (!picked) return;
      setIsPreparing(true);
      change({ screenshot: await compressImageToDataUrl(picked) });
    } catch {
      toast.error(t("feedback.attachFailed"));
    } finally {
      setIsPreparing(false);
    }
  };

  const message = text.trim().slice(0, FEEDBACK_MESSAGE_MAX);
  const send = () => {
    // Makes the picture part of the draft, so that it is restored along with the text.
    change({ screenshot });
    submit.mutate(
      { message, kind, ...(screenshot && { screenshotBase64: screenshot }), ...captureContext() },
      { onSuccess: onDone },
    );
  };

  return (
    <View {...lockedWhile(submit.isPending)} className="gap-16 pb-8">
      <Text tone="secondary" className="text-14">
        {t(hasTaken ? "feedback.hint" : "feedback.hintWithoutPicture")}
      </Text>
      <View className="flex-row flex-wrap gap-8">
        {FEEDBACK_KINDS.map((one) => (
          <Chip
            key={one}
            label={t(`feedback.kind.${one}`)}
            color={one === kind ? "primary" : "default"}
            selected={one === kind}
            onPress={() => change({ kind: one })}
          />
        ))}
      </View>
      <TextField
        label={t("feedback.messageLabel")}
        placeholder={t("feedback.messagePlaceholder")}
        value={text}
        onChangeText={(typed) => change({ text: typed })}
        disabled={submit.isPending}
        multiline
        minRows={5}
        maxLength={FEEDBACK_MESSAGE_MAX}
      />
      <View className="gap-8">
        <Text variant="label" tone="secondary">
          {t("feedback.screenshotLabel")}
        </Text>
        {screenshot ? (
          <ScreenshotPreview screenshot={screenshot} onRemove={() => change({ screenshot: "" })} />
        ) : (
          <Text tone="secondary" className="text-14">
            {t("feedback.noScreenshot")}
          </Text>
        )}
        <Button
          variant="outlined"
          size="small"
          startIcon="ph-image"
          loading={isPreparing}
          className="self-start rounded-full"
          onPress={() => void attach()}
        >
          {t(screenshot ? "feedback.replaceScreenshot" : "feedback.addScreenshot")}
        </Button>
      </View>
      <Button
        variant="contained"
        fullWidth
        className="rounded-full"
        disabled={!message || submit.isPending || isPreparing}
        onPress={send}
      >
        {t(submit.isPending ? "loading" : "feedback.send")}
      </Button>
    </View>
  );
}
