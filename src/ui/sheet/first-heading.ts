import { type RefCallback, useState } from "react";
import type { PlatformText } from "@/platform/even-letters";
import { readFrom } from "@/platform/screen-reader";

/** Knows the headings of a sheet, so that a screen reader can begin at the first of them. */
function createHeadings() {
  const headings = new Set<PlatformText>();
  const noteHeading: RefCallback<PlatformText> = (text) => {
    if (text) headings.add(text);
    return () => void (text && headings.delete(text));
  };
  return { noteHeading, readFromFirst: () => readFrom([...headings][0] ?? null) };
}

export const useHeadings = () => useState(createHeadings)[0];
