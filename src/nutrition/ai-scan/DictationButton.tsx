import { useI18n } from "@/i18n/provider";
import { IconButton } from "@/ui/IconButton";
import type { SpeechDictation } from "./use-speech-dictation";

interface DictationButtonProps {
  dictation: SpeechDictation;
  disabled?: boolean;
}

/** Starts and stops the dictation at the end of a field. Renders nothing if the phone has no speech recognition. */
export function DictationButton({ dictation, disabled }: DictationButtonProps) {
  const { t } = useI18n();
  const { canListen, listening, startListening, stopListening } = dictation;
  if (!canListen) return null;
  return listening ? (
    <IconButton
      glyph="StopCircleOutlined"
      disabled={disabled}
      accessibilityLabel={t("app.searchSheet.scan.voiceStop")}
      onPress={stopListening}
      className="bg-danger"
      iconClassName="text-m-on-error"
    />
  ) : (
    <IconButton
      n="ph-microphone"
      disabled={disabled}
      accessibilityLabel={t("app.searchSheet.scan.voiceStart")}
      onPress={startListening}
      className="bg-brand"
      iconClassName="text-on-brand"
    />
  );
}
