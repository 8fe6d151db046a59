/// <reference types="expo/types/metro-require" />
import type { ComponentType } from "react";

// Every `<name>.bench.tsx` of the app is a page: /workbench/<name>.
const files = require.context("../..", true, /\.bench\.tsx$/);

const nameOf = (file: string) => file.replace(/^.*\//, "").replace(".bench.tsx", "");

const fileByName = new Map(files.keys().map((file) => [nameOf(file), file]));

export const benchNames = [...fileByName.keys()].sort();

export function benchFor(name: string): ComponentType | undefined {
  const file = fileByName.get(name);
  return file === undefined ? undefined : files<{ default: ComponentType }>(file).default;
}
