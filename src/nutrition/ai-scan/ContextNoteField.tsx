import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { DictationButton } from "./DictationButton";
import { DictationError } from "./DictationError";
import { MAX_SCAN_NOTE_LENGTH } from "./use-hybrid-scan";
import { useSpeechDictation } from "./use-speech-dictation";

interface ContextNoteFieldProps {
  note: string;
  onNoteChange: (note: string) => void;
  disabled: boolean;
}

/** A note on what a photo can't show, typed or dictated. */
export function ContextNoteField({ note, onNoteChange, disabled }: ContextNoteFieldProps) {
  const { t, locale } = useI18n();
  const dictation = useSpeechDictation({
    text: note,
    onTextChange: onNoteChange,
    locale,
    maxLength: MAX_SCAN_NOTE_LENGTH,
    disabled,
  });
  const title = t("mobile.hybridScan.noteTitle");
  return (
    <View className="gap-8">
      <View className="gap-4">
        <Text className="font-bold text-16">{title}</Text>
        <Text variant="body-sm" tone="secondary">
          {t("mobile.hybridScan.noteHint")}
        </Text>
      </View>
      <TextField
        multiline
        value={note}
        onChangeText={dictation.type}
        maxLength={MAX_SCAN_NOTE_LENGTH}
        disabled={disabled}
        accessibilityLabel={title}
        placeholder={t(
          dictation.listening ? "app.searchSheet.scan.voiceListening" : "mobile.hybridScan.notePlaceholder",
        )}
        endAdornment={
          dictation.canListen ? <DictationButton dictation={dictation} disabled={disabled} /> : undefined
        }
      />
      {dictation.voiceFailed ? <DictationError /> : null}
    </View>
  );
}
