import { extendTailwindMerge } from "tailwind-merge";

export type ClassInput =
  | string
  | number
  | false
  | null
  | undefined
  | readonly ClassInput[]
  | { readonly [className: string]: unknown };

const merge = extendTailwindMerge<"face">({
  cacheSize: 4000,
  extend: {
    classGroups: {
      // Sizes are plain numbers here; without this "text-14" would count as a colour.
      "font-size": [{ text: [(value: string) => /^\d+(\.\d+)?$/.test(value)] }],
      face: [{ font: ["sans", "light", "normal", "medium", "semibold", "bold", "extrabold"] }],
    },
  },
});

function join(input: ClassInput): string {
  if (!input) return "";
  if (typeof input === "string") return input;
  if (typeof input === "number") return String(input);
  const pieces = Array.isArray(input)
    ? input.map(join)
    : Object.entries(input).map(([name, wanted]) => (wanted ? name : ""));
  return pieces.filter(Boolean).join(" ");
}

/** Joins classes; of conflicting ones the last wins. */
export const cn = (...inputs: ClassInput[]): string => merge(join(inputs));

/**
 * A component's default radius, unless its caller passes one: between two radius classes, the order in the stylesheet
 * would decide.
 */
export const defaultRadius = (radius: string, className?: string): string =>
  className && /(^|\s)rounded(-|\s|$)/.test(className) ? "" : radius;
