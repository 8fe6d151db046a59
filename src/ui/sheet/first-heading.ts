import { type RefCallback, useState } from "react";
import type { Text } from "react-native";
import { readFrom } from "@/platform/screen-reader";

/** Knows the headings of a sheet, so that a screen reader can begin at the first of them. */
function createHeadings() {
  const headings = new Set<Text>();
  const noteHeading: RefCallback<Text> = (text) => {
    if (text) headings.add(text);
    return () => void (text && headings.delete(text));
  };
  return { noteHeading, readFromFirst: () => readFrom([...headings][0] ?? null) };
}

export const useHeadings = () => useState(createHeadings)[0];
