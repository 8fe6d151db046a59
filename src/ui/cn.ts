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

/** Joins classes; of two that set the same thing the later one stays. */
export const cn = (...inputs: ClassInput[]): string => merge(join(inputs));

/**
 * A component's own corners, unless its caller brings some: two radius classes side by side would be settled
 * by their order in the stylesheet.
 */
export const ownRadius = (radius: string, className?: string): string =>
  className && /(^|\s)rounded(-|\s|$)/.test(className) ? "" : radius;
