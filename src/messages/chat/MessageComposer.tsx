import { useRef } from "react";
import { type TextInput, type TextInputProps, View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { KEEP_FIELD_FOCUS, refocusAfterKeyPress, submitOnEnter } from "@/platform/keyboard/submit-key";
import { useBottomInset } from "@/ui/bottom-inset";
import { cn } from "@/ui/cn";
import { useFontScaledSize } from "@/ui/font-scaling";
import { IconButton } from "@/ui/IconButton";
import { TextField } from "@/ui/TextField";
import { inputTextStyleFor } from "@/ui/theme/type-scale";

export interface MessageComposerProps extends Pick<TextInputProps, "onFocus" | "onBlur"> {
  draft: string;
  onDraftChange: (draft: string) => void;
  onSubmit: () => void;
  placeholder: string;
  disabled?: boolean;
  /** If false, a draft can be written, but not sent yet. */
  canSubmit?: boolean;
  /** Adds the bottom safe-area inset. */
  bottomInset?: boolean;
}

const HIGHEST = 110;
/** The padding that a phone may add around a line. */
const LINE_PADDING = 4;

/** The field at the bottom of a chat. It grows with its text up to five lines. */
export function MessageComposer({
  draft,
  onDraftChange,
  onSubmit,
  placeholder,
  disabled = false,
  canSubmit = true,
  onFocus,
  onBlur,
  bottomInset = true,
}: MessageComposerProps) {
  const { t, locale } = useI18n();
  const edge = useBottomInset();
  const field = useRef<TextInput>(null);
  // An empty field has one line at most: a placeholder with a long name would make it higher.
  const { lineHeight } = inputTextStyleFor(locale);
  const oneLine = useFontScaledSize(lineHeight, lineHeight) + LINE_PADDING;
  const highest = useFontScaledSize(HIGHEST, HIGHEST);
  const canSend = draft.trim() !== "" && !disabled && canSubmit;
  const submit = () => {
    if (canSend) onSubmit();
  };
  return (
    <View
      className="flex-row items-end gap-8 border-m-divider border-t bg-m-paper px-12 pt-8"
      style={{ paddingBottom: 8 + (bottomInset ? edge : 0) }}
    >
      <TextField
        ref={field}
        value={draft}
        onChangeText={onDraftChange}
        onFocus={onFocus}
        onBlur={onBlur}
        multiline
        minInputHeight={22}
        maxInputHeight={draft === "" ? oneLine : highest}
        size="small"
        radius="rounded-[23px]"
        placeholder={placeholder}
        accessibilityLabel={placeholder}
        disabled={disabled}
        returnKeyType="send"
        autoComplete="off"
        className="min-w-0 flex-1"
        {...submitOnEnter(submit)}
      />
      {/* Keeps the focus in the field: browsers move it even to a disabled button, which this is after sending. */}
      <View {...KEEP_FIELD_FOCUS}>
        <IconButton
          n="ph-paper-plane-tilt"
          mirrorInRtl
          size={44}
          disabled={!canSend}
          pointerEvents={canSend ? "auto" : "none"}
          accessibilityLabel={t("app.messages.send")}
          onPress={(press) => {
            submit();
            refocusAfterKeyPress(press, field.current);
          }}
          className={cn("mb-1", canSend ? "bg-m-primary active:bg-m-primary-dark" : "bg-m-action")}
          iconClassName={canSend ? "text-m-on-primary" : "text-ink-3"}
        />
      </View>
    </View>
  );
}
