export interface MarkupElement {
  readonly tag: string;
  readonly href?: string;
  readonly children: MarkupNode[];
}

export type MarkupNode = string | MarkupElement;

// "br" stands before "b", or a line break would be read as bold.
const TAG = /<(\/?)(strong|span|em|br|b|i|a)([^>]*)>/gi;
const HREF = /href=["']([^"']+)["']/;

const ENTITIES = [
  [/&nbsp;/g, " "],
  [/&amp;/g, "&"],
  [/&lt;/g, "<"],
  [/&gt;/g, ">"],
  [/&quot;/g, '"'],
  [/&#39;/g, "'"],
] as const;

const decode = (text: string) =>
  ENTITIES.reduce((plain, [entity, sign]) => plain.replace(entity, sign), text);

/** Parses the few tags that translated texts contain. Any other tag is plain text. */
export function parseMarkup(markup: string): readonly MarkupNode[] {
  const root: MarkupElement = { tag: "", children: [] };
  const outer: MarkupElement[] = [];
  let open = root;
  let readTo = 0;
  const add = (text: string) => text && open.children.push(decode(text));

  for (const { 0: whole, 1: slash, 2: name = "", 3: attributes = "", index } of markup.matchAll(TAG)) {
    add(markup.slice(readTo, index));
    readTo = index + whole.length;
    const tag = name.toLowerCase();
    if (tag === "br") {
      open.children.push("\n");
    } else if (slash) {
      open = outer.pop() ?? root;
    } else {
      const element: MarkupElement = { tag, href: HREF.exec(attributes)?.[1], children: [] };
      open.children.push(element);
      outer.push(open);
      open = element;
    }
  }
  add(markup.slice(readTo));
  return root.children;
}
