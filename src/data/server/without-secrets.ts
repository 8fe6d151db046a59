// Removed from logs and error reports. An invitation link is a secret, too: anyone who has it can use it.
const SECRETS: [RegExp, string][] = [
  [/(\/invites?\/(?:(?:company|coach|club)\/)?)[^\s/?#"']+/gi, "$1…"],
  [/(\bcookie\\*["']?\s*[=:]\s*).+/gi, "$1…"],
  // A quoted value ends with the same quote (`\"` in JSON within JSON), or with the line if it was cut off.
  [
    /((?:token|password|passphrase|secret)\\*["']?\s*[=:]\s*)(?:(\\*["']).*?(?:(?<!\\)\2|$)|[^\s"'&;,}]+)/gim,
    "$1$2…$2",
  ],
  [/\bfcm:[^\s"'&;,}]+/gi, "fcm:…"],
  [/\beyJ[\w-]+\.[\w-]+\.[\w-]*/g, "…"],
  [/\bdata:[\w/+.-]+;base64,[\w+/=]+/g, "data:…"],
];

/** A text with tokens, passwords, invitation links and picture data taken out. */
export const withoutSecrets = (text: string): string =>
  SECRETS.reduce((rest, [pattern, instead]) => rest.replace(pattern, instead), text);
