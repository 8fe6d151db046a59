import { useEffect, useEffectEvent, useRef, useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { CircularProgress } from "@/ui/CircularProgress";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { DictationButton } from "./DictationButton";
import { DictationError } from "./DictationError";
import { useSpeechDictation } from "./use-speech-dictation";
import { VoiceMicButton } from "./VoiceMicButton";

export const MAX_TEXT_LENGTH = 500;
const BEFORE_LISTENING_MS = 350;

export interface FoodTextComposerProps {
  /** "voice" puts the microphone first; "inline" is a field among others. */
  layout?: "voice" | "inline";
  /** The text is being analysed. */
  busy?: boolean;
  /** Starts the dictation without a tap, once. */
  autoListen?: boolean;
  onAutoListenStarted?: () => void;
  onSubmit?: (text: string) => void;
}

/** Starts the dictation shortly after the field appears, unless text was entered by then. */
function useAutoListen(isWanted: boolean, hasText: boolean, listen: () => void) {
  const isDone = useRef(false);
  const start = useEffectEvent(listen);
  useEffect(() => {
    if (!isWanted || hasText || isDone.current) return;
    isDone.current = true;
    const timer = setTimeout(() => start(), BEFORE_LISTENING_MS);
    return () => clearTimeout(timer);
  }, [isWanted, hasText]);
}

/** A field for describing a meal, typed or dictated. */
export function FoodTextComposer({
  layout = "inline",
  busy = false,
  autoListen = false,
  onAutoListenStarted,
  onSubmit,
}: FoodTextComposerProps) {
  const { t, locale } = useI18n();
  const [text, setText] = useState("");
  const dictation = useSpeechDictation({
    text,
    onTextChange: setText,
    locale,
    maxLength: MAX_TEXT_LENGTH,
    disabled: busy,
  });
  const { canListen, listening, voiceFailed, startListening, stopListening } = dictation;
  useAutoListen(autoListen && canListen, text !== "", () => {
    onAutoListenStarted?.();
    void startListening();
  });

  const isVoice = layout === "voice";
  const isEmpty = text.trim() === "";
  useUnsaved(!isEmpty);
  const submit = () => {
    if (isEmpty || busy) return;
    // Ends the dictation: its last words would otherwise arrive after the text was sent.
    dictation.type(text);
    onSubmit?.(text.trim());
  };

  const listeningText = t("app.searchSheet.scan.voiceListening");
  const title = t("mobile.foodLog.scan.describeTitle");
  return (
    <View className={isVoice ? "items-center gap-16" : "gap-12"}>
      {isVoice && canListen ? (
        <View className="items-center gap-4">
          <VoiceMicButton
            listening={listening}
            disabled={busy}
            label={t(listening ? "app.searchSheet.scan.voiceStop" : "app.searchSheet.scan.voiceStart")}
            onPress={listening ? stopListening : startListening}
          />
          <Text tone="secondary" accessibilityLiveRegion="polite" className="text-center">
            {listening ? listeningText : t("mobile.foodLog.voice.tapToSpeak")}
          </Text>
        </View>
      ) : null}
      {isVoice ? null : <Text className="font-bold text-16">{title}</Text>}
      <TextField
        multiline
        value={text}
        onChangeText={dictation.type}
        maxLength={MAX_TEXT_LENGTH}
        disabled={busy}
        accessibilityLabel={title}
        placeholder={!isVoice && listening ? listeningText : t("app.searchSheet.scan.describePlaceholder")}
        returnKeyType="send"
        submitBehavior="submit"
        onSubmitEditing={submit}
        inputClassName={isVoice ? "text-center" : undefined}
        endAdornment={
          !isVoice && canListen ? <DictationButton dictation={dictation} disabled={busy} /> : undefined
        }
      />
      {voiceFailed ? <DictationError /> : null}
      {isEmpty && !busy ? null : (
        <Button
          variant="contained"
          size="large"
          fullWidth
          disabled={busy || isEmpty}
          startIcon={busy ? <CircularProgress /> : undefined}
          onPress={submit}
        >
          {t(busy ? "app.searchSheet.scan.describeSearching" : "app.searchSheet.scan.describeSend")}
        </Button>
      )}
    </View>
  );
}
