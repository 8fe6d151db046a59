import { openLink } from "@/platform/open-link";
import { Text, type TextProps } from "../Text";
import { type MarkupNode, parseMarkup } from "./markup";

type RunStyle = Pick<TextProps, "variant"> & { bold: boolean };

const BOLD = new Set(["b", "strong"]);
const ITALIC = new Set(["i", "em"]);

// Each nested text sets its own font instead of inheriting it, so bold has to be passed down.
function drawNode(node: MarkupNode, index: number, outer: RunStyle) {
  if (typeof node === "string") return node;
  const { tag, href, children } = node;
  const style = { ...outer, bold: outer.bold || BOLD.has(tag) };
  const isLink = tag === "a";
  return (
    <Text
      key={index}
      variant={outer.variant}
      tone={isLink ? "brand" : "inherit"}
      accessibilityRole={href ? "link" : undefined}
      onPress={href ? () => openLink(href) : undefined}
      className={[style.bold && "font-bold", ITALIC.has(tag) && "italic", isLink && "underline"]
        .filter(Boolean)
        .join(" ")}
    >
      {children.map((child, position) => drawNode(child, position, style))}
    </Text>
  );
}

export interface RichTextProps extends Pick<TextProps, "tone" | "variant" | "className"> {
  /** Text with a few tags: bold, italic, links and line breaks. */
  html?: string | null;
}

export function RichText({ html, tone, variant = "body2", className }: RichTextProps) {
  return (
    <Text tone={tone} variant={variant} className={className}>
      {parseMarkup(html ?? "").map((node, index) => drawNode(node, index, { variant, bold: false }))}
    </Text>
  );
}
