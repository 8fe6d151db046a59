import type { LocalizedText } from "../records";
import { mergeFoodLists } from "./food-lists";
import type { Food } from "./records";

/** What the ranking needs of a name. */
interface RankedName {
  /** The displayed name in lower case. */
  shown: string;
  /** Without punctuation. */
  plain: string;
  isPlainFood: boolean;
}

const PLAIN_FOOD = /\b(raw|fresh|whole|yolk|white|cooked|ground|fluid|breast|skin|lowfat|nonfat)\b/;

const isText = (value: unknown): value is string => typeof value === "string" && value !== "";

/** The English name first: the ranking must not change with the language of the interface. */
function rankingName(name: LocalizedText | undefined): string {
  if (typeof name === "string") return name;
  const { en, de, ar, ...others } = name ?? {};
  return [en, de, ar, ...Object.values(others)].find(isText) ?? "";
}

// A cache, since a search ranks the same foods on every keystroke.
const known = new WeakMap<Food, RankedName>();

function nameOf(food: Food): RankedName {
  const before = known.get(food);
  if (before) return before;
  const shown = rankingName(food.name).toLowerCase();
  const plain = shown
    .replace(/[^\p{L}\p{M}\p{N}\s]/gu, " ")
    .replace(/\s+/g, " ")
    .trim();
  const name = { shown, plain, isPlainFood: PLAIN_FOOD.test(plain) };
  known.set(food, name);
  return name;
}

const NAMELESS = 90;
/** Up to this rank, foods of the device are mixed with those of the server. */
const STRONG = 3;

/** How well a food's name matches the typed text, from 0 for an exact match to 6 for the weakest. */
export function scoreLocalMatch(food: Food, text: string): number {
  const { shown, plain, isPlainFood } = nameOf(food);
  const typed = text.trim().toLowerCase();
  if (plain === "") return NAMELESS;
  if (plain === typed) return 0;
  if (shown.startsWith(`${typed},`)) return isPlainFood ? 1 : 2;
  if (plain.startsWith(`${typed} `)) {
    if (isPlainFood) return 3;
    if (!food.brandName) return 4;
  }
  return plain.includes(` ${typed} `) || plain.endsWith(` ${typed}`) ? 5 : 6;
}

/** The best matches first, and of equal ones the shorter name. */
export const rankFoods = <Item extends Food>(foods: readonly Item[], text: string): Item[] =>
  foods
    .map((food) => ({ food, rank: scoreLocalMatch(food, text), length: nameOf(food).shown.length }))
    .sort((one, other) => one.rank - other.rank || one.length - other.length)
    .map(({ food }) => food);

interface Found<Item> {
  device: readonly Item[];
  pages: readonly (readonly Item[])[];
  /** The number of device foods listed while the server has sent no page. */
  limit: number;
  /** Whether a food is among the user's recent or favourite ones. Those are always listed. */
  isOwn?: (food: Item) => boolean;
}

/**
 * Merges search results: only foods of the device at first, later the server's pages with the best matches of the
 * device. The merged list is never cut, since the next page begins behind its last row.
 */
export function mergeSearchResults<Item extends Food>(
  text: string,
  { device, pages, limit, isOwn = () => false }: Found<Item>,
): Item[] {
  const [first = [], ...more] = pages;
  if (first.length === 0)
    return rankFoods(device, text).filter((food, place) => place < limit || isOwn(food));
  const strong = device.filter((food) => scoreLocalMatch(food, text) <= STRONG || isOwn(food));
  // For a food in both lists, the server's values are the newer ones.
  return mergeFoodLists(rankFoods(mergeFoodLists(first, strong), text), ...more);
}
