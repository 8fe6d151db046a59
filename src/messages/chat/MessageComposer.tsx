import { useRef } from "react";
import { type TextInput, type TextInputProps, View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { LEAVES_FOCUS, submittedByReturn, typeOnAfter } from "@/platform/submit-key";
import { cn } from "@/ui/cn";
import { useEdgeRoom } from "@/ui/edge-room";
import { IconButton } from "@/ui/IconButton";
import { useRoomForLetters } from "@/ui/room-for-letters";
import { TextField } from "@/ui/TextField";
import { inputTextStyleFor } from "@/ui/theme/type-scale";

export interface MessageComposerProps extends Pick<TextInputProps, "onFocus" | "onBlur"> {
  draft: string;
  onDraftChange: (draft: string) => void;
  onSubmit: () => void;
  placeholder: string;
  disabled?: boolean;
  /** Writing may begin before something can be sent. */
  canSubmit?: boolean;
  /** Keeps clear of the phone's lower edge. */
  bottomInset?: boolean;
}

const HIGHEST = 110;
/** Room that a phone may take around a line. */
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
  const edge = useEdgeRoom();
  const field = useRef<TextInput>(null);
  // With a long name in it, the placeholder would make the field high until the first letter.
  const { lineHeight } = inputTextStyleFor(locale);
  const oneLine = useRoomForLetters(lineHeight, lineHeight) + LINE_PADDING;
  const highest = useRoomForLetters(HIGHEST, HIGHEST);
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
        {...submittedByReturn(submit)}
      />
      {/* A browser takes the focus for a button that is off, as it is after a message was sent. */}
      <View {...LEAVES_FOCUS}>
        <IconButton
          n="ph-paper-plane-tilt"
          mirrorInRtl
          size={44}
          disabled={!canSend}
          pointerEvents={canSend ? "auto" : "none"}
          accessibilityLabel={t("app.messages.send")}
          onPress={(press) => {
            submit();
            typeOnAfter(press, field.current);
          }}
          className={cn("mb-1", canSend ? "bg-m-primary active:bg-m-primary-dark" : "bg-m-action")}
          iconClassName={canSend ? "text-m-on-primary" : "text-ink-3"}
        />
      </View>
    </View>
  );
}
