import { type ReactNode, useEffect, useState } from "react";
import { createHeadings } from "./sheet/first-heading";
import { SheetContext, useSheetContext } from "./sheet/SheetContext";

interface StepInPlaceProps {
  /** Identifies the current content. */
  step: string | undefined;
  /** The first step replaces other content, so it is read out, too. */
  isNext?: boolean;
  children: ReactNode;
}

/** For content that is replaced in place: moves the screen reader to the first heading of each new step. */
export function StepInPlace({ step, isNext, children }: StepInPlaceProps) {
  const place = useSheetContext();
  const [{ noteHeading, noteStep, forgetSteps }] = useState(() => createHeadings(isNext));
  // biome-ignore lint/correctness/useExhaustiveDependencies: has to run for each new step
  useEffect(noteStep, [noteStep, step]);
  useEffect(() => forgetSteps, [forgetSteps]);
  return <SheetContext value={{ ...place, noteHeading }}>{children}</SheetContext>;
}
