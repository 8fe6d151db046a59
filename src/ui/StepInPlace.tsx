import { type ReactNode, useEffect, useState } from "react";
import { createHeadings } from "./sheet/first-heading";
import { SheetContext, useSheetContext } from "./sheet/SheetContext";

interface StepInPlaceProps {
  /** Names what is shown. */
  step: string | undefined;
  /** Something else has stood here before. */
  isNext?: boolean;
  children: ReactNode;
}

/** What changes in place: when another step has come, a screen reader goes on at the first heading in here. */
export function StepInPlace({ step, isNext, children }: StepInPlaceProps) {
  const place = useSheetContext();
  const [{ noteHeading, noteStep, forgetSteps }] = useState(() => createHeadings(isNext));
  // biome-ignore lint/correctness/useExhaustiveDependencies: tells of each new step
  useEffect(noteStep, [noteStep, step]);
  useEffect(() => forgetSteps, [forgetSteps]);
  return <SheetContext value={{ ...place, noteHeading }}>{children}</SheetContext>;
}
