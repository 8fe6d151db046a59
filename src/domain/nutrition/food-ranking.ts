import type { LocalizedText } from "../records";
import { mergeFoodLists } from "./food-lists";
import type { Food } from "./records";

/** What the ranking reads of a name. */
interface RankedName {
  /** As it shows, in lower case. */
  shown: string;
  /** Its words alone. */
  plain: string;
  isPlainFood: boolean;
}

const PLAIN_FOOD = /\b(raw|fresh|whole|yolk|white|cooked|ground|fluid|breast|skin|lowfat|nonfat)\b/;

const isText = (value: unknown): value is string => typeof value === "string" && value !== "";

/** The library's main names are English: the order must not change with the language of the interface. */
function rankingName(name: LocalizedText | undefined): string {
  if (typeof name === "string") return name;
  const { en, de, ar, ...others } = name ?? {};
  return [en, de, ar, ...Object.values(others)].find(isText) ?? "";
}

// A search ranks the same foods at every typed key.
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
/** Up to this rank a food of the device is so plainly meant that it stands among those of the server. */
const STRONG = 3;

/** How plainly a food's name says what was typed: 0 for exactly that, 6 for a mere trace of it. */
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

/** The plainest names first, the shorter of two equal ones before the longer. */
export const rankFoods = <Item extends Food>(foods: readonly Item[], text: string): Item[] =>
  foods
    .map((food) => ({ food, rank: scoreLocalMatch(food, text), length: nameOf(food).shown.length }))
    .sort((one, other) => one.rank - other.rank || one.length - other.length)
    .map(({ food }) => food);

interface Found<Item> {
  device: readonly Item[];
  pages: readonly (readonly Item[])[];
  /** How many foods of the device are listed while there is no page. */
  limit: number;
  /** Whether somebody eats a food. Those stay, whatever else is found. */
  isOwn?: (food: Item) => boolean;
}

/**
 * What a text finds: the foods of the device, and once the server has sent any, its pages with the plainest of them.
 * Such a list is never cut, since the next page begins behind its last row.
 */
export function foundFoods<Item extends Food>(
  text: string,
  { device, pages, limit, isOwn = () => false }: Found<Item>,
): Item[] {
  const [first = [], ...more] = pages;
  if (first.length === 0)
    return rankFoods(device, text).filter((food, place) => place < limit || isOwn(food));
  const strong = device.filter((food) => scoreLocalMatch(food, text) <= STRONG || isOwn(food));
  // Of a food that both have, the server's values are the newer ones.
  return mergeFoodLists(rankFoods(mergeFoodLists(first, strong), text), ...more);
}
