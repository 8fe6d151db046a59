/** Every colour has a value for each scheme. */
export type Scheme = "light" | "dark";

const LIGHT = {
  brand: "#D83036",
  "brand-hover": "#B9262C",
  "brand-tint": "#FBE9EA",
  "brand-text": "#D83036",
  "brand-mark": "#D83036",
  "on-brand": "#FFFFFF",
  bg: "#F5F5F5",
  surface: "#FFFFFF",
  "surface-2": "#EDEDED",
  border: "#E2E2E2",
  ink: "#1C1C1C",
  "ink-2": "#555555",
  "ink-3": "#767676",
  "recovery-recovering": "#D83036",
  "recovery-partial": "#E8A33D",
  "recovery-rested": "#2E9C6A",
  "muscle-base": "#C4C4C4",
  "muscle-silhouette": "#DCDCDC",
  "muscle-outline": "#DCDCDC",
  "rested-grey": "#C4C4C4",
  water: "#378ADD",
  success: "#2E9C6A",
  warning: "#E8A33D",
  danger: "#B9262C",
  focus: "#D83036",
};

export type SemanticName = keyof typeof LIGHT;

const DARK: Record<SemanticName, string> = {
  brand: "#D83036",
  "brand-hover": "#E4474C",
  "brand-tint": "#2B1214",
  "brand-text": "#FF7A7E",
  "brand-mark": "#EE4248",
  "on-brand": "#FFFFFF",
  bg: "#050505",
  surface: "#111111",
  "surface-2": "#1A1A1A",
  border: "#262626",
  ink: "#FFFFFF",
  "ink-2": "#B8B8B8",
  "ink-3": "#8F8F8F",
  "recovery-recovering": "#D83036",
  "recovery-partial": "#F0B454",
  "recovery-rested": "#4EC08A",
  "muscle-base": "#555555",
  "muscle-silhouette": "#3A3A3A",
  "muscle-outline": "#E6E6E6",
  "rested-grey": "#6B6B6B",
  water: "#5BA3E8",
  success: "#4EC08A",
  warning: "#F0B454",
  danger: "#FF6B6F",
  focus: "#FF6B6F",
};

/** The app's colours. Every other colour is an alias of one of these. */
export const SEMANTIC_COLORS: Readonly<Record<Scheme, Readonly<Record<SemanticName, string>>>> = {
  light: LIGHT,
  dark: DARK,
};

export const SEMANTIC_NAMES = Object.keys(LIGHT) as SemanticName[];

export const schemeOf = (isDark = false): Scheme => (isDark ? "dark" : "light");

/** The value of a colour, for drawings, charts and native properties that can't take a class. */
export const semanticColor = (name: SemanticName, isDark = false): string =>
  SEMANTIC_COLORS[schemeOf(isDark)][name];

/** Names for tokens; a group may hold further groups. */
export interface AliasTable {
  readonly [alias: string]: SemanticName | AliasTable;
}

export type ResolvedAliases<Table> = {
  readonly [Alias in keyof Table]: Table[Alias] extends string ? string : ResolvedAliases<Table[Alias]>;
};

/** The same table with the scheme's colours in place of the token names. */
export function resolveAliases<const Table extends AliasTable>(
  table: Table,
  scheme: Scheme,
): ResolvedAliases<Table> {
  const entries = Object.entries(table).map(([alias, target]) => [
    alias,
    typeof target === "string" ? SEMANTIC_COLORS[scheme][target] : resolveAliases(target, scheme),
  ]);
  return Object.fromEntries(entries) as ResolvedAliases<Table>;
}

export const inBothSchemes = <const Table extends AliasTable>(
  table: Table,
): Readonly<Record<Scheme, ResolvedAliases<Table>>> => ({
  light: resolveAliases(table, "light"),
  dark: resolveAliases(table, "dark"),
});
