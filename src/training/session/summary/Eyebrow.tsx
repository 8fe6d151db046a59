import { Text } from "@/ui/Text";
import type { TextTone } from "@/ui/text-tones";

/** The heading of a section of the summary. */
export const Eyebrow = ({ children, tone = "brand" }: { children: string; tone?: TextTone }) => (
  <Text
    tone={tone === "brand" ? "secondary" : tone}
    accessibilityRole="header"
    className="font-semibold text-13"
  >
    {children}
  </Text>
);
