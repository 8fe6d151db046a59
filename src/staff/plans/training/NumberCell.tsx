import { useRef, useState } from "react";
import { typedFigure } from "@/domain/numbers";
import type { Numeric } from "@/domain/records";
import { normalizeDecimalInput } from "@/i18n/digits";
import { useGuardedDelayedSave } from "@/training/programs/use-guarded-delayed-save";
import { cn } from "@/ui/cn";
import { PlainTextInput } from "@/ui/PlainTextInput";
import { TABULAR_NUMS } from "@/ui/tabular-nums";

/** Null for an empty text, undefined if it is no number. */
function readNumber(text: string, decimal: boolean): number | null | undefined {
  const number = typedFigure(text);
  return decimal || !number ? number : Math.trunc(number);
}

interface Typed {
  text: string;
  /**
   * The value that was stored while `text` was typed. If it changes after `text` was sent, the cell shows the stored
   * value again.
   */
  storedBefore: string;
  isSent: boolean;
}

/**
 * Lets the table save or drop text that isn't stored yet: its cell may still have the focus, or the text is unreadable.
 */
export interface Typing {
  commit: () => void;
  forget: () => void;
}

interface NumberCellProps {
  /** Reps may be planned as a range: it stays until something else is typed. */
  value: Numeric | undefined;
  /** Identifies the value for `useDelayedSave`, also after the cell was remounted. */
  name: string;
  /** Whether its set or exercise has been removed: then nothing is saved. */
  isRemoved: () => boolean;
  /**
   * Called with the number, or null for an emptied cell. Resolves once it is stored, with false if it was refused, with
   * null if there was no connection.
   */
  onCommit: (value: number | null) => Promise<unknown>;
  /** Called on every change of the text. */
  onTyping: (typing: Typing) => void;
  placeholder?: string;
  decimal?: boolean;
  accessibilityLabel: string;
  readOnly?: boolean;
}

/** A number in a table, committed on blur. Unreadable text marks the cell and isn't stored. */
export function NumberCell({
  value,
  name,
  isRemoved,
  onCommit,
  onTyping,
  placeholder,
  decimal = true,
  accessibilityLabel,
  readOnly = false,
}: NumberCellProps) {
  const stored = String(value ?? "");
  const [typed, setTyped] = useState<Typed | null>(null);
  const { saveLater, saveNow, drop } = useGuardedDelayedSave(null, name, isRemoved);
  if (typed?.isSent && typed.storedBefore !== stored) setTyped(null);
  const isUnreadable =
    typed !== null && typed.text !== stored && readNumber(typed.text, decimal) === undefined;

  // Counts changes of the text: after a failure, an older number must not replace a newer one.
  const typingCount = useRef(0);
  const commit = async (text: string, typing: number) => {
    if (isRemoved()) return;
    if (text === stored) return setTyped(null);
    const number = readNumber(text, decimal);
    // The text stays pending as a failed save, so that nothing reports "saved" while it is there.
    if (number === undefined) throw new Error("No number");
    if (String(number ?? "") === stored) return setTyped(null);
    const sent = { text, storedBefore: stored, isSent: true };
    setTyped(sent);
    const isStored = await onCommit(number);
    if (isStored === null) {
      // Keep the text for a retry, unless it has changed since.
      if (typing === typingCount.current) setTyped({ ...sent, isSent: false });
      throw Object.assign(new Error("No connection"), { code: "OFFLINE" });
    }
    setTyped((now) => (now === sent ? null : now));
    return isStored;
  };
  const forget = () => {
    typingCount.current += 1;
    drop();
    setTyped(null);
  };
  const change = (input: string) => {
    const text = normalizeDecimalInput(input);
    setTyped({ text, storedBefore: stored, isSent: false });
    typingCount.current += 1;
    const typing = typingCount.current;
    saveLater(() => commit(text, typing));
    onTyping({ commit: saveNow, forget });
  };
  return (
    <PlainTextInput
      accessibilityLabel={accessibilityLabel}
      aria-invalid={isUnreadable}
      value={typed?.text ?? stored}
      placeholder={placeholder}
      keyboardType={decimal ? "decimal-pad" : "number-pad"}
      editable={!readOnly}
      selectTextOnFocus
      onChangeText={change}
      onBlur={saveNow}
      className={cn(
        "min-h-44 min-w-0 flex-1 rounded-8 border bg-m-action text-center text-15",
        isUnreadable ? "border-m-error" : "border-transparent",
      )}
      style={TABULAR_NUMS}
    />
  );
}
