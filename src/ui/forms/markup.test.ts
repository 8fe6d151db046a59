import { type MarkupNode, parseMarkup } from "./markup";

const written = (node: MarkupNode): string =>
  typeof node === "string"
    ? node
    : `{${node.tag}${node.href ? ` ${node.href}` : ""}:${node.children.map(written).join("")}}`;

test.each([
  ["a <strong>word</strong> more", "a {strong:word} more"],
  ["one<br/>two<BR>three", "one\ntwo\nthree"],
  ["x</b>y", "xy"],
  ["<b>x<i>y</b>z</i>!", "{b:x{i:y}z}!"],
  ["<u>x</u> < b", "<u>x</u> < b"],
  ["<bold>x</bold><img>y", "{b:x}{i:y}"],
  [`<a class="k" href="https://a.b/?x=1&amp;y">x</a><a>y</a>`, "{a https://a.b/?x=1&amp;y:x}{a:y}"],
  ["&lt;b&gt; a&nbsp;b &amp;lt; &quot;&#39; &euro;", `<b> a b < "' &euro;`],
  ["", ""],
])("%s", (markup, expected) => expect(parseMarkup(markup).map(written).join("")).toBe(expected));
