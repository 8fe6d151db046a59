import type { LayoutChangeEvent, TextProps } from "react-native";

/** Browsers report no lines, so they are derived from the position of each letter. */
function linesOf(element: Element): string[] {
  const lines: string[] = [];
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  let height: number | undefined;
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    const text = node.textContent ?? "";
    for (let at = 0; at < text.length; at++) {
      range.setStart(node, at);
      range.setEnd(node, at + 1);
      const top = range.getClientRects()[0]?.top;
      if (height === undefined || (top !== undefined && Math.abs(top - height) > 1)) lines.push("");
      height = top ?? height;
      lines[lines.length - 1] += text.charAt(at);
    }
  }
  return lines;
}

export const reportingLines = (
  onLines: (lines: string[]) => void,
): Pick<TextProps, "onTextLayout" | "onLayout"> => ({
  onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
    const { target } = nativeEvent as unknown as { target?: Element };
    if (target) onLines(linesOf(target));
  },
});
