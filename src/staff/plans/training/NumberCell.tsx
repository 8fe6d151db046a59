import { useRef, useState } from "react";
import { typedFigure } from "@/domain/numbers";
import type { Numeric } from "@/domain/records";
import { normalizeDecimalInput } from "@/i18n/digits";
import { useTypedSave } from "@/training/programs/use-typed-save";
import { cn } from "@/ui/cn";
import { EVEN_DIGITS } from "@/ui/even-digits";
import { PlainTextInput } from "@/ui/PlainTextInput";

/** Null for nothing, undefined for what is no number. */
function readNumber(text: string, decimal: boolean): number | null | undefined {
  const number = typedFigure(text);
  return decimal || !number ? number : Math.trunc(number);
}

interface Typed {
  text: string;
  /** What stood there. It shows again if its successor is refused. */
  instead: string;
  isSent: boolean;
}

/** For what happens to the record before the cell is left. */
export interface Typing {
  commit: () => void;
  forget: () => void;
}

interface NumberCellProps {
  /** Reps may be planned as a range: it stays until something else is typed. */
  value: Numeric | undefined;
  /** Names the value, wherever the cell stands. */
  name: string;
  /** Whether what it stands in has been removed, and all that is typed there with it. */
  isRemoved: () => boolean;
  /**
   * Hears a number, or null for an emptied cell. It ends when the number is stored, with false when it is refused, or
   * with null when there was no connection.
   */
  onCommit: (value: number | null) => Promise<unknown>;
  /** Hears of each letter. */
  onTyping: (typing: Typing) => void;
  placeholder?: string;
  decimal?: boolean;
  accessibilityLabel: string;
  readOnly?: boolean;
}

/** A number in a table. It is committed when the cell is left; what can't be read marks the cell and replaces nothing. */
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
  const { saveLater, saveNow, drop } = useTypedSave(null, name, isRemoved);
  if (typed?.isSent && typed.instead !== stored) setTyped(null);
  const isUnreadable =
    typed !== null && typed.text !== stored && readNumber(typed.text, decimal) === undefined;

  // Of two numbers that are on their way the older may be lost. It comes back in place of no newer one.
  const typings = useRef(0);
  const commit = async (text: string, typing: number) => {
    if (isRemoved()) return;
    if (text === stored) return setTyped(null);
    const number = readNumber(text, decimal);
    // It goes on waiting, so nobody hears "saved" while it stands there.
    if (number === undefined) throw new Error("No number");
    if (String(number ?? "") === stored) return setTyped(null);
    const sent = { text, instead: stored, isSent: true };
    setTyped(sent);
    const isStored = await onCommit(number);
    if (isStored === null) {
      // It stays for the next try, unless more has been typed since.
      if (typing === typings.current) setTyped({ ...sent, isSent: false });
      throw Object.assign(new Error("No connection"), { code: "OFFLINE" });
    }
    setTyped((now) => (now === sent ? null : now));
    return isStored;
  };
  const forget = () => {
    typings.current += 1;
    drop();
    setTyped(null);
  };
  const change = (input: string) => {
    const text = normalizeDecimalInput(input);
    setTyped({ text, instead: stored, isSent: false });
    typings.current += 1;
    const typing = typings.current;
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
      style={EVEN_DIGITS}
    />
  );
}
